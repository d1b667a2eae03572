/*
 * Wraps a request or a subscription in a `WsRequest` and hands it to `WsClient`, which calls back
 * when a message of that name arrives. The entry's `_owner` holds a reference, so this object
 * lives as long as the client keeps the entry. The answer to a request passes through `finish` and
 * then takes the same success or failure branch as a subscribed message.
 */
#include "lib/Api/ApiWs.h"

#include "lib/Api/Api.h"
#include "lib/Api/WsClient.h"
#include "lib/cc/json/Json.h"

namespace talvek {

namespace {
constexpr int STATUS_OK = 200;
}

void ApiWs::request(const char* api, VariantValue&& params) {
    const Api& server = *Api::getInstance();
    VariantMap form = server._wsMessageForm();
    form["json"].mutableMap().merge(params.mutableMap());
    form.emplace("api", api);
    _requestParams = std::move(form);

    const auto entry = std::make_shared<WsRequest>();
    entry->_owner = this;
    entry->api = api;
    entry->callback = [this](const WsRequest& answered, VariantValue& message) { wsRequestCallback(answered, message); };
    if (server._useMsgPackWs)
        entry->data = Json::buildMsgPackData(_requestParams);
    else
        entry->text = Json::strFromValue(_requestParams, false).get();

    _requestTime = now();
    // Set before the entry is sent, since `send` may already call `finish` when the name is taken.
    _isRequesting = true;
    _skipErrorHandler = false;
    setTouchGuardEnabled(_touchGuardEnabled);
    WsClient::getInstance()->send(entry);
}

void ApiWs::listen(const char* api, VariantValue&&) {
    // Text and data stay empty, which is how `deliver` knows a subscription and keeps it after a
    // message.
    const auto entry = std::make_shared<WsRequest>();
    entry->_owner = this;
    entry->api = api;
    entry->callback = [this](const WsRequest& heard, VariantValue& message) { wsListenCallback(heard, message); };
    WsClient::getInstance()->listen(entry);
}

void ApiWs::defaultListener() {
    // `api` stays empty here; `deliver` fills in the name of each message before the callback.
    const auto entry = std::make_shared<WsRequest>();
    entry->_owner = this;
    entry->callback = [this](const WsRequest& heard, VariantValue& message) { wsListenCallback(heard, message); };
    WsClient::getInstance()->setDefaultListener(entry);
}

void ApiWs::wsRequestCallback(const WsRequest& entry, VariantValue& message) {
    // First, because a callback may send the next message with this object.
    finish();
    const int status = message.asMap().at("status").asInt();
    _hasFailed = status != STATUS_OK;
    wsListenCallback(entry, message);
    const auto& errorHandler = Api::getInstance()->_errorHandler;
    // `_skipErrorHandler` is read after the callbacks, so `_onFailure` can still set it and keep a
    // status such as 500 from the common handler.
    if (status != STATUS_OK && !_skipErrorHandler) call(errorHandler, this, message.mutableMap()["json"], status);
}

void ApiWs::wsListenCallback(const WsRequest& entry, VariantValue& message) {
    VariantMap& content = message.mutableMap();
    const int status = content.at("status").asInt();
    if (status == STATUS_OK)
        call(_onSuccess, entry.api, content["json"]);
    else
        call(_onFailure, entry.api, content["json"], status);
}

void ApiWs::finish() {
    _isRequesting = false;
    setTouchGuardEnabled(false);
}

}  // namespace talvek
