#include "lib/Api/Api.h"

#include <algorithm>

#include "engine/net/HttpClient.h"
#include "lib/Api/ApiBase.h"
#include "lib/Api/WsClient.h"
#include "lib/Singleton.h"

namespace talvek {

namespace {
constexpr int CONNECT_TIMEOUT = 15;
Singleton<Api> theApi;
}  // namespace

Api* Api::getInstance() { return theApi.get(); }

void Api::destroyInstance() { theApi.destroy(); }

void Api::setWsURL(const std::string& url, bool connectNow) {
    if (connectNow)
        WsClient::getInstance()->connect(url);
    else
        WsClient::getInstance()->setURL(url);
}

const std::string& Api::getWsURL() const { return WsClient::getInstance()->getURL(); }

void Api::addHttp(ApiBase* request) {
    _httpQueue.push_back(request);
    if (_httpQueue.size() == 1) advanceHttp();
}

void Api::removeHttp(ApiBase* request) {
    const auto found = std::find(_httpQueue.begin(), _httpQueue.end(), request);
    if (found == _httpQueue.end()) return;
    _httpQueue.erase(found);
    advanceHttp();
}

void Api::advanceHttp() {
    if (_httpQueue.empty()) return;
    ApiBase* const request = _httpQueue.front();
    request->applyRequestForm();
    HttpClient::getInstance()->setConnectTimeout(CONNECT_TIMEOUT);
    HttpClient::getInstance()->send(request->_httpRequest);
}

bool Api::isQueued(const ApiBase* request) const {
    return std::find(_httpQueue.begin(), _httpQueue.end(), request) != _httpQueue.end();
}

}  // namespace talvek
