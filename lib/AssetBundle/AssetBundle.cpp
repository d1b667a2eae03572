/*
 * Checks a cache against the server's manifests and downloads what differs. `start` runs `verify`
 * or `update` on a worker thread, and `conclude` brings the result back to the engine thread,
 * where a callback decides whether an update follows. `verify` fills `_updateQueue`; `update` lets
 * one thread per downloader empty it, each finishing a file before it takes the next. Errors put a
 * thread to sleep on `_condition` until `retry` or `suspend` wakes it. The version is stored last,
 * so an update that was broken off is compared again at the next check.
 */
#include "lib/AssetBundle/AssetBundle.h"

#include <filesystem>
#include <thread>

#include "engine/base/Work.h"
#include "engine/file/FileUtils.h"
#include "engine/file/Inflate.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scheduler.h"
#include "lib/Assert.h"
#include "lib/AssetBundle/Database.h"
#include "lib/AssetBundle/Downloader.h"
#include "lib/AssetBundle/Manifest.h"
#include "lib/FastFileIO.h"

namespace talvek {

namespace {

constexpr auto CACHE_FOLDER = "Caches/assets/";
constexpr int PARALLEL_TRANSFERS = 4;
constexpr long NOT_FOUND = 404;
constexpr size_t MANIFEST_SIZE = 4 * 1024 * 1024;
constexpr float RETRY_DELAY = 1;
// Until a file that the server lacked may be there.
constexpr int MISSING_FILE_PAUSE = 3;

// A file can be lost after it was noted, when the device loses its power.
bool isLost(const std::string& path) {
    std::error_code error;
    // A missing file sets `error` and an empty one has size 0; both count as lost. The content is
    // not looked at.
    return std::filesystem::file_size(path, error) == 0 || error;
}

std::string cachePath() { return FileUtils::writablePath() + CACHE_FOLDER; }

}  // namespace

std::string AssetBundle::s_certificatePath;

AssetBundle::AssetBundle() : _database(std::make_unique<Database>()) {
    for (int i = 0; i < PARALLEL_TRANSFERS; ++i) _downloaders.push_back(std::make_unique<Downloader>(*this));
    const auto retryLater = [this] {
        // The timer's reference keeps the bundle until it fires. `retryLater` itself holds a bare
        // `this`, because the object stores it and would otherwise keep itself alive.
        const auto again = [kept = RefPtr<AssetBundle>(this)](float) { kept->retry(); };
        Engine::getInstance()->scheduler()->scheduleOnce(again, static_cast<void*>(this), "retry", RETRY_DELAY);
    };
    _onUpdateRequired = [this](uint64_t) { startUpdate(); };
    _onNetworkError = [retryLater](const std::string&, const std::string&, long) { retryLater(); };
    _onStorageError = [retryLater](const std::string&, uint64_t) { retryLater(); };
}

AssetBundle::~AssetBundle() = default;

// --- Engine thread.

void AssetBundle::initWithPath(const std::string& rootUrl, const std::string& databaseName, const std::string& subPath) {
    _rootUrl = rootUrl;
    _remoteUrl = rootUrl + subPath;
    _cachePath = cachePath();
    // Each bundle has its own index, while the cached files share one root: sub path "a/" and name
    // "i.db" give "Caches/assets/a/i.db" below the writable path.
    _databasePath = _cachePath + subPath + databaseName;
    startVerifyVersion();
}

void AssetBundle::startVerifyVersion() {
    _requiredFreeSpace = 0;
    _suspended = false;
    _state = STARTED;
    start(&AssetBundle::verify);
}

void AssetBundle::startUpdate() {
    if (!ASSERTED(!_isWorking && _updateQueue.size() > 0)) return;
    start(&AssetBundle::update);
}

void AssetBundle::start(bool (AssetBundle::*work)()) {
    _isWorking = true;
    runOnWorker([self = RefPtr<AssetBundle>(this), work]() mutable {
        const bool needsUpdate = (self.get()->*work)();
        runOnEngineThread([self = std::move(self), needsUpdate] { self->conclude(needsUpdate); });
    });
}

void AssetBundle::conclude(bool needsUpdate) {
    // Cleared first, because `_onUpdateRequired` may call `startUpdate`, which insists on it.
    _isWorking = false;
    if (needsUpdate && !_suspended) return call(_onUpdateRequired, uint64_t(_totalWriteSize));
    // The next bundle may come before this one goes.
    _database->close();
    _state = FINISHED;
    call(_onFinished);
}

void AssetBundle::retry() {
    _requiredFreeSpace = 0;
    if (!_isWorking) return startVerifyVersion();
    {
        const std::lock_guard lock(_mutex);
        // A count and not a flag, so each sleeping thread can compare it with the value it saw,
        // and none has to reset it.
        ++_retryCount;
        _networkErrorCount = _storageErrorCount = 0;
    }
    _condition.notify_all();
}

void AssetBundle::suspend() {
    if (_suspended || _state != STARTED) return;
    {
        const std::lock_guard lock(_mutex);
        // Under the lock, so that a thread between testing its condition and falling asleep does
        // not miss the wake-up.
        _suspended = true;
    }
    _condition.notify_all();
    if (_isWorking) return;
    // The owner had not started the update.
    _isWorking = true;
    // `_isWorking` stays set until then, so `startUpdate` and `retry` start no thread in between.
    runOnEngineThread([self = RefPtr<AssetBundle>(this)] { self->conclude(false); });
}

void AssetBundle::cleanup() { FileUtils::removeDirectory(cachePath()); }

float AssetBundle::getProgressRate() const {
    const uint64_t done = _downloadedSize, all = _totalDownloadSize;
    // 30 of 120 bytes give 0.25. A check that found nothing to fetch has no sizes and counts as 1
    // once finished.
    if (done > 0 && all > 0) return float(double(done) / double(all));
    return _state == FINISHED ? 1 : 0;
}

// --- The check.

bool AssetBundle::verify() {
    _downloadedSize = _writtenSize = _totalDownloadSize = _totalWriteSize = 0;
    _networkErrorCount = _storageErrorCount = 0;
    _missingFile = false;
    _updateQueue.clear();

    VersionManifest version;
    const auto readVersion = [&](const std::vector<uint8_t>& json) { return version.read(json); };
    if (!fetchManifest("version.manifest", readVersion)) return false;
    _remoteVersion = version.version;
    _database->init(_databasePath);
    _localVersion = _database->getVersion();

    if (_localVersion != _remoteVersion) {
        ProjectManifest project;
        const auto readProject = [&](const std::vector<uint8_t>& packed) {
            return project.read(inflate(packed.data(), packed.size(), version.projectFileSize));
        };
        if (!fetchManifest("project.manifest", readProject)) return false;
        if (!project.subPackages.empty()) _database->setSubPackages(project.subPackages);
        compareAssets(project);
        // With nothing to fetch no update follows, so the version is noted here and not at the end
        // of `update`.
        if (_updateQueue.size() == 0) keepVersion();
    }
    _subPackages = _database->getSubPackages();
    return _updateQueue.size() > 0;
}

bool AssetBundle::fetchManifest(const char* name, const std::function<bool(const std::vector<uint8_t>&)>& read) {
    Downloader& downloader = *_downloaders.front();
    // A manifest that arrives but cannot be read is treated like a failed transfer: it waits for
    // `retry` and is fetched again.
    while (!downloader.perform(_remoteUrl + name, MANIFEST_SIZE, "") || !read(downloader._data))
        if (!notifyNetworkError(downloader)) return false;
    return true;
}

void AssetBundle::compareAssets(ProjectManifest& manifest) {
    auto cached = _database->getAssets();
    for (auto& asset : manifest.assets) {
        // `_databasePath` is matched as a prefix, so files that SQLite keeps beside the index,
        // such as the one ending in "-wal", are left out too.
        const std::string path = _cachePath + asset->path;
        // The index is no asset, whatever the server says.
        if (path.compare(0, _databasePath.size(), _databasePath) == 0) continue;
        const auto own = cached.find(asset->path);
        // An asset of size 0 skips the test for loss, as its empty file is right.
        const bool isCurrent = own != cached.end() && own->second == asset->md5 && !(asset->size > 0 && isLost(path));
        // What stays in `cached` after the loop is removed, so a changed asset has to leave it
        // too, or its file would go.
        if (own != cached.end()) cached.erase(own);
        if (isCurrent) continue;
        _totalDownloadSize += asset->size;
        _totalWriteSize += asset->sizeOnDisk();
        _updateQueue.push(std::move(asset));
    }
    for (const auto& [path, md5] : cached) {
        if (ProjectManifest::isInside(path)) FileUtils::removeFile(_cachePath + path);
        _database->deleteAsset(path);
    }
}

// --- The update.

bool AssetBundle::update() {
    std::vector<std::thread> threads;
    // `downloader` is a reference, so the capture reaches the element of `_downloaders`, which is
    // still there when the thread starts after this turn of the loop.
    for (const auto& downloader : _downloaders) threads.emplace_back([&] { download(*downloader); });
    for (std::thread& thread : threads) thread.join();
    _database->flush();

    // The server may just be getting a new version.
    if (_missingFile && !_suspended) return pause(MISSING_FILE_PAUSE) && verify();
    if (!_suspended) keepVersion();
    return false;
}

void AssetBundle::keepVersion() {
    _database->setVersion(_remoteVersion);
    _localVersion = _remoteVersion;
}

void AssetBundle::download(Downloader& downloader) {
    // A file that the server lacks is skipped, and the thread goes on with the next. Null means an
    // empty queue or a suspension.
    while (const auto asset = takeNext())
        if (fetch(downloader, *asset) && store(*asset, downloader._data)) noteStored(*asset);
}

std::unique_ptr<AssetBundle::Asset> AssetBundle::takeNext() {
    std::unique_lock lock(_mutex);
    // Without room on the disk there is no use in fetching more.
    _condition.wait(lock, [this] { return _suspended || _storageErrorCount == 0; });
    return _suspended ? nullptr : _updateQueue.try_pop();
}

bool AssetBundle::fetch(Downloader& downloader, const Asset& asset) {
    for (;;) {
        if (downloader.perform(_rootUrl + asset.path, asset.size, asset.md5)) {
            if (!asset.baseSize) return true;
            // With size 300 and `baseSize` 1000, 300 packed bytes arrive and should unpack to
            // 1000. The packed bytes are overwritten, so after a failure the next turn fetches
            // them again.
            downloader._data = inflate(downloader._data.data(), downloader._data.size(), asset.baseSize);
            if (!downloader._data.empty()) return true;
            downloader._error = "the file does not unpack";
        } else if (downloader._responseCode == NOT_FOUND) {
            _missingFile = true;
            return false;
        }
        if (!notifyNetworkError(downloader)) return false;
    }
}

bool AssetBundle::store(const Asset& asset, const std::vector<uint8_t>& data) {
    const std::string path = _cachePath + asset.path;
    while (!FastFileIO::write(path, data.data(), data.size())) {
        // Where an earlier version had a folder.
        if (FileUtils::isDirectory(path) && FileUtils::removeDirectory(path)) continue;
        if (!notifyStorageError(asset)) return false;
    }
    return true;
}

// Called after the file is written: if the process ends in between, the file is fetched again, and
// no row stands for a file that was not written.
void AssetBundle::noteStored(const Asset& asset) {
    {
        // The downloading threads share one connection and its open transaction.
        const std::lock_guard lock(_mutex);
        _database->replaceAsset(asset.path, asset.md5);
    }
    _downloadedSize += asset.size;
    _writtenSize += asset.sizeOnDisk();
}

// --- Waiting.

bool AssetBundle::notifyNetworkError(const Downloader& downloader) {
    return waitForRetry(_networkErrorCount, [this, url = downloader._url, error = downloader._error,
                                             code = downloader._responseCode] { call(_onNetworkError, url, error, code); });
}

bool AssetBundle::notifyStorageError(const Asset& asset) {
    // With 1000 bytes to write in all and 400 written, 600 are still needed.
    _requiredFreeSpace = _totalWriteSize - _writtenSize;
    return waitForRetry(_storageErrorCount,
                        [this, path = asset.path, size = uint64_t(_requiredFreeSpace)] { call(_onStorageError, path, size); });
}

bool AssetBundle::waitForRetry(std::atomic<int>& errorCount, std::function<void()> tell) {
    std::unique_lock lock(_mutex);
    if (_suspended) return false;
    ++errorCount;
    runOnEngineThread([self = RefPtr<AssetBundle>(this), tell = std::move(tell)] { tell(); });
    // `_retryCount` is read under the lock held since the suspension was tested, so even a `retry`
    // that follows at once changes it afterwards and is not missed.
    _condition.wait(lock, [this, count = _retryCount] { return _suspended || _retryCount != count; });
    return !_suspended;
}

bool AssetBundle::pause(int seconds) {
    std::unique_lock lock(_mutex);
    // `wait_for` returns the condition's value: false after the full time, true when a suspension
    // cut it short.
    return !_condition.wait_for(lock, std::chrono::seconds(seconds), [this] { return bool(_suspended); });
}

}  // namespace talvek
