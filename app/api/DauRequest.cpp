/*
 * Builds a small JSON object from the advertising identifier, the player's id and the caller's two
 * values, and posts it in the background with no callback set.
 */
#include "app/api/DauRequest.h"

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "engine/net/HttpClient.h"
#include "lib/cc/json/Json.h"
#include "lib/platform/AdvertisingIdentifier.h"

namespace talvek {

namespace {
// With its quotation marks.
std::string quoted(const std::string& text) { return Json::strFromValue(text, false).get(); }
}  // namespace

std::string DauRequest::getJSONParams(int os, const std::string& deviceId) {
    const std::string userId = std::to_string(player().auth.userId);
    // Only the two texts go through `quoted`, which brings the quotation marks; the numbers stand
    // bare, so user 7 on system 2 gives `"uid":7` and `"os":2`.
    return "{\"aid\":" + quoted(AdvertisingIdentifier::getInstance()->getUUID()) + ",\"uid\":" + userId +
           ",\"did\":" + quoted(deviceId) + ",\"os\":" + std::to_string(os) + "}";
}

void DauRequest::request(const std::string& url, int os, const std::string& deviceId) {
    if (url.empty()) return;
    const auto request = RefPtr<HttpRequest>::adopt(new HttpRequest);
    request->url = url;
    request->method = HttpRequest::Method::Post;
    request->body = getJSONParams(os, deviceId);
    request->inBackground = true;
    HttpClient::getInstance()->send(request);
}

}  // namespace talvek
