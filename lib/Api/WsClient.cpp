/*
 * Queues outgoing messages and matches what arrives to an entry in `_waitingRequests` by its "api"
 * field. A message moves from `_sendQueue` to that map when it is sent; a subscription goes there
 * directly. `tryRequest` runs after `send`, on opening, on closing and after each arrival. It
 * sends at most one entry or, when the connection is lost and somebody still waits, sets the flag
 * on which `update` connects again.
 */
#include "lib/Api/WsClient.h"

#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scheduler.h"
#include "lib/Api/Api.h"
#include "lib/Events.h"
#include "lib/Singleton.h"
#include "lib/cc/json/Json.h"

namespace talvek {

namespace {
constexpr double RECONNECT_SECONDS = 1;
Singleton<WsClient> theClient;
}  // namespace

WsClient* WsClient::getInstance() { return theClient.get(); }

void WsClient::destroyInstance() { theClient.destroy(); }

WsClient::WsClient() { Engine::getInstance()->scheduler()->startUpdate(this); }

WsClient::~WsClient() { Engine::getInstance()->scheduler()->stopUpdate(this); }

void WsClient::connect(const std::string& url) {
    _ws.reset();
    _needsReconnect = false;
    // The pause counts from the attempt: if one begun at 10.0 fails at 10.2, `update` tries again
    // at 11.0.
    _lastActivityTime = Engine::getInstance()->seconds();
    _url = url;
    if (url.empty()) return;

    std::vector<std::string> headers;
    if (Api::getInstance()->_useMsgPackWs) headers = {"Accept:application/x-msgpack", "Content-Type:application/x-msgpack"};
    if (const auto& proof = Api::getInstance()->_wsProof) headers.push_back(proof());
    _ws = std::make_unique<WebSocket>();
    _ws->open(this, url, headers);
}

void WsClient::send(Entry entry) {
    _sendQueue.push_back(std::move(entry));
    tryRequest();
}

void WsClient::listen(Entry entry) {
    Entry& place = _waitingRequests[entry->api];
    // The earlier entry leaves with the parameter, once the map holds the new one, since its owner
    // may die with it.
    place.swap(entry);
}

void WsClient::remove(ApiWs* owner) {
    // The owner may die with its last entry, so this is done at the very end.
    std::list<Entry> removed;
    for (auto entry = _sendQueue.begin(); entry != _sendQueue.end();) {
        // Stepped on first, because `splice` takes the node, and with it the iterator, over to
        // `removed`.
        const auto current = entry++;
        if ((*current)->_owner == owner) removed.splice(removed.end(), _sendQueue, current);
    }
    for (auto entry = _waitingRequests.begin(); entry != _waitingRequests.end();) {
        const auto current = entry++;
        if (current->second->_owner != owner) continue;
        removed.push_back(std::move(current->second));
        _waitingRequests.erase(current);
    }
    if (_defaultListener && _defaultListener->_owner == owner) removed.push_back(std::move(_defaultListener));
}

void WsClient::update(float) {
    if (!_needsReconnect) return;
    if (Engine::getInstance()->seconds() - _lastActivityTime >= RECONNECT_SECONDS) connect(std::string(_url));
}

void WsClient::onOpen(WebSocket*) {
    _lastActivityTime = Engine::getInstance()->seconds();
    tryRequest();
    Engine::getInstance()->dispatcher()->dispatchAlways(event::SOCKET_OPENED);
}

void WsClient::onClose(WebSocket*) {
    tryRequest();
    Engine::getInstance()->dispatcher()->dispatchAlways(event::SOCKET_CLOSED);
}

void WsClient::onMessage(WebSocket*, std::string& bytes, bool binary) {
    _lastActivityTime = Engine::getInstance()->seconds();
    // The kind of frame decides, not `_useMsgPackWs`, so both formats are read under either
    // setting.
    VariantValue message = binary ? Json::valueFromMsgPack(bytes.data(), bytes.size()) : Json::valueFromStr(bytes.c_str());
    deliver(message);
    tryRequest();
}

void WsClient::deliver(VariantValue& message) {
    const std::string name = message.asMap().at("api").asString();
    const auto found = _waitingRequests.find(name);
    if (found == _waitingRequests.end()) {
        const Entry listener = _defaultListener;
        if (!listener) return;
        listener->api = name;
        listener->callback(*listener, message);
        return;
    }
    // A copy, so that the entry and its owner outlive the erasure and a callback that calls
    // `remove` or `listen`.
    const Entry entry = found->second;
    // An answered request makes room before it is told, so that it may ask the same again.
    if (!entry->isListener()) _waitingRequests.erase(found);
    entry->callback(*entry, message);
}

void WsClient::tryRequest() {
    // Before the first connection messages just wait for it.
    if (!_ws) return;
    if (_ws->state() != WebSocket::State::Open) {
        const bool isPending = !_sendQueue.empty() || !_waitingRequests.empty() || _defaultListener;
        if (_ws->state() != WebSocket::State::Connecting && isPending) _needsReconnect = true;
        return;
    }
    if (_sendQueue.empty()) return;
    // With three in the queue, opening sends the first; the others follow one by one as messages
    // arrive or more are sent.
    const Entry entry = std::move(_sendQueue.front());
    _sendQueue.pop_front();
    if (entry->data.isNull())
        _ws->send(entry->text);
    else
        _ws->send(entry->data.bytes(), entry->data.size());
    // `emplace` leaves an entry that already holds the name. This one is then dropped, and
    // `finish` ends the request for its owner.
    if (!_waitingRequests.emplace(entry->api, entry).second) entry->_owner->finish();
}

}  // namespace talvek
