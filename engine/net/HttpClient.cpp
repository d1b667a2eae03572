/*
 * Sends HTTP requests through libcurl on one thread of its own and hands the answers to the engine
 * thread. `send` copies a request into a `Transfer`, files the request in `_waiting` under a
 * number and passes the transfer to `Network`, whose loop adds it to the curl multi handle, moves
 * bytes and collects what has ended. `finished` then posts the response back, where the number
 * leads to the request and its callback. The mutex guards `_fresh` alone; `_waiting` has no lock
 * and belongs to the engine thread.
 */
#include "engine/net/HttpClient.h"

#include <curl/curl.h>
#include <strings.h>
#include <zlib.h>

#include <algorithm>
#include <memory>
#include <mutex>
#include <thread>

#include "engine/base/Work.h"
#include "engine/scene/Engine.h"

namespace engine {

namespace {

constexpr long LONGEST_SILENCE_SECONDS = 60;
constexpr long MOST_REDIRECTS = 5;
constexpr long RECEIVE_BUFFER_SIZE = 256 * 1024;
// Packed or unpacked; the bulk download has a few megabytes.
constexpr size_t LARGEST_BODY = 128 * 1024 * 1024;
// The upper limit of one poll; traffic, curl's own timers and `start` end it sooner.
constexpr int WAIT_MS = 60 * 1000;

// One request and its answer, apart from all counted objects: it belongs to the network thread.
struct Transfer {
    std::string url;
    bool isPost;
    std::string body;
    curl_slist* headers = nullptr;
    long connectTimeout;
    std::function<void(Transfer&)> finished;

    int status = -1;
    std::string answerHeader;
    std::vector<uint8_t> answer;

    Transfer() = default;
    Transfer(const Transfer&) = delete;
    ~Transfer() { curl_slist_free_all(headers); }
};

// Curl passes one header line a call, with the element size, the unnamed argument, fixed at 1.
// Returning less than `size` would abort the transfer.
size_t receiveHeader(char* bytes, size_t, size_t size, void* user) {
    std::string& header = static_cast<Transfer*>(user)->answerHeader;
    // Another answer begins: the last one was a redirect or a mere "go on".
    if (size > 5 && std::string(bytes, 5) == "HTTP/") header.clear();
    header.append(bytes, size);
    return size;
}

size_t receiveBody(char* bytes, size_t, size_t size, void* user) {
    std::vector<uint8_t>& answer = static_cast<Transfer*>(user)->answer;
    // A count other than `size` makes curl fail the transfer, so an answer above the limit ends
    // with status -1.
    if (answer.size() + size > LARGEST_BODY) return 0;
    answer.insert(answer.end(), bytes, bytes + size);
    return size;
}

// Not left to the library, which takes a stream that stops short for a whole one.
bool unpack(std::vector<uint8_t>& body) {
    constexpr int GZIP_OR_ZLIB = MAX_WBITS + 32;
    z_stream stream{};
    if (inflateInit2(&stream, GZIP_OR_ZLIB) != Z_OK) return false;
    stream.next_in = body.data();
    stream.avail_in = uInt(body.size());
    std::vector<uint8_t> plain;
    int result = Z_OK;
    while (result == Z_OK && stream.total_out < LARGEST_BODY) {
        // Each round doubles the output, which may move it, so `next_out` is set anew: 100 packed
        // bytes get 200, then 400. When the input runs out early, `inflate` can make no progress
        // and returns an error code, and the loop ends without Z_STREAM_END.
        plain.resize(std::min(LARGEST_BODY, 2 * std::max(plain.size(), body.size())));
        stream.next_out = plain.data() + stream.total_out;
        stream.avail_out = uInt(plain.size() - stream.total_out);
        result = inflate(&stream, Z_NO_FLUSH);
    }
    plain.resize(result == Z_STREAM_END ? stream.total_out : 0);
    inflateEnd(&stream);
    body = std::move(plain);
    return result == Z_STREAM_END;
}

bool isPacked(CURL* handle) {
    // Only the last answer's headers count, not those of a redirect before it.
    constexpr int LAST_REQUEST = -1;
    curl_header* header = nullptr;
    return curl_easy_header(handle, "Content-Encoding", 0, CURLH_HEADER, LAST_REQUEST, &header) == CURLHE_OK &&
           strcasecmp(header->value, "identity") != 0;
}

CURL* prepare(Transfer& transfer) {
    CURL* const handle = curl_easy_init();
    if (!handle) return nullptr;
    // Leads back from the handle to its transfer in `finishEnded`.
    curl_easy_setopt(handle, CURLOPT_PRIVATE, &transfer);
    curl_easy_setopt(handle, CURLOPT_URL, transfer.url.c_str());
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    // What set out enciphered is never sent on in the clear.
    const bool isSecure = strncasecmp(transfer.url.c_str(), "https:", 6) == 0;
    curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, isSecure ? "https" : "http,https");
    // No guessing: an address that does not name its protocol is refused.
    curl_easy_setopt(handle, CURLOPT_DEFAULT_PROTOCOL, "file");
    curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(handle, CURLOPT_MAXREDIRS, MOST_REDIRECTS);
    curl_easy_setopt(handle, CURLOPT_PROXY, "");
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT, transfer.connectTimeout);
    // No limit on the whole, since some answers are large.
    curl_easy_setopt(handle, CURLOPT_LOW_SPEED_LIMIT, 1L);
    // Goes with the limit of 1 byte a second: after 60 seconds below it the transfer fails.
    curl_easy_setopt(handle, CURLOPT_LOW_SPEED_TIME, LONGEST_SILENCE_SECONDS);
    curl_easy_setopt(handle, CURLOPT_BUFFERSIZE, RECEIVE_BUFFER_SIZE);
    curl_easy_setopt(handle, CURLOPT_ACCEPT_ENCODING, "gzip");
    // The body comes as sent, still packed, for `unpack` to check.
    curl_easy_setopt(handle, CURLOPT_HTTP_CONTENT_DECODING, 0L);
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, transfer.headers);
    if (transfer.isPost) {
        curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(transfer.body.size()));
        // Curl keeps the pointer without copying, so the transfer has to outlive the handle. With
        // the size set apart, the body may hold zero bytes.
        curl_easy_setopt(handle, CURLOPT_POSTFIELDS, transfer.body.data());
    }
    curl_easy_setopt(handle, CURLOPT_HEADERFUNCTION, receiveHeader);
    curl_easy_setopt(handle, CURLOPT_HEADERDATA, &transfer);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, receiveBody);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, &transfer);
    return handle;
}

// The thread that moves the bytes of all transfers. Never destroyed.
class Network {
public:
    static Network& getInstance() {
        static Network* const instance = new Network;
        return *instance;
    }

    void start(std::unique_ptr<Transfer> transfer) {
        {
            const std::lock_guard lock(_mutex);
            _fresh.push_back(std::move(transfer));
        }
        // Also counts when the thread is not polling yet: the next poll then returns at once, so a
        // request just queued does not wait out WAIT_MS.
        curl_multi_wakeup(_transfers);
    }

private:
    Network() {
        std::thread([this] { run(); }).detach();
    }

    [[noreturn]] void run() {
        for (;;) {
            addFresh();
            int running = 0;
            curl_multi_perform(_transfers, &running);
            finishEnded();
            curl_multi_poll(_transfers, nullptr, 0, WAIT_MS, nullptr);
        }
    }

    void addFresh() {
        std::vector<std::unique_ptr<Transfer>> fresh;
        {
            const std::lock_guard lock(_mutex);
            // Swapped out so that the lock is not held while `prepare` and `finished` run.
            fresh.swap(_fresh);
        }
        for (std::unique_ptr<Transfer>& transfer : fresh) {
            CURL* const handle = prepare(*transfer);
            if (handle && curl_multi_add_handle(_transfers, handle) == CURLM_OK) {
                // From here the handle's private pointer is the only one to the transfer;
                // `finishEnded` takes ownership back.
                transfer.release();
                continue;
            }
            curl_easy_cleanup(handle);
            // The status is still -1, so this reaches the callback as a failure.
            transfer->finished(*transfer);
        }
    }

    void finishEnded() {
        int left = 0;
        while (const CURLMsg* const message = curl_multi_info_read(_transfers, &left)) {
            if (message->msg != CURLMSG_DONE) continue;
            CURL* const handle = message->easy_handle;
            Transfer* ended = nullptr;
            curl_easy_getinfo(handle, CURLINFO_PRIVATE, &ended);
            const std::unique_ptr<Transfer> transfer(ended);
            std::vector<uint8_t>& body = transfer->answer;
            // Read before the handle is removed, since that makes `message` invalid. An empty body
            // is not unpacked, and one that fails to unpack counts as no answer.
            const bool complete = message->data.result == CURLE_OK && (body.empty() || !isPacked(handle) || unpack(body));
            long status = -1;
            if (complete) curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
            transfer->status = int(status);
            curl_multi_remove_handle(_transfers, handle);
            curl_easy_cleanup(handle);
            transfer->finished(*transfer);
        }
    }

    CURLM* const _transfers = curl_multi_init();
    std::mutex _mutex;
    std::vector<std::unique_ptr<Transfer>> _fresh;
};

}  // namespace

HttpClient* HttpClient::getInstance() {
    static auto* const instance = new HttpClient;
    return instance;
}

bool HttpClient::isBusy() const {
    return std::any_of(_waiting.begin(), _waiting.end(), [](const auto& entry) { return !entry.second->inBackground; });
}

void HttpClient::send(HttpRequest* request) {
    // A number and not the pointer, as one request may be under way several times.
    const uint64_t number = ++_lastNumber;
    _waiting[number] = request;

    auto transfer = std::make_unique<Transfer>();
    transfer->url = request->url;
    transfer->isPost = request->method == HttpRequest::Method::Post;
    transfer->body = request->body;
    for (const std::string& header : request->headers) transfer->headers = curl_slist_append(transfer->headers, header.c_str());
    transfer->connectTimeout = _connectTimeout;
    transfer->finished = [this, number, work = Work()](Transfer& ended) {
        const bool success = ended.status >= 200 && ended.status <= 299;
        const auto response = std::make_shared<HttpResponse>(
            HttpResponse{nullptr, success, ended.status, std::move(ended.answerHeader), std::move(ended.answer)});
        // `finished` runs on the network thread, which must not touch `_waiting`.
        runOnEngineThread([this, number, response] {
            const auto entry = _waiting.find(number);
            const RefPtr<HttpRequest> answered = std::move(entry->second);
            // Gone from the map before the callback, so the request no longer counts as busy
            // there; `answered` keeps it alive meanwhile.
            _waiting.erase(entry);
            response->request = answered;
            call(answered->callback, this, response.get());
        });
    };
    Network::getInstance().start(std::move(transfer));
}

}  // namespace engine
