#include "app/api/StartupFlow.h"

#include "app/AppData.h"
#include "app/api/ApiSession.h"
#include "app/api/DataDownload.h"
#include "app/api/Screens.h"
#include "app/api/user/ApiUser.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "engine/scene/Engine.h"
#include "lib/Localized.h"

namespace talvek::api {

namespace {

constexpr int CODE_MAINTENANCE = 1000;
constexpr auto DISK_IS_FULL = "디스크 공간이 부족합니다.\n빈 용량을 확인해 주세요.";

void applyRegistration(const VariantMap& response) {
    player().setAuthId(response.at("userId").asLong(), response.at("uuid").asString(), response.at("signature").asString());
    appData().setDeviceID(response.at("deviceId").asString());
    if (response.at("tutorialSkipFlag").asBool()) appData().applySkipTutorial();
}

void applySession(const VariantMap& response) {
    player().setSession(response.at("sessionKey").asString(), response.at("expireDatetime").asString());
}

}  // namespace

void StartupFlow::checkVersion(const std::function<void(bool isReview)>& callback) const {
    ApiHttp* const request = ApiHttp::create();
    request->_onSuccess = [callback](const std::string&, VariantValue& response) {
        call(callback, response.asMap().at("reviewFlag").asBool());
    };
    request->_onGivenUp = _onGivenUp;
    request->ask("app/review/check", VariantMap());
}

void StartupFlow::registerUser(const Callback& callback) const {
    if (player().readAuthId()) return call(callback);
    User* const request = User::create();
    request->_onSuccess = [callback](const std::string&, VariantValue& response) {
        applyRegistration(response.asMap());
        call(callback);
    };
    handleFailures(request);
    request->registerUser();
}

void StartupFlow::authorize(const Callback& callback) const {
    User* const request = User::create();
    request->_onSuccess = [callback](const std::string&, VariantValue& response) {
        applySession(response.asMap());
        const VariantValue& message = response.asMap().at("notification");
        if (message.isNull()) return call(callback);
        call(screens.showMessage, "운영팀의 메시지 수신", message.asString(), callback);
    };
    handleFailures(request);
    const auto& auth = player().auth;
    request->auth(auth.userId, auth.uuid, auth.signature);
}

void StartupFlow::downloadData(const std::function<void(const VariantMap&)>& onFinish) const {
    DataDownload* const request = DataDownload::create();
    request->enabledTouchGuard(false);
    request->_onSuccess = [onFinish](const std::string&, VariantValue& response) { call(onFinish, response.asMap()); };
    handleFailures(request);
    request->_onStorageError = [request](const std::string&, uint64_t) {
        // Also when the notice goes with its scene: the next download waits for this one.
        const auto retry = [kept = RefPtr<DataDownload>(request)](void*) { kept->retryWriteFile(); };
        call(screens.show, Notice{localized(Localized::CONFIRM),
                                  DISK_IS_FULL,
                                  {Notice::confirmButton()},
                                  [atEnd = std::shared_ptr<void>(nullptr, retry)] {}});
    };
    request->request();
}

void StartupFlow::homeBefore(const Callback& callback) const {
    HomeBefore* const request = HomeBefore::create();
    request->_onGivenUp = _onGivenUp;
    request->request(callback);
}

void StartupFlow::handleFailures(ApiBase* request) const {
    request->_onFailure = [request](const std::string&, VariantValue& response, int code) {
        if (response.isNull() || code != CODE_MAINTENANCE) return;
        request->_skipErrorHandler = true;
        const VariantMap& map = response.asMap();
        call(screens.showMaintenance, map.at("title").asString(), map.at("message").asString());
    };
    request->_onGivenUp = _onGivenUp;
}

}  // namespace talvek::api
