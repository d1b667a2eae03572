#include "app/api/ApiConfig.h"

#include <sys/time.h>

#include <ctime>
#include <string>

#include "app/AppData.h"
#include "app/api/ApiUtil.h"
#include "app/api/DataDownload.h"
#include "app/api/Screens.h"
#include "app/api/tutorial/ApiTutorial.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "engine/base/Text.h"
#include "engine/event/EventDispatcher.h"
#include "engine/net/HttpClient.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "lib/Api/Api.h"
#include "lib/Api/ApiHttp.h"
#include "lib/Cipher.h"
#include "lib/Events.h"
#include "lib/Localized.h"
#include "lib/StringUtil.h"
#include "lib/UnixTime.h"
#include "lib/cc/Listen.h"
#include "lib/platform/Device.h"
#include "lib/platform/Platform.h"

namespace talvek::api {

Screens screens;

namespace {

constexpr int OS_ANDROID = 2;
constexpr int MAX_RETRY_COUNT = 5;
constexpr auto UNEXPLAINED_ERROR = "서버에 문제가 생겼습니다.\n잠시 후 다시 시도해 주세요.";
constexpr auto UNREADABLE_ANSWER = "서버의 응답을 읽을 수 없습니다.\n타이틀에서 다시 시작해 주세요.";
constexpr auto STORE_IMAGE_PATH = "2d/common/09_text/btn/resources-auto/common_text_btn_p_store.png";

enum Code {
    BROKEN_ANSWER = ApiHttp::CODE_BROKEN_ANSWER,
    NO_RESPONSE = ApiBase::CODE_NO_RESPONSE,
    NOT_FOUND = 404,
    MAINTENANCE = 1000,
    MESSAGE = 1001,
    UPDATE_REQUIRED = 1002,
    WARNING = 1003,
    SESSION_LOST = 1020,
    TOKEN_EXPIRED = 1023,
    BACK_TO_TITLE = 2004,
    CONTACT_SUPPORT = 2005,
};

enum PopupType { RETRY = 3, HOME = 4, TITLE = 5 };

// --- Requests and good answers.

VariantMap commonForm() {
    const Device& device = *Platform::getInstance()->device();
    const auto& auth = player().auth;
    const AppData::CommonApiResponse common = appData().getCommonApiResponse();
    return {
        {"av", device.getAppVersion()},
        {"l", "ja"},
        {"os", getOSValue()},
        {"ov", device.getOsVersion()},
        {"dn", device.getDeviceName()},
        {"rd", getCurrentDateTime()},
        {"sk", auth.sessionKey},
        {"ui", auth.userId},
        {"mdv", common.masterDataVersion},
        {"rv", common.resourceVersion},
        {"t", common.requestToken},
    };
}

void keepToken(const VariantMap& response) {
    if (response.has("t")) appData().setRequestToken(response.at("t").asString());
}

void forgetPopupListeners() { Engine::getInstance()->dispatcher()->removeAll(event::ERROR_CLOSED); }

// The chat's address names the player. That it is he shows what only his session's key can make of his number.
std::string proveSession() {
    const auto& auth = player().auth;
    const std::string id = std::to_string(auth.userId);
    return "X-Session-Proof:" + StringUtil::encodeHexString(Cipher::hmac(id.data(), id.size(), auth.sessionKey));
}

void clearMissions(const VariantVector& missions) {
    // Their list is being filled anew.
    if (DataDownload::isBuilding()) return listenOnce(event::DATA_BUILT, [missions](Event*) { clearMissions(missions); });
    for (const VariantValue& entry : missions) {
        const VariantMap& mission = entry.asMap();
        player().updateStoryMission(mission.at("smgi").asInt(), mission.at("smi").asInt());
    }
}

bool handleResponse(const std::string&, VariantValue& response, int) {
    forgetPopupListeners();
    ApiUtil::retryCount = 0;
    const VariantMap& map = response.asMap();
    keepToken(map);
    if (map.has("nowDate")) UnixTime::getInstance()->initWithUnixTime(map.at("nowDate").asLong());
    if (!DataDownload::isBuilding()) appData().checkLastHomeDate();
    clearMissions(map.at("asm").asVector());
    if (map.has("npgl")) appData().setAppealGoodsParams(map.at("npgl").asVector());
    return false;
}

// --- Failures.

void tellPopupClosed() {
    Engine::getInstance()->dispatcher()->dispatchAlways(event::ERROR_CLOSED);
    forgetPopupListeners();
}

Notice::Button closeAndTell() {
    Notice::Button button = Notice::closeButton();
    button.onPress = tellPopupClosed;
    return button;
}

Notice::Button retryButton(ApiBase* request) {
    return {localized(Localized::RETRY), "", true, [kept = RefPtr<ApiBase>(request)] { kept->retry(); }};
}

// A chat message can't be sent again.
bool canRetry(const ApiBase& request) { return request._httpRequest; }

// The home looks whether its data are due as it opens, so it has to know before of an answer that is lost.
Notice::Button homeButton(bool isPositive, bool isAnswerLost) {
    return {"홈으로", "", isPositive, [isAnswerLost] {
                if (isAnswerLost) DataDownload::s_isDue = true;
                call(screens.goHome);
            }};
}

Notice::Button titleButton() {
    return {"타이틀로", "", false, [] { call(screens.goToTitle); }};
}

bool isTitleRunning() {
    const Scene* const running = Engine::getInstance()->runningScene();
    return running && running->getName() == "Title";
}

// Before the title has brought the tables there is no home, and the tutorial has its own way there.
bool canGoHome() { return !isTitleRunning() && isTutorialFinished(); }

Notice noResponse(ApiBase* request) {
    Notice notice;
    notice.title = localized(Localized::CONNECTION_ERROR);
    notice.text = localized(Localized::ASK_CONNECT_AGAIN);
    if ((canGoHome() || request->_canBeMissed) && !request->_mustBeHeard) notice.buttons.push_back(closeAndTell());
    notice.buttons.push_back(retryButton(request));
    return notice;
}

Notice otherError(ApiBase* request, const VariantMap& response) {
    Notice notice;
    notice.title = response.at("errorTitle").asString();
    if (response.has("errorMessage")) notice.text = response.at("errorMessage").asString() + "\n";
    // A server that broke down sends no words.
    if (notice.title.empty() && notice.text.empty()) {
        notice.title = localized(Localized::CONNECTION_ERROR);
        notice.text = UNEXPLAINED_ERROR;
    }
    switch (response.at("errorPopupType").asInt()) {
        case RETRY:
            notice.buttons = {closeAndTell()};
            if (canRetry(*request)) notice.buttons.push_back(retryButton(request));
            break;
        case HOME: notice.buttons = {canGoHome() ? homeButton(false, false) : closeAndTell()}; break;
        case TITLE: notice.buttons = {titleButton()}; break;
        default: notice.buttons = {closeAndTell()};
    }
    return notice;
}

Notice noticeOf(ApiBase* request, const VariantMap& response, int code) {
    const std::string title = response.at("title").asString();
    const std::string message = response.at("message").asString();
    switch (code) {
        case NO_RESPONSE: return noResponse(request);
        // The server has acted, so sending again would act twice. The title brings what it did.
        case BROKEN_ANSWER: return {localized(Localized::CONNECTION_ERROR), UNREADABLE_ANSWER, {closeAndTell(), titleButton()}};
        case NOT_FOUND: {
            Notice notice{localized(Localized::CONNECTION_ERROR), "접속할 곳을 찾지 못했습니다.", {closeAndTell()}};
            if (canGoHome()) notice.buttons.push_back(homeButton(true, true));
            return notice;
        }
        case MAINTENANCE:
            return {title, message, {Notice::closeButton()}, [] {
                        appData().suspendAssetBundle();
                        call(screens.goToTitle);
                        forgetPopupListeners();
                    }};
        case MESSAGE: return {title, message, {Notice::closeButton()}, tellPopupClosed};
        case UPDATE_REQUIRED:
            return {"업데이트 확인",
                    message,
                    {{"", STORE_IMAGE_PATH, true, [] { call(screens.openStore); }, false}},
                    forgetPopupListeners};
        case WARNING: return {title, message, {closeAndTell()}};
        case SESSION_LOST:
        case BACK_TO_TITLE:
            return {"", response.at("errorMessage").asString(), {Notice::confirmButton()}, [] { call(screens.restart); }, true};
        case CONTACT_SUPPORT:
            // The page keeps the request, so that nobody leaves the screen below it.
            return {response.at("errorTitle").asString(),
                    response.at("errorMessage").asString(),
                    {Notice::confirmButton()},
                    [kept = RefPtr<ApiBase>(request)] {
                        tellPopupClosed();
                        call(screens.showContact, [kept] {});
                    }};
        default: return otherError(request, response);
    }
}

// An old token is no failure, unless it comes again and again.
bool renewToken(ApiBase* request, VariantValue& response, int code) {
    if (code != TOKEN_EXPIRED) return false;
    keepToken(response.asMap());
    if (ApiUtil::retryCount >= MAX_RETRY_COUNT) {
        ApiUtil::retryCount = 0;
        return false;
    }
    ++ApiUtil::retryCount;
    request->retry();
    return true;
}

void handleError(ApiBase* request, VariantValue& response, int code) {
    call(screens.enableBackKey);
    keepToken(response.asMap());
    Engine::getInstance()->dispatcher()->dispatchAlways(event::REQUEST_FAILED);

    Notice notice = noticeOf(request, response.asMap(), code);
    notice.request = request;
    if (notice.isFinal) call(screens.removeLoading);
    call(screens.show, notice);
}

}  // namespace

Notice::Button Notice::closeButton() { return {"", "2d/common/09_text/btn/common_text_btn_n_close.png", false, {}}; }

Notice::Button Notice::confirmButton() { return {"", "2d/common/09_text/btn/common_text_btn_p_confirm.png", true, {}}; }

int getOSValue() { return OS_ANDROID; }

VariantValue getCurrentDateTime() {
    timeval now;
    gettimeofday(&now, nullptr);
    tm fields;
    localtime_r(&now.tv_sec, &fields);
    return format("%04d-%02d-%02dT%02d:%02d:%02d.%03d", fields.tm_year + 1900, fields.tm_mon + 1, fields.tm_mday, fields.tm_hour,
                  fields.tm_min, fields.tm_sec, int(now.tv_usec / 1000));
}

void setup() {
    Api& api = *Api::getInstance();
    api._useMsgPackHttp = true;
    api._useMsgPackWs = false;
    api._wsMessageForm = [] { return VariantMap{{"json", VariantMap()}}; };
    api._wsProof = proveSession;
    api._commonRequestForm = commonForm;
    api._renewalHandler = renewToken;
    api._errorHandler = handleError;
    api._fallbackErrorHandler = [](ApiBase*, VariantValue& response, int) { keepToken(response.asMap()); };
    api._lossHandler = [] { DataDownload::s_isDue = true; };
    api._commonResponseHandler = handleResponse;
}

}  // namespace talvek::api
