#pragma once

#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <set>
#include <string>
#include <vector>

#include "engine/base/RefCounted.h"
#include "lib/Names.h"
#include "lib/ThreadSafeQueue.h"

namespace talvek {

// Keeps the cached assets equal to what the asset server offers: compares the versions, then the lists of files, and
// fetches what is new or changed. The work is done on threads of its own, which keep the object alive; all operations and
// callbacks belong to the engine thread.
//
// The main bundle has all files but those of the sub packages, each of which is a bundle too.
class AssetBundle : public Ref {
public:
    AssetBundle();
    ~AssetBundle() override;

    // --- What the owner does. Set these before the start.

    // There are files to fetch: `startUpdate` goes on. The size is what they will take on the disk. Goes on by itself at
    // first.
    std::function<void(uint64_t requiredFreeSpace)> _onUpdateRequired;
    // Nothing more happens: the cache is current, or the work was suspended.
    std::function<void()> _onFinished;
    // The work waits for `retry`. Called a second later by itself at first.
    std::function<void(const std::string& url, const std::string& error, long responseCode)> _onNetworkError;
    std::function<void(const std::string& path, uint64_t requiredFreeSpace)> _onStorageError;

    // Begins with the check. The URL and the sub path end in "/"; the main bundle has no sub path.
    void initWithPath(const std::string& rootUrl, const std::string& databaseName, const std::string& subPath);
    void startUpdate();
    // After an error goes on where the work stopped; else checks anew.
    void retry();
    // Breaks off. `_onFinished` follows soon; the next check fetches what is missing.
    void suspend();

    // Removes all cached assets. No bundle may be at work.
    static void cleanup();

    // --- For those who watch.

    // 0 to 1.
    float getProgressRate() const;
    bool isFinished() const { return _state == FINISHED; }
    // Whether the cache has all that the server offers.
    bool isCurrent() const { return isFinished() && !_suspended; }
    // Files that wait for each step. A worker unpacks, writes and notes its file itself, so only the first has a queue.
    struct QueueSizeInfo {
        size_t update = 0, inflate = 0, write = 0, index = 0;
    };
    QueueSizeInfo getQueueSizeInfo() const { return {_updateQueue.size()}; }
    // Of the errors that wait for `retry`.
    int getNetworkErrorCount() const { return _networkErrorCount; }
    int getStorageErrorCount() const { return _storageErrorCount; }
    // Bytes still missing on the disk; the owner may set it in place of starting the update.
    std::atomic<uint64_t> _requiredFreeSpace{0};

    // Once finished: of the files in the cache. Empty before the first whole update.
    const std::string& getVersion() const { return _localVersion; }
    // The directories of those that the server offers.
    const std::set<std::string>& getSubPackages() const { return _subPackages; }

    // A file with the certificates to trust. Empty for the platform's own.
    static std::string s_certificatePath;

private:
    class Database;
    class Downloader;
    struct Asset;
    struct ProjectManifest;
    enum State { CREATED, STARTED, FINISHED };

    void startVerifyVersion();
    // Runs the work on a thread of its own, then `conclude` with its result.
    void start(bool (AssetBundle::*work)());
    void conclude(bool needsUpdate);

    // --- On those threads. The two works tell whether there are files to fetch.

    bool verify();
    bool update();
    bool fetchManifest(const char* name, const std::function<bool(const std::vector<uint8_t>&)>& read);
    void compareAssets(ProjectManifest& manifest);
    // The cache has all of the server's version.
    void keepVersion();
    void download(Downloader& downloader);
    // Into the downloader's memory, unpacked.
    bool fetch(Downloader& downloader, const Asset& asset);
    std::unique_ptr<Asset> takeNext();
    bool store(const Asset& asset, const std::vector<uint8_t>& data);
    void noteStored(const Asset& asset);

    // These wait for `retry`; false if the work is suspended instead.
    bool notifyNetworkError(const Downloader& downloader);
    bool notifyStorageError(const Asset& asset);
    bool waitForRetry(std::atomic<int>& errorCount, std::function<void()> tell);
    // The same for a time.
    bool pause(int seconds);

    std::string _rootUrl, _remoteUrl, _cachePath, _databasePath;
    std::string _remoteVersion, _localVersion;
    std::set<std::string> _subPackages;

    std::atomic<State> _state{CREATED};
    // Whether a thread is at work, rather than the owner to start the update. Engine thread.
    bool _isWorking = false;
    std::atomic<bool> _suspended{false}, _missingFile{false};
    std::atomic<uint64_t> _downloadedSize{0}, _writtenSize{0}, _totalDownloadSize{0}, _totalWriteSize{0};
    std::atomic<int> _networkErrorCount{0}, _storageErrorCount{0};

    // For all waiting, and for the index during an update. The condition tells of retries and the suspension.
    std::mutex _mutex;
    std::condition_variable _condition;
    int _retryCount = 0;

    ThreadSafeQueue<Asset> _updateQueue;
    std::vector<std::unique_ptr<Downloader>> _downloaders;
    std::unique_ptr<Database> _database;
};

}  // namespace talvek
