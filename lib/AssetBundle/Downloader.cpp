/*
 * Brings one file at a time over HTTP into _data, with a single curl handle that is made on first
 * use and kept for the files after it. perform loops over attempts: curl passes each piece to
 * writeData, which adds it to _data and to the running MD5, and the next attempt asks for the
 * bytes after those already there. Data and digest must cover the same bytes, so startOver resets
 * both together. A finished file counts only once its MD5 fits or none was given.
 */
#include "lib/AssetBundle/Downloader.h"

#include <curl/curl.h>
#include <openssl/evp.h>

#include <algorithm>
#include <cmath>

#include "lib/StringUtil.h"

namespace talvek {

namespace {

constexpr int MOST_FAILURES = 5;
// A line that brings this much between two breaks is worth going on with, however often it breaks.
constexpr size_t GOOD_GAIN = 16 * 1024;
constexpr long FIRST_TIMEOUT = 10, LONGEST_TIMEOUT = 180;
constexpr int PAUSE = 1, PAUSE_WITHOUT_ANSWER = 3;
// A false size must not take all memory.
constexpr size_t LARGEST_RESERVE = 64 * 1024 * 1024;
// What is larger than expected is taken up to here: nobody tells the size of the lists.
constexpr size_t ALWAYS_TAKEN = 16 * 1024 * 1024;
constexpr long RECEIVE_BUFFER_SIZE = 256 * 1024;
constexpr long OK = 200, PARTIAL = 206, NOT_FOUND = 404, BAD_RANGE = 416;

// What the next attempt would meet too.
bool isLasting(CURLcode result) {
    // The write error is our own doing: curl reports it when writeData refuses a file that has
    // grown too large.
    return result == CURLE_PEER_FAILED_VERIFICATION || result == CURLE_SSL_CACERT_BADFILE ||
           result == CURLE_UNSUPPORTED_PROTOCOL || result == CURLE_URL_MALFORMAT || result == CURLE_WRITE_ERROR;
}

// Long enough for the rest, as fast as the line was until now.
long nextTimeout(long timeout, size_t expectedSize, size_t gain) {
    // At least doubles. With 1,000,000 bytes expected and 300,000 gained under a timeout of 10
    // seconds, the factor is ceil(3.33) = 4, so the next attempt gets 40 seconds. The gain must
    // not be 0; an expected size of 0 gives the factor 2.
    const double factor = std::max(std::ceil(double(expectedSize) / double(gain)), 2.0);
    return long(std::min(double(timeout) * factor, double(LONGEST_TIMEOUT)));
}

}  // namespace

AssetBundle::Downloader::Downloader(AssetBundle& bundle) : _bundle(bundle), _md5(EVP_MD_CTX_new()) {}

AssetBundle::Downloader::~Downloader() {
    curl_easy_cleanup(_curl);
    EVP_MD_CTX_free(_md5);
}

bool AssetBundle::Downloader::init() {
    if (_curl) return true;
    _curl = curl_easy_init();
    if (!_curl) return false;
    curl_easy_setopt(_curl, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(_curl, CURLOPT_FAILONERROR, 1L);
    // Without this, curl may use signals for its timeouts, which does not go with several threads.
    curl_easy_setopt(_curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(_curl, CURLOPT_PROXY, "");
    curl_easy_setopt(_curl, CURLOPT_SSL_VERIFYPEER, 1L);
    curl_easy_setopt(_curl, CURLOPT_SSL_VERIFYHOST, 2L);
    if (!s_certificatePath.empty()) curl_easy_setopt(_curl, CURLOPT_CAINFO, s_certificatePath.c_str());
    curl_easy_setopt(_curl, CURLOPT_DNS_CACHE_TIMEOUT, 360L);
    curl_easy_setopt(_curl, CURLOPT_CONNECTTIMEOUT, 5L);
    // Below 4 bytes a second for 3 seconds the line counts as broken, so a stalled transfer is
    // taken up again before its whole timeout is over.
    curl_easy_setopt(_curl, CURLOPT_LOW_SPEED_LIMIT, 4L);
    curl_easy_setopt(_curl, CURLOPT_LOW_SPEED_TIME, 3L);
    curl_easy_setopt(_curl, CURLOPT_TCP_KEEPALIVE, 1L);
    curl_easy_setopt(_curl, CURLOPT_TCP_KEEPIDLE, 120L);
    curl_easy_setopt(_curl, CURLOPT_TCP_KEEPINTVL, 60L);
    curl_easy_setopt(_curl, CURLOPT_BUFFERSIZE, RECEIVE_BUFFER_SIZE);
    curl_easy_setopt(_curl, CURLOPT_WRITEFUNCTION, writeData);
    curl_easy_setopt(_curl, CURLOPT_WRITEDATA, this);
    // Asked again and again, also on a silent line.
    const curl_xferinfo_callback isStopped = [](void* downloader, curl_off_t, curl_off_t, curl_off_t, curl_off_t) -> int {
        return static_cast<Downloader*>(downloader)->_bundle._suspended;
    };
    // Curl calls the function below only with this at 0; any result but 0 then ends the transfer.
    curl_easy_setopt(_curl, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(_curl, CURLOPT_XFERINFOFUNCTION, isStopped);
    curl_easy_setopt(_curl, CURLOPT_XFERINFODATA, this);
    return true;
}

void AssetBundle::Downloader::setUrl(const std::string& url) {
    const size_t nameAt = url.rfind('/') + 1;
    // Only the last part is escaped, the path before it must be valid already: a/b c#1.png becomes
    // a/b%20c%231.png. Unescaped, the # would end the path.
    char* const name = nameAt > 0 ? curl_easy_escape(_curl, url.c_str() + nameAt, int(url.size() - nameAt)) : nullptr;
    curl_easy_setopt(_curl, CURLOPT_URL, name ? (url.substr(0, nameAt) + name).c_str() : url.c_str());
    curl_free(name);
    // What begins encrypted stays so.
    const char* const protocols = url.compare(0, 6, "https:") == 0 ? "https" : "http,https";
    curl_easy_setopt(_curl, CURLOPT_PROTOCOLS_STR, protocols);
    curl_easy_setopt(_curl, CURLOPT_REDIR_PROTOCOLS_STR, protocols);
}

size_t AssetBundle::Downloader::writeData(void* bytes, size_t size, size_t count, void* user) {
    auto& downloader = *static_cast<Downloader*>(user);
    // Breaks off.
    if (downloader._data.size() + size * count > std::max(downloader._expectedSize, ALWAYS_TAKEN)) return 0;
    const auto* const begin = static_cast<uint8_t*>(bytes);
    downloader._data.insert(downloader._data.end(), begin, begin + size * count);
    EVP_DigestUpdate(downloader._md5, bytes, size * count);
    return size * count;
}

void AssetBundle::Downloader::startOver() {
    _data.clear();
    EVP_DigestInit_ex(_md5, EVP_md5(), nullptr);
}

std::string AssetBundle::Downloader::takeMd5() {
    uint8_t digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    // Ends the digest: nothing can be added to it until startOver begins a new one.
    EVP_DigestFinal_ex(_md5, digest, &size);
    return StringUtil::encodeHexString(ByteBuffer(digest, size));
}

bool AssetBundle::Downloader::perform(const std::string& url, size_t expectedSize, const std::string& expectedMd5) {
    _url = url;
    _expectedSize = expectedSize;
    _responseCode = 0;
    startOver();
    if (!init()) return false;
    _data.reserve(std::min(expectedSize, LARGEST_RESERVE));
    setUrl(url);

    long timeout = FIRST_TIMEOUT;
    size_t farthest = 0;
    for (int failures = 0; failures < MOST_FAILURES;) {
        const size_t before = _data.size();
        curl_easy_setopt(_curl, CURLOPT_TIMEOUT, timeout);
        curl_easy_setopt(_curl, CURLOPT_RESUME_FROM_LARGE, curl_off_t(before));
        const CURLcode result = curl_easy_perform(_curl);
        curl_easy_getinfo(_curl, CURLINFO_RESPONSE_CODE, &_responseCode);
        // Curl fails by itself from 400 on, but a lower code such as 204 passes as a success
        // without being the file.
        const bool isWhole = result == CURLE_OK && (_responseCode == OK || _responseCode == PARTIAL);
        if (isWhole && (expectedMd5.empty() || takeMd5() == expectedMd5)) return true;
        _error = isWhole ? "the file is damaged" : curl_easy_strerror(result);
        if (_bundle._suspended || isLasting(result) || _responseCode == NOT_FOUND) return false;

        const size_t gain = _data.size() - before;
        // Fetching again what had to be thrown away is no progress.
        failures = _data.size() >= farthest + GOOD_GAIN && !isWhole ? 0 : failures + 1;
        // This mark outlives startOver. If 100 KB were there before, fetching the same 100 KB
        // again still counts as a failure; it takes 116 KB to set the count back to 0.
        farthest = std::max(farthest, _data.size());
        // After a wrong MD5 the digest is finished and nobody knows which bytes are bad; after a
        // refused range the server can only send from the start.
        if (isWhole || result == CURLE_RANGE_ERROR || _responseCode == BAD_RANGE) {
            // What is there can't be gone on with.
            startOver();
        } else if (gain > 0) {
            timeout = nextTimeout(timeout, expectedSize, gain);
        } else if (failures < MOST_FAILURES && !_bundle.pause(_responseCode == 0 ? PAUSE_WITHOUT_ANSWER : PAUSE)) {
            return false;
        }
    }
    return false;
}

}  // namespace talvek
