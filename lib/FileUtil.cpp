#include "lib/FileUtil.h"

#include <zlib.h>

#include <cstdlib>
#include <filesystem>
#include <limits>
#include <memory>

#include "engine/file/FileUtils.h"
#include "engine/file/UserDefaults.h"
#include "lib/Cipher.h"
#include "lib/FastFileIO.h"
#include "lib/StringUtil.h"

namespace talvek {

namespace {

constexpr uint64_t PREFIX_SIZE = 4, CHECKSUM_SIZE = 4;
constexpr int COMPRESSION_LEVEL = 5;
// The prefix has 4 bytes and zlib counts its buffers in 32 bits, so a larger size would be cut
// off.
constexpr uint64_t LARGEST_SIZE = std::numeric_limits<uint32_t>::max();
// The most that one compressed byte can stand for.
constexpr uint64_t LARGEST_RATIO = 1032;
constexpr int NAME_LENGTH = 24;

struct Memory : std::unique_ptr<uint8_t, decltype(&std::free)> {
    explicit Memory(uint64_t size) : unique_ptr(static_cast<uint8_t*>(std::malloc(size)), std::free) {}
};

// Sets a 0 just past the data, so the memory must hold at least size + 1 bytes. Memory gives up
// its ownership here.
ByteBuffer handOver(Memory& memory, uint64_t size) {
    memory.get()[size] = 0;
    ByteBuffer result;
    result.takeOver(memory.release(), size);
    return result;
}

void storeBigEndian(uint8_t* to, uint32_t value) {
    for (int i = 0; i < 4; ++i) to[i] = uint8_t(value >> (24 - 8 * i));
}

// Whether the stream fills `size` bytes exactly. One that lacks its checksum is given the right one.
bool unpack(const uint8_t* bytes, uint64_t count, uint8_t* out, uint64_t size) {
    z_stream stream{};
    if (inflateInit(&stream) != Z_OK) return false;
    stream.next_in = const_cast<uint8_t*>(bytes);
    stream.avail_in = uInt(count);
    stream.next_out = out;
    stream.avail_out = uInt(size);
    int status = ::inflate(&stream, Z_NO_FLUSH);
    // The input is used up before the stream has ended, as happens without the checksum. zlib
    // keeps the running checksum of its output in adler and reads it highest byte first.
    if (status == Z_OK && stream.avail_in == 0) {
        uint8_t checksum[CHECKSUM_SIZE];
        storeBigEndian(checksum, uint32_t(stream.adler));
        stream.next_in = checksum;
        stream.avail_in = sizeof checksum;
        status = ::inflate(&stream, Z_NO_FLUSH);
    }
    // Data that is longer or shorter than the promised length fails here.
    const bool whole = status == Z_STREAM_END && stream.avail_out == 0;
    inflateEnd(&stream);
    return whole;
}

// Names come from web pages too: nothing may lead out of the package or of the writable path.
bool leadsOutside(const std::string& name) {
    if (name[0] == '/') return true;
    for (const std::string& part : StringUtil::split(name, '/'))
        if (part == "..") return true;
    return false;
}

// A copy takes over the time of its original, so that a change of either shows without reading them.
struct FileState {
    explicit FileState(const std::string& path) {
        std::error_code error;
        exists = std::filesystem::is_regular_file(path, error);
        if (!exists) return;
        size = std::filesystem::file_size(path, error);
        time = std::filesystem::last_write_time(path, error);
    }
    bool operator==(const FileState& other) const { return size == other.size && time == other.time; }

    bool exists = false;
    uintmax_t size = 0;
    std::filesystem::file_time_type time;
};

}  // namespace

ByteBuffer FileUtil::deflate(const void* bytes, uint64_t size) {
    if (size > LARGEST_SIZE) return {};
    uLongf length = compressBound(size);
    Memory memory(PREFIX_SIZE + length);
    if (!memory) return {};
    // Lowest byte first: a size of 258 is stored as 2, 1, 0, 0.
    for (uint64_t i = 0; i < PREFIX_SIZE; ++i) memory.get()[i] = uint8_t(size >> (8 * i));
    if (compress2(memory.get() + PREFIX_SIZE, &length, static_cast<const Bytef*>(bytes), size, COMPRESSION_LEVEL) != Z_OK)
        return {};
    // Leaving out the checksum also makes room for the 0 that handOver sets.
    return handOver(memory, PREFIX_SIZE + length - CHECKSUM_SIZE);
}

ByteBuffer FileUtil::inflate(const void* blob, uint64_t size) {
    if (size <= PREFIX_SIZE || size > LARGEST_SIZE) return {};
    const auto* const bytes = static_cast<const uint8_t*>(blob);
    const uint64_t packed = size - PREFIX_SIZE;
    uint64_t length = 0;
    for (uint64_t i = 0; i < PREFIX_SIZE; ++i) length |= uint64_t(bytes[i]) << (8 * i);
    // Refuses an impossible length before memory is taken for it: 10 packed bytes can give 10320
    // at most.
    if (length > packed * LARGEST_RATIO) return {};
    Memory memory(length + 1);
    if (!memory || !unpack(bytes + PREFIX_SIZE, packed, memory.get(), length)) return {};
    return handOver(memory, length);
}

void FileUtil::ObfuscatedPath::init(const std::string& password, const std::string& defaultsKey) {
    _password = password;
    _defaultsKey = defaultsKey;
}

// Looks in memory, then in the defaults. A stored name that cannot be deciphered counts as none
// and is replaced by a new one.
std::string FileUtil::ObfuscatedPath::getFilePath() {
    UserDefaults* const defaults = UserDefaults::getInstance();
    if (_name.empty()) {
        const ByteBuffer name = Cipher::decipher(defaults->getDataForKey(_defaultsKey), _password);
        _name.assign(reinterpret_cast<const char*>(name.bytes()), name.size());
    }
    if (_name.empty()) {
        do _name = StringUtil::makeRandomString(NAME_LENGTH);
        while (FileUtils::fileExists(FileUtils::writablePath() + _name));
        defaults->setDataForKey(_defaultsKey, Cipher::encipher(_name.data(), _name.size(), _password));
        // Flushed before the path is handed out, since a lost name would leave the file beyond
        // finding.
        defaults->flush();
    }
    return FileUtils::writablePath() + _name;
}

bool FileUtil::ObfuscatedPath::isExist() { return FileUtils::fileExists(getFilePath()); }

void FileUtil::ObfuscatedPath::clear() {
    // The path depends on the name, so the file goes first. If either the stored or the remembered
    // name stayed, getFilePath would return it again.
    FileUtils::removeFile(getFilePath());
    UserDefaults::getInstance()->setDataForKey(_defaultsKey, {});
    UserDefaults::getInstance()->flush();
    _name.clear();
}

std::string FileUtil::applyBundleAsset(const std::string& name) {
    if (name.empty() || leadsOutside(name)) return {};
    const std::string target = FileUtils::writablePath() + name;
    const FileState state(FileUtils::fullPath(name)), copy(target);
    // If the original is no regular file on disk, a change cannot be seen, and an existing copy
    // stays in use.
    if (copy.exists && (copy == state || !state.exists)) return target;
    const ByteBuffer data = FileUtils::readData(name);
    // Without room for the new one, the old one still plays.
    if (data.isNull() || !FastFileIO::write(target, data.bytes(), data.size())) return copy.exists ? target : std::string();
    std::error_code error;
    // Writing gave the copy a new time. Without this step it would differ from its original and be
    // copied again at the next call.
    std::filesystem::last_write_time(target, state.time, error);
    return target;
}

}  // namespace talvek
