// The ready-made popups that are web pages.

#include "app/AppData.h"
#include "app/api/ApiSnsInheritFlow.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/popup/PopupWebview.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/action/Actions.h"
#include "lib/Localized.h"
#include "lib/StringUtil.h"
#include "lib/cc/WebView.h"

namespace talvek::parts {

namespace {

using Type = PopupFrame::PopupType;
using Num = PopupFrame::ButtonNum;

constexpr auto TEXT_BACKUP_TITLE = "데이터 연동 설정";

PopupWebview* openBackupPage(const char* path, std::function<void(PopupWebview*, const WebView::URL&)> onCommand) {
    auto* const popup = PopupWebview::createWithPath(path, TEXT_BACKUP_TITLE, Type::Wide, Num::Close);
    if (!popup) return nullptr;
    const auto obey =
        whileAlive(popup, [popup, onCommand = std::move(onCommand)](const WebView::URL& url) { onCommand(popup, url); });
    popup->getWebView()->onShouldStart = [obey](WebView*, WebView::URL& url) {
        if (url.scheme == "app") obey(url);
        return true;
    };
    popup->open();
    return popup;
}

void showResult(const std::string& text, std::function<void()> onClose = nullptr) {
    PopupUtil::showTextPopup(localized(Localized::CONFIRM), text, std::move(onClose));
}

// Something like "app.onChanged": what a page may have called in itself.
bool isFunctionName(const std::string& name) {
    const auto isPart = [](char c) { return std::isalnum(uint8_t(c)) || c == '_' || c == '$' || c == '.'; };
    return !name.empty() && !std::isdigit(uint8_t(name[0])) && std::all_of(name.begin(), name.end(), isPart);
}

// The page has the credentials of another account: from now on this device plays it.
void changeUser(PopupWebview* popup, const WebView::URL& url, const std::function<void()>& onFinished) {
    const std::string uuid = url.getParam("uuid"), signature = url.getParam("signature");
    const std::string deviceId = url.getParam("deviceId"), callback = url.getParam("callback");
    const int64_t userId = std::strtoll(url.getParam("userId").c_str(), nullptr, 10);
    // The old account is only forgotten for a whole new one.
    if (userId <= 0 || uuid.empty() || signature.empty() || deviceId.empty() || !isFunctionName(callback)) return;

    appData().clearUserData();
    player().setAuthId(userId, uuid, signature);
    appData().setDeviceID(deviceId);
    scene::TutorialManager::getInstance()->inherit();
    popup->setCloseCallback(onFinished);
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

void PopupUtil::backupAccountSns(Callback onFinished) {
    openBackupPage("assets/html/device_migration_regist.html", [onFinished](PopupWebview* popup, const WebView::URL& url) {
        if (url.host != "migration") return;
        const SnsType sns = url.path == "google"     ? SnsType::Google
                            : url.path == "facebook" ? SnsType::Facebook
                                                     : SnsType::Twitter;
        const auto closePage = whileAlive(popup, [popup] { popup->close(); });
        externalApplyBridge::authorize(sns, [closePage, onFinished](SnsType kind, std::vector<std::string> tokens) {
            api::SnsInherits::create()->request(kind, std::move(tokens), [closePage, onFinished](api::SnsInherits::Type result) {
                if (result == api::SnsInherits::BACKED_UP) {
                    appData().resetGiftDate();
                    showResult("백업을 완료했습니다.");
                } else if (result == api::SnsInherits::TAKEN_OVER) {
                    showResult("연동을 완료했습니다.", onFinished);
                } else {
                    showResult("데이터 연동에 실패했습니다.");
                }
                closePage();
            });
        });
    });
}

void PopupUtil::backupAccountCode(Callback onFinished) {
    openBackupPage("assets/html/device_migration_code.html", [onFinished](PopupWebview* popup, const WebView::URL& url) {
        if (url.host == "restart") {
            popup->runAction(RemoveSelf::create());
            call(onFinished);
        } else if (url.host == "system" && url.path == "changeUser") {
            changeUser(popup, url, onFinished);
        }
    });
}

}  // namespace talvek::parts
