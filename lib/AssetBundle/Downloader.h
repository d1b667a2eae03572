#pragma once

#include <string>
#include <vector>

#include "lib/AssetBundle/AssetBundle.h"

typedef struct evp_md_ctx_st EVP_MD_CTX;

namespace talvek {

// Fetches one file after another into memory, over a connection that stays open. After a break it goes on where the line
// broke. One thread at a time.
class AssetBundle::Downloader {
public:
    // Stops when the bundle is suspended.
    explicit Downloader(AssetBundle& bundle);
    Downloader(const Downloader&) = delete;
    ~Downloader();

    // Whether the whole file is in `_data`. An empty MD5 accepts any. What goes on far beyond the expected size is broken off.
    bool perform(const std::string& url, size_t expectedSize, const std::string& expectedMd5);

    std::vector<uint8_t> _data;
    // Of the last transfer. The code is 0 without an answer.
    std::string _url, _error;
    long _responseCode = 0;

private:
    bool init();
    void setUrl(const std::string& url);
    void startOver();
    std::string takeMd5();
    static size_t writeData(void* bytes, size_t size, size_t count, void* downloader);

    AssetBundle& _bundle;
    void* _curl = nullptr;
    size_t _expectedSize = 0;
    // Of the data so far: worked out while more is on its way.
    EVP_MD_CTX* _md5;
};

}  // namespace talvek
