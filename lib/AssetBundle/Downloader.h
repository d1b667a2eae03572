#pragma once

#include <string>
#include <vector>

#include "lib/AssetBundle/AssetBundle.h"

namespace talvek {

// Fetches one file after another into memory, over a connection that stays open. After a break it goes on where the line
// broke. One thread at a time.
class AssetBundle::Downloader {
public:
    // Stops when the bundle is suspended.
    explicit Downloader(AssetBundle& bundle) : _bundle(bundle) {}
    Downloader(const Downloader&) = delete;
    ~Downloader();

    // Whether the whole file is in `_data`. An empty MD5 accepts any.
    bool perform(const std::string& url, size_t expectedSize, const std::string& expectedMd5);

    std::vector<uint8_t> _data;
    // Of the last transfer. The code is 0 without an answer.
    std::string _url, _error;
    long _responseCode = 0;

private:
    bool init();
    void setUrl(const std::string& url);
    bool isIntact(const std::string& expectedMd5) const;
    static size_t writeData(void* bytes, size_t size, size_t count, void* downloader);

    AssetBundle& _bundle;
    void* _curl = nullptr;
};

}  // namespace talvek
