#pragma once

#include "lib/Api/ApiBase.h"

namespace talvek {

class WsRequest;

// A message on the chat connection, or a subscription to the server's own messages. The callbacks get the message's name
// and its content.
class ApiWs : public ApiBase {
public:
    static ApiWs* create() { return make<ApiWs>(); }

    // Waits for the answer of the same name. While another request waits for that name, or a subscription holds it, the
    // answer is theirs and this request ends without a callback.
    void request(const char* api, VariantValue&& params) override;
    void retry() override {}
    // Hears every message of this name until the client forgets this object (`WsClient::remove`).
    virtual void listen(const char* api, VariantValue&& params);
    // Hears every message that nobody else waits for, in place of an earlier one.
    void defaultListener();

private:
    friend class WsClient;
    void wsRequestCallback(const WsRequest& entry, VariantValue& message);
    void wsListenCallback(const WsRequest& entry, VariantValue& message);
    // Gives the touches back.
    void finish();
};

}  // namespace talvek
