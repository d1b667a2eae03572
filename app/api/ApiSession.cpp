/*
 * Small requests that set the hooks they need and then pass a path and its parameters to the base
 * class. What an answer brings is put into the stores before the caller's callback runs, so the
 * callback can already read it there.
 */
#include "app/api/ApiSession.h"

#include "app/AppData.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"

namespace talvek::api {

void DateGet::request() {
    enabledTouchGuard(false);
    _onSuccess = [](const std::string&, VariantValue& response) {
        appData().setTitleCcbiPath(response.asMap().at("titleCcbiPath").asString());
    };
    _onFailure = [this](const std::string&, VariantValue&, int) { _skipErrorHandler = true; };
    ask("date/get", VariantMap());
}

void FunctionMaintenanceCheck::request(const std::string& apiName, const std::function<void()>& callback) {
    // Success alone means that the function is open, so the answer isn't read. The callback is
    // copied into the hook, as the answer comes after this method has returned.
    _onSuccess = [callback](const std::string&, VariantValue&) { call(callback); };
    ask("maintenance/check", VariantMap{{"apiName", apiName}});
}

void HomeBefore::request(const std::function<void()>& callback) {
    _onSuccess = [callback](const std::string&, VariantValue& response) {
        const VariantMap& map = response.asMap();
        // Must be in the answer, unlike the three below, which leave their stores alone when
        // absent.
        player().todaysFollowReleaseCount = map.at("todaysFollowReleaseCount").asInt();
        if (map.has("goods")) appData().setSpecialGoodsParam(map.at("goods").asMap());
        if (map.has("purchasableGoodsList")) appData().setAppealGoodsParams(map.at("purchasableGoodsList").asVector());
        if (map.has("homePopups")) {
            // Those that still wait are among them.
            appData().getHomePopups().clear();
            appData().setHomePopup(map.at("homePopups").asVector());
        }
        call(callback);
    };
    // The base has to be named, because this class's own request hides the one that takes a path.
    ApiHttp::request("home/before", VariantMap());
}

void Purchase::verifyAndroidReceipt(const std::string& orderId, const std::string& purchaseData, const std::string& signature) {
    request("product/android/purchase",
            VariantMap{{"orderId", orderId}, {"purchaseData", purchaseData}, {"signature", signature}});
}

void Purchase::verifyIosReceipt(const std::string& transactionId, const std::string& receipt) {
    request("product/ios/purchase", VariantMap{{"transactionId", transactionId}, {"receipt", receipt}});
}

void TransitionExecute::request(DestinationType destination) {
    enabledTouchGuard(false);
    _onFailure = [this](const std::string&, VariantValue&, int) { _skipErrorHandler = true; };
    // The number is sent: 1 for PLAYLIST, 2 for WIKI, 4 for TRAINING_TIPS.
    ask("transition/exec", VariantMap{{"transitionDestinationType", destination}});
}

}  // namespace talvek::api
