#pragma once

#include <functional>
#include <list>
#include <string>

#include "engine/base/Variant.h"
#include "lib/Names.h"

namespace talvek {

class ApiBase;

// The way to the game server: its addresses, the queue through which the requests leave one by one, and what the game does
// with every request and answer (set at launch, by `api::setup`). Engine thread.
class Api {
public:
    static Api* getInstance();
    static void destroyInstance();

    // --- Settings of the chosen server.

    // With the slash at its end.
    void setHttpURL(const std::string& url) { _httpURL = url; }
    // Of the chat connection. Without `connectNow` it counts from the next connect on.
    void setWsURL(const std::string& url, bool connectNow);
    const std::string& getWsURL() const;
    std::string _httpURL;
    // 16 bytes each.
    std::string _cipherKey;
    std::string _cipherIV;
    // MessagePack in place of JSON.
    bool _useMsgPackHttp = false;
    bool _useMsgPackWs = false;

    // --- Hooks.

    // The fields that every request carries, and what every chat message starts from.
    std::function<VariantMap()> _commonRequestForm = [] { return VariantMap(); };
    std::function<VariantMap()> _wsMessageForm = [] { return VariantMap(); };
    // "Name:value", by which the chat's server knows who connects.
    std::function<std::string()> _wsProof;
    // Sees each successful answer first; true keeps it from the request's own callback.
    std::function<bool(const std::string& url, VariantValue& response, int status)> _commonResponseHandler;
    // Sees each failure before anybody else hears of it; true when it has sent the request again.
    std::function<bool(ApiBase* request, VariantValue& response, int code)> _renewalHandler;
    using ErrorHandler = std::function<void(ApiBase* request, VariantValue& response, int code)>;
    // After the request's own failure callback.
    ErrorHandler _errorHandler;
    // In its place where the request wanted no error popup.
    ErrorHandler _fallbackErrorHandler;
    // A request has been given up, and nobody knows whether it has changed what the player has. Before its owner is told.
    std::function<void()> _lossHandler;

    // --- The queue, for `ApiHttp`. It does not own the requests; the first one is under way.

    void addHttp(ApiBase* request);
    // Sends the next one.
    void removeHttp(ApiBase* request);
    void advanceHttp();
    bool isQueued(const ApiBase* request) const;

private:
    std::list<ApiBase*> _httpQueue;
};

}  // namespace talvek
