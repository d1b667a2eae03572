#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/base/RefCounted.h"

namespace engine {

class HttpClient;
struct HttpResponse;

// What to ask a server. Sending copies it, so the same request can be changed and sent again at any time.
class HttpRequest : public RefCounted {
public:
    enum class Method { Get, Post };
    std::string url;
    Method method = Method::Get;
    // "Name:value", sent in this order.
    std::vector<std::string> headers;
    std::string body;
    // Does not make the client busy.
    bool inBackground = false;
    // Looked up when the answer is there: empty it to hear nothing of a request under way.
    std::function<void(HttpClient*, HttpResponse*)> callback;
};

// Lives as long as the callback runs; move the body out to keep it.
struct HttpResponse {
    HttpRequest* request;
    // The whole answer arrived, with a status from 200 to 299.
    bool success;
    // -1 when there was no answer, or not all of it.
    int status;
    // The final answer's header block, as it came.
    std::string header;
    // Already unpacked.
    std::vector<uint8_t> body;
};

// Sends requests, any number side by side. Each `send` is answered once, failures included, on the engine thread and
// never from inside `send`.
class HttpClient {
public:
    static HttpClient* getInstance();

    // For later requests.
    void setConnectTimeout(int seconds) { _connectTimeout = seconds; }
    void send(HttpRequest* request);
    // From `send` until its callback is about to run.
    bool isBusy() const;

private:
    HttpClient() = default;

    std::map<uint64_t, RefPtr<HttpRequest>> _waiting;
    uint64_t _lastNumber = 0;
    int _connectTimeout = 15;
};

}  // namespace engine
