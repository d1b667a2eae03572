/*
 * Passes both calls straight to FileUtils and hands its results back unchanged.
 */
#include "lib/FastFileIO.h"

#include "engine/file/FileUtils.h"

namespace talvek {

ByteBuffer FastFileIO::read(const std::string& path) { return FileUtils::readData(path); }

bool FastFileIO::write(const std::string& path, const void* bytes, uint64_t size) { return FileUtils::write(path, bytes, size); }

}  // namespace talvek
