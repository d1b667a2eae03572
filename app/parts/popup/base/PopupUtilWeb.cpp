// The ready-made popups that are web pages.

#include "app/AppData.h"
#include "app/api/ApiSnsInheritFlow.h"
#include "app/api/Screens.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/common/PlayerText.h"
#include "app/parts/popup/PopupWebview.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "app/scene/title/Title.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/action/Actions.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/StringUtil.h"
#include "lib/cc/WebView.h"

namespace talvek::parts {

namespace {

using Type = PopupFrame::PopupType;
using Num = PopupFrame::ButtonNum;

constexpr auto TEXT_BACKUP_TITLE = "데이터 연동 설정";
constexpr auto TEXT_ASK_ABOUT_PLAYER =
    "이 기기의 데이터: %s Lv.%d\n\n이 SNS 계정에 다른 데이터가 백업되어\n있으면 그 데이터로 바뀌고, 이 기기의\n"
    "데이터는 사라집니다. 계속하겠습니까?";

PopupWebview* openBackupPage(const char* path, std::function<void(PopupWebview*, const WebView::URL&)> onCommand) {
    auto* const popup = PopupWebview::createWithPath(path, TEXT_BACKUP_TITLE, Type::Wide, Num::Close);
    if (!popup) return nullptr;
    const auto obey =
        whileAlive(popup, [popup, onCommand = std::move(onCommand)](const WebView::URL& url) { onCommand(popup, url); });
    popup->getWebView()->onShouldStart = [obey](WebView* view, WebView::URL& url) {
        if (url.scheme == "app" && view->hasOnlyOwnPages()) obey(url);
        return true;
    };
    popup->open();
    return popup;
}

void showResult(const std::string& text) { PopupUtil::showTextPopup(localized(Localized::CONFIRM), text); }

// From now on this device plays another account. That may need other assets than the tutorial which was loading some.
void restartWithNewAccount() {
    auto* const argument = scene::createArgument<scene::Title::Argument>();
    argument->clearCachedData = true;
    scene::Manager::getInstance()->changeScene("Title", argument);
}

// Whoever has tied another account to the network would lose the one on this device. Without a name there is none to lose.
void confirmPlayer(const std::function<void()>& then) {
    if (player().name.empty()) return then();
    showPlainQuestion(sentence(TEXT_ASK_ABOUT_PLAYER, player().name.c_str(), player().state.level), PopupFrame::closing(then));
}

void tieOrTakeOver(SnsType network, std::vector<std::string> tokens, const std::function<void()>& closePage) {
    api::SnsInherits::create()->request(network, std::move(tokens), [closePage](api::SnsInherits::Type result) {
        if (result == api::SnsInherits::BACKED_UP) {
            appData().resetGiftDate();
            showResult("백업을 완료했습니다.");
        } else if (result == api::SnsInherits::TAKEN_OVER) {
            // Whatever was shown is the old account's, so nothing of it may be touched any more.
            call(api::screens.show, api::Notice{localized(Localized::CONFIRM),
                                                "연동을 완료했습니다.",
                                                {api::Notice::confirmButton()},
                                                restartWithNewAccount,
                                                true});
        } else {
            showResult("데이터 연동에 실패했습니다.");
        }
        closePage();
    });
}

// Something like "app.onChanged": what a page may have called in itself.
bool isFunctionName(const std::string& name) {
    const auto isPart = [](char c) { return std::isalnum(uint8_t(c)) || c == '_' || c == '$' || c == '.'; };
    return !name.empty() && !std::isdigit(uint8_t(name[0])) && std::all_of(name.begin(), name.end(), isPart);
}

// The page has the credentials of another account: from now on this device plays it.
void changeUser(PopupWebview* popup, const WebView::URL& url) {
    const std::string uuid = url.getParam("uuid"), signature = url.getParam("signature");
    const std::string deviceId = url.getParam("deviceId"), callback = url.getParam("callback");
    const int64_t userId = std::strtoll(url.getParam("userId").c_str(), nullptr, 10);
    // The old account is only forgotten for a whole new one.
    if (userId <= 0 || uuid.empty() || signature.empty() || deviceId.empty() || !isFunctionName(callback)) return;

    appData().clearUserData();
    player().setAuthId(userId, uuid, signature);
    appData().setDeviceID(deviceId);
    scene::TutorialManager::getInstance()->inherit();
    popup->setCloseCallback(restartWithNewAccount);
    popup->evaluateJS(callback + "();");
}

}  // namespace

PopupFrame* PopupUtil::showWebPage(const std::string& title, const std::string& path) {
    auto* const popup = PopupWebview::createWithPath(path, title, Type::Wide, Num::One);
    if (popup) popup->open();
    return popup;
}

void PopupUtil::showGachaInfo(const std::string& detailPath) { showWebPage("뽑기 상세설명", detailPath); }

void PopupUtil::showContact(Callback onClosed) {
    const std::string userId = std::to_string(player().auth.userId);
    auto* const popup = PopupWebview::createAbsolute(s_contactUrl + "usrID=" + userId, "문의하기", Type::Large, Num::Close);
    if (!popup) return call(onClosed);
    popup->setCloseCallback(std::move(onClosed));
    // An error may lead here while its screen still loads.
    popup->setLocalZOrder(layer::NOTICE);
    popup->open();
}

void PopupUtil::backupAccountSns() {
    openBackupPage("assets/html/device_migration_regist.html", [](PopupWebview* popup, const WebView::URL& url) {
        if (url.host != "migration") return;
        const SnsType sns = url.path == "google"     ? SnsType::Google
                            : url.path == "facebook" ? SnsType::Facebook
                                                     : SnsType::Twitter;
        // The player may have left the page, and play, long before the network answers.
        WebView* const page = popup->getWebView();
        externalApplyBridge::authorize(
            sns, whileAlive(page, [page, popup](SnsType network, std::vector<std::string> tokens) {
                confirmPlayer(whileAlive(page, [popup, network, tokens] { tieOrTakeOver(network, tokens, popup->closer()); }));
            }));
    });
}

void PopupUtil::backupAccountCode() {
    openBackupPage("assets/html/device_migration_code.html", [](PopupWebview* popup, const WebView::URL& url) {
        if (url.host == "restart") {
            popup->runAction(RemoveSelf::create());
            restartWithNewAccount();
        } else if (url.host == "system" && url.path == "changeUser") {
            changeUser(popup, url);
        }
    });
}

}  // namespace talvek::parts
