#include "app/parts/popup/base/PopupUtil.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/popup/base/OnTop.h"
#include "app/parts/shop/OpenShop.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widget/ScrollView.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/cc/ScrollBar.h"

namespace talvek::parts {

using namespace parameter::master;

namespace {

using Type = PopupFrame::PopupType;
using Num = PopupFrame::ButtonNum;
using Button = PopupFrame::ButtonType;
using Caption = PopupFrame::ButtonSprite;
using Color = PopupFrame::ButtonColor;

constexpr auto SHOP_IMAGE = "2d/common/09_text/btn/common_text_btn_p_shop.png";
constexpr auto WARNING_LAYOUT = "ccbi/parts/popup/PopupEventItemWarning.ccbi";
constexpr auto TEXT_NOT_ENOUGH = "%s이 부족합니다.\n상점에서 구입하겠습니까?";

PopupFrame* createQuestion(const std::string& title, const std::string& text, Caption no) {
    auto* const popup = PopupFrame::create(Type::Small, Num::Two);
    popup->setTitle(title);
    popup->setDetailText(text);
    popup->setButton(Button::Left, no);
    return popup;
}

}  // namespace

std::string PopupUtil::s_contactUrl, PopupUtil::s_communityUrl;

PopupFrame* PopupUtil::showTextPopup(const std::string& title, const std::string& text, Callback closeCallback,
                                     SceneNode* parent) {
    auto* const popup = PopupFrame::create(Type::Small, Num::One);
    popup->setTitle(title);
    popup->setDetailText(text);
    popup->setButton(Button::Center, Caption::Confirm);
    popup->setCloseCallback(std::move(closeCallback));
    openOnTop(popup, parent);
    return popup;
}

PopupFrame* PopupUtil::showYesNoPopup(const std::string& title, const std::string& text, ButtonCallback yesCallback,
                                      ButtonCallback noCallback, Callback closeCallback, SceneNode* parent) {
    auto* const popup = createQuestion(title, text, Caption::No);
    popup->setButton(Button::Right, Caption::Yes);
    popup->setButtonCallback(Button::Right, std::move(yesCallback));
    popup->setButtonCallback(Button::Left, std::move(noCallback));
    popup->setCloseCallback(std::move(closeCallback));
    openOnTop(popup, parent);
    return popup;
}

PopupFrame* PopupUtil::showImportantYesNoPopup(const std::string& text, ButtonCallback yesCallback, ButtonCallback noCallback,
                                               Callback closeCallback) {
    auto* const popup = showYesNoPopup(localized(Localized::CONFIRM), "", std::move(yesCallback), std::move(noCallback),
                                       std::move(closeCallback));
    auto* const warning = BuilderNode::createFromFile(WARNING_LAYOUT);
    if (!ASSERTED(warning)) return popup;
    if (auto* const label = warning->getVariableAs<Label*>("_detailLabel")) label->setLineHeight(48);
    warning->setLabelText("_detailLabel", text);
    popup->setContent(warning);
    return popup;
}

PopupFrame* PopupUtil::showRetryPopup(ButtonCallback retryCallback, ButtonCallback cancelCallback) {
    const Button retry = cancelCallback ? Button::Right : Button::Center;
    auto* const popup = PopupFrame::create(Type::Small, cancelCallback ? Num::Two : Num::One);
    popup->setTitle(localized(Localized::CONNECTION_ERROR));
    popup->setColoringEnabled(false);
    popup->setDetailText(localized(Localized::ASK_CONNECT_AGAIN));
    popup->setButton(retry, localized(Localized::RETRY));
    popup->setButtonColor(retry, Color::Positive);
    popup->setButtonCallback(retry, std::move(retryCallback));
    if (cancelCallback) {
        popup->setButton(Button::Left, Caption::Close);
        popup->setButtonColor(Button::Left, Color::Negative);
        popup->setButtonCallback(Button::Left, std::move(cancelCallback));
    }
    popup->open();
    return popup;
}

// --- To the shop.

PopupFrame* PopupUtil::showNotEnoughPopup(ShopType shopType) {
    const char* const missing = shopType == ShopType::COIN ? "제니" : shopType == ShopType::ENERGY ? "에너지" : nullptr;
    const std::string body = missing ? sentence(TEXT_NOT_ENOUGH, missing) : "";
    auto* const popup = createQuestion(localized(Localized::CONFIRM), body, Caption::No);
    popup->setButton(Button::Right, Sprite::create(SHOP_IMAGE));
    popup->setButtonCallback(Button::Right, [shopType](PopupFrame* self) {
        openShop(shopType);
        self->close();
    });
    popup->open();
    return popup;
}

PopupFrame* PopupUtil::showGoToShopPopup(const std::vector<const Item*>& items, ShopType shopType, Callback onShopClosed) {
    std::string names;
    for (const Item* item : items) names += (names.empty() ? "" : "\n") + item->name;
    auto* const popup = createQuestion("아이템 부족", sentence(TEXT_NOT_ENOUGH, names.c_str()), Caption::Close);
    popup->setButton(Button::Right, Sprite::create(SHOP_IMAGE));
    popup->setButtonCallback(Button::Right, [shopType, onShopClosed = std::move(onShopClosed)](PopupFrame* self) {
        self->close();
        openShop(shopType, onShopClosed);
    });
    openOnTop(popup);
    return popup;
}

// --- Guild.

PopupFrame* PopupUtil::showGuildLocked(SceneNode* parent, Callback closeCallback) {
    auto* const popup =
        showTextPopup(localized(Localized::CONFIRM), "길드가 해방되지 않았습니다.", std::move(closeCallback), parent);
    const QuestArea* const area = rules().findQuestArea(rules().getGuildConfigValue(GuildConfig::ConfigType::GUILD_AREA).asInt());
    if (area) popup->setSubText(sentence("※%s을(를) 클리어하면 해방됩니다.", area->areaName.c_str()), Color4B::WHITE, 12, 0);
    return popup;
}

PopupFrame* PopupUtil::showGuildRequired(SceneNode* parent, Callback closeCallback) {
    return showTextPopup(localized(Localized::CONFIRM), "길드에 가입되어 있지 않습니다.", std::move(closeCallback), parent);
}

// --- Any content.

PopupFrame* PopupUtil::showPlain_(const std::string& title, Type type, SceneNode* parent) {
    return showContentPopup_(title, type, nullptr, parent);
}

PopupFrame* PopupUtil::showContentPopup_(const std::string& title, Type type, SceneNode* content, SceneNode* parent,
                                         bool isScrollable) {
    auto* const popup = PopupFrame::create(type, Num::One);
    popup->setTitle(title);
    popup->setButton(Button::Center, Caption::Close);
    popup->setButtonColor(Button::Center, Color::Negative);
    SceneNode* const clip = popup->layout()->getVariable("_clip");
    if (isScrollable && ASSERTED(clip)) {
        ScrollView* const view = ScrollView::create(clip->getContentSize(), content);
        clip->addChild(view);
        ScrollBar::create(view);
    } else {
        popup->setContent(content);
    }
    popup->open(parent);
    return popup;
}

}  // namespace talvek::parts
