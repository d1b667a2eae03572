// Any bytes as a downloaded model: it may be refused, but the game goes on.

#include <cstdlib>

#include "engine/file/FileUtils.h"
#include "engine/model/ModelFile.h"

using namespace engine;

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    FileUtils::setRoots(".", "build/fuzz/model.data");
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t size) {
    const std::string path = FileUtils::writablePath() + "model.c3b";
    if (!FileUtils::write(path, bytes, size)) std::abort();
    ModelData::load(path);
    ModelData::dropCached();
    return 0;
}
