#include "app/Hooks.h"

#include "app/AppData.h"
#include "app/GameApplication.h"
#include "app/Settings.h"
#include "app/api/ApiSession.h"
#include "app/api/DataDownload.h"
#include "app/api/Screens.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/AlertMessage.h"
#include "app/parts/Loading.h"
#include "app/parts/guild/PopupJoinedGuild.h"
#include "app/parts/popup/MaintenanceContainer.h"
#include "app/parts/popup/base/OnTop.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/scene/SceneManager.h"
#include "app/scene/home/ChangeToHome.h"
#include "app/scene/produce/HeaderManager.h"
#include "engine/action/Actions.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"
#include "lib/Cipher.h"
#include "lib/Events.h"
#include "lib/LocalSave.h"
#include "lib/cc/Listen.h"
#include "lib/platform/StoreManager.h"

namespace talvek {

namespace {

using parts::PopupFrame;
using parts::PopupUtil;

constexpr int FINAL_NOTICE_TAG = 10123;
constexpr float SUB_TEXT_SIZE = 12;
constexpr auto NEWS_PICTURE = "2d/menu/menu_text_btn_tw.png";
constexpr auto TICKER_FILE_PATH = "ccbi/parts/WorldAnnounce.ccbi";
constexpr float TICKER_SPEED = 120;

// --- What requests tell the player.

void addButton(PopupFrame& popup, PopupFrame::ButtonType place, const api::Notice::Button& button) {
    if (button.imagePath.empty())
        popup.setButton(place, button.text);
    else
        popup.setButton(place, Sprite::create(button.imagePath));
    popup.setButtonColor(place, button.isPositive ? PopupFrame::ButtonColor::Positive : PopupFrame::ButtonColor::Negative);
    popup.setButtonCallback(place, [onPress = button.onPress, closes = button.closes](PopupFrame* pressed) {
        call(onPress);
        if (closes) pressed->close();
    });
}

void show(const api::Notice& notice) {
    const bool hasTwo = notice.buttons.size() > 1;
    PopupFrame* const popup =
        PopupFrame::create(PopupFrame::PopupType::Small, hasTwo ? PopupFrame::ButtonNum::Two : PopupFrame::ButtonNum::One);
    if (!popup) return;
    popup->setTitle(notice.title);
    popup->setColoringEnabled(false);
    popup->setDetailText(notice.text);
    if (!notice.subText.empty()) popup->setSubText(notice.subText, Color4B(Color3B::RED), SUB_TEXT_SIZE, 0);
    popup->setCloseCallback(notice.onClose);
    popup->setUserObject(notice.request);
    popup->setLocalZOrder(layer::NOTICE);
    if (hasTwo) {
        addButton(*popup, PopupFrame::ButtonType::Left, notice.buttons[0]);
        addButton(*popup, PopupFrame::ButtonType::Right, notice.buttons[1]);
    } else if (!notice.buttons.empty()) {
        addButton(*popup, PopupFrame::ButtonType::Center, notice.buttons[0]);
    }
    if (!notice.isFinal) return popup->open();

    SceneNode* const top = Engine::getInstance()->notificationNode();
    top->removeChildByTag(FINAL_NOTICE_TAG);
    popup->setTag(FINAL_NOTICE_TAG);
    popup->open(top);
    if (Scene* const running = Engine::getInstance()->runningScene()) running->pause(true);
}

void showText(const std::string& title, const std::string& text) { PopupUtil::showTextPopup(title, text); }

void showMessage(const std::string& title, const std::string& text, const std::function<void()>& onClose) {
    PopupFrame* const popup = PopupFrame::create(PopupFrame::PopupType::Large, PopupFrame::ButtonNum::One);
    popup->setTitle(title);
    popup->setDetailText(text);
    popup->getDetailLabel()->setAlignment(HorizontalAlign::Left, VerticalAlign::Center);
    popup->setButton(PopupFrame::ButtonType::Center, PopupFrame::ButtonSprite::Confirm);
    popup->setCloseCallback(onClose);
    popup->open();
}

// The community's page tells how long it takes.
void showMaintenance(const std::string& title, const std::string& text) {
    auto* const notice = parts::MaintenanceContainer::create();
    if (!notice) return showText(title, text);
    PopupFrame* const popup = PopupFrame::create(PopupFrame::PopupType::Large, PopupFrame::ButtonNum::Two, notice);
    popup->setTitle(title);
    popup->setButton(PopupFrame::ButtonType::Left, PopupFrame::ButtonSprite::Close);
    popup->setButton(PopupFrame::ButtonType::Right, Sprite::create(NEWS_PICTURE));
    popup->setButtonCallback(PopupFrame::ButtonType::Right,
                             [](PopupFrame*) { Application::getInstance()->openUrl(PopupUtil::s_communityUrl); });
    popup->setLocalZOrder(layer::NOTICE);
    notice->setText(text.c_str());
    popup->open();
}

void showTicker(const std::string& text, std::function<void()> onFinish) {
    BuilderNode* const ticker = BuilderNode::createFromFile(TICKER_FILE_PATH);
    if (!ticker) return;
    ticker->setLabelText("text", text);
    const auto leave = [ticker, onFinish] {
        ticker->autoReleaseWithAnimation();
        ticker->_animationCompletedCallback = [onFinish](const std::string&) { call(onFinish); };
        ticker->runAnimation("out");
    };
    // At one speed, however long it is.
    SceneNode* const label = ticker->getVariable("text");
    const float way = ticker->getContentSize().width + label->getContentSize().width;
    label->runAction(Sequence::create({MoveBy::create(way / TICKER_SPEED, Vec2(-way, 0)), Call::create(leave)}));
    Engine::getInstance()->notificationNode()->addChild(ticker);
}

void connectRequests() {
    const auto toTitle = [] { GameApplication::startFirstScene(false); };
    api::Screens& screens = api::screens;
    screens.show = show;
    screens.showMaintenance = showMaintenance;
    screens.showMessage = showMessage;
    screens.showContact = PopupUtil::showContact;
    screens.showTicker = showTicker;
    screens.openStore = [] { Application::getInstance()->openUrl(Settings::current().storePageUrl); };
    screens.goHome = [] {
        scene::HeaderManager::release();
        scene::changeToHome();
    };
    screens.goToTitle = toTitle;
    screens.restart = toTitle;
    screens.showLoading = [] { parts::Loading::show(); };
    screens.removeLoading = [] { parts::Loading::remove(); };
    screens.showJoinedGuild = [](const std::function<void()>& onClose) {
        auto* const popup = make<parts::PopupJoinedGuild>();
        if (!popup) return call(onClose);
        popup->setCloseCallback(onClose);
        parts::openOnTop(popup);
    };
    screens.goToGuild = [] { scene::changeToHome(scene::HomeArgument::GUILD); };
    screens.enableBackKey = [] { scene::Manager::getInstance()->setBackKeyEnabled(true); };
}

// --- The store.

void verifyReceipt(const StoreManager::LocalData::ReceiptData& data, std::function<bool()> onSuccess,
                   std::function<void(int code)> onFailure) {
    api::Purchase* const request = api::Purchase::create();
    request->_onSuccess = [onSuccess](const std::string&, VariantValue& answer) {
        const auto book = [onSuccess, balances = answer.asMap().at("um"), paid = answer.asMap().at("mtpa")] {
            // What it brought beside the gems the home then fetches.
            if (!onSuccess()) api::DataDownload::s_isDue = true;
            // Last, since the shop counts both itself: they also hold for an answer that it no longer waits for.
            player().setUserMoney(balances.asMap());
            if (!paid.isNull()) player().monthlyTotalPurchaseAmount = paid.asInt();
            Engine::getInstance()->dispatcher()->dispatchAlways(event::POSSESSIONS_CHANGED);
        };
        // The store may report a purchase at any time, also while the player's data is being filled.
        if (!api::DataDownload::isBuilding()) return book();
        listenOnce(event::DATA_BUILT, [book](Event*) { book(); });
    };
    // Not before the player has given up: a second try may succeed.
    request->_onFailure = [request, onFailure](const std::string&, VariantValue&, int code) {
        request->_onGivenUp = [onFailure, code] { onFailure(code); };
    };
    // The next start sends it again.
    request->_canBeMissed = true;
    request->verifyAndroidReceipt(data.transactionId, data.receipt, data.signature);
}

void connectStore() {
    StoreManager::verifyReceipt = verifyReceipt;
    StoreManager::showError = [](const std::string& title, const std::string& text) {
        parts::Loading::remove();
        showText(title, text);
    };
}

// `call` skips an empty slot without a word, so a forgotten one would look like a finished feature.
void reportEmptySlots() {
    const auto& requests = api::screens;
    const std::pair<const char*, bool> slots[] = {
        {"show", bool(requests.show)},
        {"showMaintenance", bool(requests.showMaintenance)},
        {"showMessage", bool(requests.showMessage)},
        {"showTicker", bool(requests.showTicker)},
        {"showContact", bool(requests.showContact)},
        {"openStore", bool(requests.openStore)},
        {"goHome", bool(requests.goHome)},
        {"goToTitle", bool(requests.goToTitle)},
        {"restart", bool(requests.restart)},
        {"showLoading", bool(requests.showLoading)},
        {"removeLoading", bool(requests.removeLoading)},
        {"showJoinedGuild", bool(requests.showJoinedGuild)},
        {"goToGuild", bool(requests.goToGuild)},
        {"enableBackKey", bool(requests.enableBackKey)},
    };
    for (const auto& [name, isSet] : slots)
        if (!ASSERTED(isSet)) logLine("Nothing is connected to the slot %s", name);
}

}  // namespace

void applySettings(const Settings& settings) {
    parameter::user::Account::s_credentialKey = settings.credentialKey;
    api::DataDownload::s_passPhrase = settings.tablePassPhrase;
    parameter::localsave::setPassword(settings.savePassword);
    Cipher::setCipheredAssetSecret(settings.assetPassword.c_str(), settings.assetHmacKey.c_str());
    StoreManager::publicKey = settings.storePublicKey;
    AppData::s_dauUrl = settings.dauUrl;
    PopupUtil::s_communityUrl = settings.communityUrl;
    PopupUtil::s_contactUrl = settings.contactUrl;
}

void connectRooms() {
    connectRequests();
    connectStore();
    reportEmptySlots();
}

}  // namespace talvek
