/*
 * Saves objects as enciphered, tagged files in the background and loads them back. save takes a
 * snapshot on the caller's thread and queues it, and a single worker at a time packs and writes
 * the jobs in order. load first waits until that worker is done, then undoes the steps of pack in
 * reverse, checking the tag before it unpacks the block.
 */
#include "lib/LocalSave.h"

#include <fcntl.h>
#include <unistd.h>

#include <atomic>
#include <condition_variable>
#include <cstring>
#include <deque>
#include <mutex>

#include "engine/base/Work.h"
#include "engine/scene/Engine.h"
#include "lib/Cipher.h"
#include "lib/FastFileIO.h"
#include "lib/FileUtil.h"
#include "lib/cc/json/Json.h"

namespace talvek::parameter::localsave {

namespace {

// The file is one ciphertext. Inside: the block's length, the tag's length, the tag, the block.
constexpr uint64_t LENGTH_SIZE = 4;
constexpr uint64_t HEADER_SIZE = 2 * LENGTH_SIZE;

// The password is copied along, so a later setPassword does not affect saves already queued.
struct Job {
    VariantValue value;
    std::string path;
    std::string password;
    std::function<void(bool)> onSaved;
};

// Guards jobs, writing and filePassword. failed is atomic and is read without it.
std::mutex mutex;
std::condition_variable finished;
std::deque<Job> jobs;
bool writing = false;
std::atomic<bool> failed{false};
std::string filePassword;

void appendLength(std::string& out, uint64_t length) {
    for (uint64_t i = 0; i < LENGTH_SIZE; i++) out += static_cast<char>(length >> (8 * i));
}

uint64_t lengthAt(const uint8_t* bytes) {
    uint64_t length = 0;
    for (uint64_t i = 0; i < LENGTH_SIZE; i++) length |= uint64_t(bytes[i]) << (8 * i);
    return length;
}

void append(std::string& out, const ByteBuffer& data) { out.append(reinterpret_cast<const char*>(data.bytes()), data.size()); }

// Null on failure.
ByteBuffer pack(const VariantValue& value, const std::string& password) {
    const ByteBuffer data = Json::buildMsgPackData(value);
    const ByteBuffer block = FileUtil::deflate(data.bytes(), data.size());
    // The tag covers the compressed block, so load can check it before inflating anything.
    const ByteBuffer tag = Cipher::hmac(block, password);
    if (block.isNull() || tag.isNull()) return {};
    std::string plain;
    appendLength(plain, block.size());
    appendLength(plain, tag.size());
    append(plain, tag);
    append(plain, block);
    return Cipher::encipher(plain.data(), plain.size(), password);
}

// Until now the system may still hold the file, or its new name, in memory only.
bool forceToDisk(const std::string& path) {
    // The file first, then its directory, which holds the name.
    for (const std::string& changed : {path, path.substr(0, path.rfind('/') + 1)}) {
        const int file = open(changed.c_str(), O_RDONLY | O_CLOEXEC);
        if (file < 0) return false;
        const bool good = fsync(file) == 0;
        close(file);
        if (!good) return false;
    }
    return true;
}

void write(Job job) {
    const ByteBuffer file = pack(job.value, job.password);
    bool saved = !file.isNull() && FastFileIO::write(job.path, file.bytes(), file.size());
    // Tells of the latest write only: a later success clears it. A failure of forceToDisk reaches
    // onSaved but not this flag.
    failed = !saved;
    // Without a callback nobody waits for the result, so the slow sync is left out.
    if (!job.onSaved) return;
    saved = saved && forceToDisk(job.path);
    runOnEngineThread([saved, onSaved = std::move(job.onSaved)] { onSaved(saved); });
}

void writeAll() {
    std::unique_lock lock(mutex);
    while (!jobs.empty()) {
        Job job = std::move(jobs.front());
        jobs.pop_front();
        // Unlocked while writing, so that save can add jobs without waiting for the disk.
        lock.unlock();
        write(std::move(job));
        lock.lock();
    }
    // Cleared under the same lock that found the queue empty. A save therefore either adds its job
    // while the writer will still see it, or starts a new writer.
    writing = false;
    finished.notify_all();
}

}  // namespace

void setPassword(const std::string& password) {
    const std::lock_guard lock(mutex);
    filePassword = password;
}

std::string getPassword() {
    const std::lock_guard lock(mutex);
    return filePassword;
}

void save(const Serializable* object, const std::string& path, std::function<void(bool)> onSaved) {
    // Serialized at once, so the object may change or go away after the call.
    VariantValue value = object->serialize();
    if (value.isNull()) {
        if (onSaved) runOnEngineThread([onSaved = std::move(onSaved)] { onSaved(false); });
        return;
    }
    const std::lock_guard lock(mutex);
    jobs.push_back({std::move(value), path, filePassword, std::move(onSaved)});
    // The running writer takes the new job as well.
    if (writing) return;
    writing = true;
    runOnWorker(writeAll);
}

int load(Serializable& object, const std::string& path) {
    // Otherwise a load right after a save could read the older file.
    waitForWriter();
    const std::string password = getPassword();
    const ByteBuffer plain = Cipher::decipher(FastFileIO::read(path), password);
    if (plain.size() < HEADER_SIZE) return NoData;
    const uint64_t blockSize = lengthAt(plain.bytes());
    const uint64_t tagSize = lengthAt(plain.bytes() + LENGTH_SIZE);
    // The lengths come from the file and are checked before the pointers use them. Each fits in 32
    // bits, so the 64-bit sum cannot overflow.
    if (HEADER_SIZE + tagSize + blockSize > plain.size()) return NoData;
    const uint8_t* const tag = plain.bytes() + HEADER_SIZE;
    const uint8_t* const block = tag + tagSize;
    const ByteBuffer expected = Cipher::hmac(block, blockSize, password);
    // Sizes are compared first, which keeps memcmp within both tags.
    if (tagSize != expected.size() || std::memcmp(tag, expected.bytes(), tagSize) != 0) return WrongTag;
    return object.deserialize(Json::valueFromMsgPack(FileUtil::inflate(block, blockSize))) ? Loaded : NoData;
}

void waitForWriter() {
    std::unique_lock lock(mutex);
    // Waits for all queued jobs, not just the current one. On the writing thread itself this would
    // never return.
    finished.wait(lock, [] { return !writing; });
}

bool hasFailed() { return failed; }

}  // namespace talvek::parameter::localsave
