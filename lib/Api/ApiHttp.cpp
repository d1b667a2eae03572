#include "lib/Api/ApiHttp.h"

#include <algorithm>
#include <vector>

#include "engine/base/Text.h"
#include "engine/net/HttpClient.h"
#include "lib/Api/Api.h"
#include "lib/Assert.h"
#include "lib/cc/json/Json.h"

namespace talvek {

namespace {

constexpr auto MSGPACK_TYPE = "application/x-msgpack";
constexpr auto JSON_TYPE = "application/json";
constexpr int STATUS_OK = 200;

ByteBuffer encode(const VariantValue& value) {
    if (Api::getInstance()->_useMsgPackHttp) return Json::buildMsgPackData(value);
    const std::string text = Json::strFromValue(value, false).get();
    return {text.data(), text.size()};
}

// "user/get" of its whole address.
std::string functionOf(const std::string& url) {
    const std::string& server = Api::getInstance()->_httpURL;
    return url.compare(0, server.size(), server) == 0 ? url.substr(server.size()) : url;
}

}  // namespace

void ApiHttp::request(const char* api, VariantValue&& params) {
    const Api& server = *Api::getInstance();
    const std::string type = server._useMsgPackHttp ? MSGPACK_TYPE : JSON_TYPE;
    _requestParams = std::move(params);
    _httpRequest = RefPtr<HttpRequest>::adopt(new HttpRequest);
    _httpRequest->url = server._httpURL + api;
    _httpRequest->method = HttpRequest::Method::Post;
    _httpRequest->headers = {"Content-Type:" + type, "Accept:" + type, "X-Accept-Timezone:GMT+09:00", "Accept-Encoding:gzip"};
    _httpRequest->callback = [this](HttpClient*, HttpResponse* response) { httpRequestCallback(response); };
    retry();
}

void ApiHttp::ask(const char* api, VariantValue&& params) {
    _isHarmless = true;
    ApiHttp::request(api, std::move(params));
}

void ApiHttp::retry() {
    if (!ASSERTED(_httpRequest)) return;
    _needsRequestForm = true;
    _requestTime = now();
    _isRequesting = true;
    _hasFailed = false;
    _skipErrorHandler = false;
    setTouchGuardEnabled(_touchGuardEnabled);
    retain();
    Api::getInstance()->addHttp(this);
}

void ApiHttp::applyRequestForm() {
    if (!_needsRequestForm) return;
    VariantMap form = Api::getInstance()->_commonRequestForm();
    const VariantMap& params = _requestParams.asMap();
    form.insert(params.begin(), params.end());
    const ByteBuffer plain = encode(std::move(form));
    const ByteBuffer body = cipher(plain.bytes(), plain.size(), true);
    _httpRequest->body.assign(reinterpret_cast<const char*>(body.bytes()), body.size());
    _needsRequestForm = false;
}

void ApiHttp::httpRequestCallback(HttpResponse* response) {
    if (response->status == STATUS_OK && response->success && _rawResponseHandler) {
        call(_rawResponseHandler, response);
    } else {
        VariantValue content;
        const int code = read(*response, content);
        tell(content, code);
    }

    Api::getInstance()->removeHttp(this);
    // A callback may have submitted the request again: then the guard and the flag belong to the new submission.
    if (!Api::getInstance()->isQueued(this)) {
        _isRequesting = false;
        setTouchGuardEnabled(false);
    }
    release();
}

int ApiHttp::read(HttpResponse& response, VariantValue& content) {
    if (response.status != STATUS_OK) return response.status;
    if (!response.success) return CODE_NO_RESPONSE;
    const ByteBuffer plain = cipher(response.body.data(), response.body.size(), false);
    const bool isMsgPack = response.header.find(MSGPACK_TYPE) != std::string::npos;
    VariantValue value =
        isMsgPack ? Json::valueFromMsgPack(plain) : Json::valueFromStr(reinterpret_cast<const char*>(plain.bytes()));
    if (value.kind() != VariantValue::Map) return CODE_NO_RESPONSE;
    content = std::move(value);
    const VariantValue& status = content.asMap().at("status");
    return status.isNull() ? STATUS_OK : status.asInt();
}

void ApiHttp::tell(VariantValue& content, int code) {
    if (code != STATUS_OK) return fail(content, code);
    const std::string url = _httpRequest->url;
    if (!call(Api::getInstance()->_commonResponseHandler, url, content, code)) call(_onSuccess, url, content);
}

void ApiHttp::fail(VariantValue& content, int code) {
    const Api& api = *Api::getInstance();
    if (call(api._renewalHandler, this, content, code)) return;
    _hasFailed = true;
    _isFateUnknown = _isFateUnknown || content.isNull();
    call(_onFailure, std::string(_httpRequest->url), content, code);
    if (api._errorHandler && !_skipErrorHandler)
        call(api._errorHandler, this, content, code);
    else
        call(api._fallbackErrorHandler, this, content, code);
}

void ApiHttp::onAnswer(std::initializer_list<const char*> keys, std::function<void(const VariantMap&)> handler) {
    _onSuccess = [this, keys = std::vector<const char*>(keys), handler = std::move(handler)](const std::string& url,
                                                                                             VariantValue& response) {
        const VariantMap& answer = response.asMap();
        const auto lacking = std::find_if(keys.begin(), keys.end(), [&answer](const char* key) { return !answer.has(key); });
        if (lacking == keys.end()) return handler(answer);
        logLine("%s: the answer lacks \"%s\"", functionOf(url).c_str(), *lacking);
        VariantValue nothing;
        fail(nothing, CODE_BROKEN_ANSWER);
    };
}

}  // namespace talvek
