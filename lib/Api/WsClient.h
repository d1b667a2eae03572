#pragma once

#include <functional>
#include <list>
#include <map>
#include <memory>
#include <string>

#include "engine/base/ByteBuffer.h"
#include "engine/base/Variant.h"
#include "engine/net/WebSocket.h"
#include "lib/Api/ApiWs.h"

namespace talvek {

// A message to send or sent, or a subscription, which has nothing to send.
class WsRequest {
public:
    RefPtr<ApiWs> _owner;
    std::string api;
    std::function<void(const WsRequest& entry, VariantValue& message)> callback;
    std::string text;
    ByteBuffer data;

    bool isListener() const { return text.empty() && data.isNull(); }
};

// The one connection to the chat server. Messages leave in order, one for each thing that happens on the connection, and
// what arrives goes to whoever waits for its name. As long as somebody waits, a lost connection is renewed every second.
class WsClient final : private WebSocket::Delegate {
public:
    static WsClient* getInstance();
    static void destroyInstance();
    WsClient();
    ~WsClient();

    // In place of the current connection; an empty address only closes that one.
    void connect(const std::string& url);
    void setURL(const std::string& url) { _url = url; }
    const std::string& getURL() const { return _url; }

    void send(std::shared_ptr<WsRequest> entry);
    void listen(std::shared_ptr<WsRequest> entry);
    void setDefaultListener(std::shared_ptr<WsRequest> entry) { _defaultListener = std::move(entry); }
    // Forgets all that this object sent or subscribed to.
    void remove(ApiWs* owner);

    void update(float seconds);

private:
    using Entry = std::shared_ptr<WsRequest>;

    void onOpen(WebSocket* socket) override;
    void onMessage(WebSocket* socket, std::string& bytes, bool binary) override;
    void onClose(WebSocket* socket) override;
    void onError(WebSocket*) override {}

    // Sends the next message, if it can.
    void tryRequest();
    void deliver(VariantValue& message);

    bool _needsReconnect = false;
    std::string _url;
    std::unique_ptr<WebSocket> _ws;
    std::list<Entry> _sendQueue;
    // Those who wait for a message, by its name.
    std::map<std::string, Entry> _waitingRequests;
    Entry _defaultListener;
    double _lastActivityTime = 0;
};

}  // namespace talvek
