/*
 * Sends the requests of the launch and carries what one answers over to the next: registration
 * stores the account's id, uuid and signature, `authorize` logs in with them and stores the
 * session, and the download then fills the stores. A step goes on through the callback it was
 * given. `_onGivenUp` is copied into the request when a step starts, so it has to be set before
 * that. A closed server and a refused login get screens of their own here.
 */
#include "app/api/StartupFlow.h"

#include "app/AppData.h"
#include "app/api/ApiSession.h"
#include "app/api/DataDownload.h"
#include "app/api/Screens.h"
#include "app/api/user/ApiUser.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "engine/base/Text.h"
#include "engine/scene/Engine.h"
#include "lib/Localized.h"

namespace talvek::api {

namespace {

constexpr int CODE_MAINTENANCE = 1000, CODE_LOGIN_REFUSED = 2005;
// Begins with a line break because it is put straight behind the server's own message.
constexpr auto ASK_TO_BEGIN_ANEW = "\n이 기기에서 새로 시작하겠습니까?";
constexpr auto HOW_TO_COME_BACK = "※ 다른 기기로 옮긴 데이터는 새로 시작한 뒤\n'데이터 연동'으로 다시 가져올 수 있습니다.";
constexpr auto ASK_ABOUT_LOSS = "이 기기의 데이터를 지우고\n새로 시작하겠습니까?";
constexpr auto WHAT_IS_LOST = "※ 연동하지 않은 데이터는 되찾을 수 없습니다.";
// Whose data the device has last downloaded, since a refused login brings no name.
constexpr auto KEY_PLAYER = "api::StartupFlow::KEY_PLAYER";

void applyRegistration(const VariantMap& response) {
    player().setAuthId(response.at("userId").asLong(), response.at("uuid").asString(), response.at("signature").asString());
    appData().setDeviceID(response.at("deviceId").asString());
    if (response.at("tutorialSkipFlag").asBool()) appData().applySkipTutorial();
}

void applySession(const VariantMap& response) {
    player().setSession(response.at("sessionKey").asString(), response.at("expireDatetime").asString());
}

void keepPlayersName() {
    // Without a name the earlier entry stays, so a later refusal can still say whose data is at
    // stake.
    if (player().name.empty()) return;
    AppData::getUserKVS()->setStringForKey(KEY_PLAYER, format("%s Lv.%d", player().name.c_str(), player().state.level));
}

// The server may have refused an account that never moved, and whoever taps the title in haste has not read the first question.
void confirmNewBeginning() {
    // The data is cleared before the restart, which runs as at launch and must not find the old
    // account again.
    const auto beginAnew = [] {
        appData().clearUserData();
        call(screens.restart);
    };
    const std::string name = AppData::getUserKVS()->getStringForKey(KEY_PLAYER, "");
    // With "Mina Lv.12" kept, the question has that line above it; with nothing kept it stands
    // alone. The first button has no `onPress`, so it merely closes the popup.
    Notice notice{localized(Localized::CONFIRM),
                  (name.empty() ? "" : name + "\n") + ASK_ABOUT_LOSS,
                  {{"취소", "", false}, {"새로 시작", "", true, beginAnew}}};
    notice.subText = WHAT_IS_LOST;
    call(screens.show, notice);
}

// The account has moved to another device. A new one can fetch it back, since that takes a session.
void offerNewBeginning(const VariantMap& refusal) {
    // Nothing is deleted from here: the second button only opens the next question, and that one
    // clears the data.
    Notice notice{
        refusal.at("errorTitle").asString(),
        refusal.at("errorMessage").asString() + ASK_TO_BEGIN_ANEW,
        {{"문의하기", "", false, [] { call(screens.showContact, nullptr); }}, {"새로 시작", "", true, confirmNewBeginning}}};
    notice.subText = HOW_TO_COME_BACK;
    call(screens.show, notice);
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
    // With an account on the device the callback runs at once, before this method returns, and no
    // request is made.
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
        // Without a message the flow goes on directly. Otherwise the callback is handed on as the
        // message's `onClose`, so the next step waits for the player.
        if (message.isNull()) return call(callback);
        call(screens.showMessage, "운영팀의 메시지 수신", message.asString(), callback);
    };
    handleFailures(request);
    // Wraps the handler that `handleFailures` has just set. The capture copies it before the
    // assignment replaces it, so code 2005 is dealt with here while 1000 still reaches the
    // maintenance screen. With the two steps swapped, this handler would be overwritten.
    request->_onFailure = [request, others = request->_onFailure](const std::string& url, VariantValue& response, int code) {
        if (code != CODE_LOGIN_REFUSED) return call(others, url, response, code);
        request->_skipErrorHandler = true;
        offerNewBeginning(response.asMap());
    };
    const auto& auth = player().auth;
    request->auth(auth.userId, auth.uuid, auth.signature);
}

void StartupFlow::downloadData(const std::function<void(const VariantMap&)>& onFinish) const {
    DataDownload* const request = DataDownload::create();
    request->enabledTouchGuard(false);
    request->_onSuccess = [onFinish](const std::string&, VariantValue& response) {
        // Only now does the player's store hold the name and level, and they are kept before the
        // caller goes on.
        keepPlayersName();
        call(onFinish, response.asMap());
    };
    handleFailures(request);
    request->_onStorageError = [request](const std::string&, uint64_t) {
        // Also when the notice goes with its scene: the next download waits for this one.
        const auto retry = [kept = RefPtr<DataDownload>(request)](void*) { kept->retryWriteFile(); };
        // The `onClose` function is empty; what counts is the `atEnd` it carries. A `shared_ptr`
        // runs its deleter even for a null pointer, once the last copy is gone, so the retry comes
        // when the notice and all its copies are destroyed, whether by a press or with the scene.
        // Until then `kept` holds the download alive.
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
    // Replaces whatever `_onFailure` the request had, so a step with a handler of its own adds it
    // after this call.
    request->_onFailure = [request](const std::string&, VariantValue& response, int code) {
        // A null response has no title or text to show, so even code 1000 is then left to the
        // common handling.
        if (response.isNull() || code != CODE_MAINTENANCE) return;
        request->_skipErrorHandler = true;
        const VariantMap& map = response.asMap();
        call(screens.showMaintenance, map.at("title").asString(), map.at("message").asString());
    };
    request->_onGivenUp = _onGivenUp;
}

}  // namespace talvek::api
