/*
 * Builds one popup frame for two uses. The create() with arguments sets up a gacha confirmation at
 * once, while the plain one leaves the text to setStoryRelaseState(). Both ways pass through the
 * plain init(), which ties the right button to _decideCallback, and both end in showAmounts() for
 * the numbers before and after.
 */
#include "app/parts/gacha/PopupGachaConfirm.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Possessions.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "lib/Korean.h"

namespace talvek::parts {

using parameter::master::Item;

PopupGachaConfirm* PopupGachaConfirm::create(PriceType priceType, int useCount, int paidGems, int freeGems, int captionIndex,
                                             bool free) {
    return make<PopupGachaConfirm>(priceType, useCount, paidGems, freeGems, captionIndex, free);
}

bool PopupGachaConfirm::init() {
    if (!PopupFrame::init(PopupType::Small, ButtonNum::Two, "ccbi/parts/popup/PopupGachaConfirm.ccbi")) return false;
    setTitle("확인");
    setupHandler();
    return true;
}

void PopupGachaConfirm::setupHandler() {
    setButtonCallback(ButtonType::Right, [this](PopupFrame*) { call(_decideCallback, this); });
}

bool PopupGachaConfirm::init(PriceType priceType, int useCount, int paidGems, int freeGems, int captionIndex, bool free) {
    // Loads the layout and sets the button's handler first, since the lines below change what it
    // made.
    if (!init()) return false;
    setTitle("뽑기");
    setButton(ButtonType::Left, ButtonSprite::Close);
    // A free draw uses picture 0, whatever captionIndex says.
    setButton(ButtonType::Right, Sprite::create(format("2d/home/gacha/gacha_home_text_gacha_%d.png", free ? 0 : captionIndex)));

    // Other prices have no numbers here.
    if (!free && priceType != PriceType::PAID_GEM && priceType != PriceType::GEM) return true;

    const Item* const gem = rules().findItemById(Item::GEM_ID);
    const bool isPaidOnly = !free && priceType == PriceType::PAID_GEM;
    const char* const pattern = isPaidOnly ? "유료 %s을 %d개 사용합니다." : "%s을 %d개 사용합니다.";
    content()->setLabelText("_confirmText", sentence(pattern, gem ? gem->name.c_str() : "", useCount));
    content()->getVariable("_useFreeText")->setVisible(!isPaidOnly);
    // With 100 paid and 50 free gems and a price of 120, PAID_GEM shows 100 and then -20, while
    // GEM shows 150 and then 30. A free draw shows 150 twice, even if its price type is PAID_GEM.
    const int owned = isPaidOnly ? paidGems : paidGems + freeGems;
    showAmounts(owned, free ? owned : owned - useCount);
    return true;
}

void PopupGachaConfirm::setStoryRelaseState(const parameter::user::Item* ticket, int count) {
    // Without a ticket or its master record the popup keeps its plain title and buttons.
    if (!ASSERTED(ticket) || !ASSERTED(ticket->master)) return;
    setTitle("확인");
    setButton(ButtonType::Left, ButtonSprite::No);
    setButton(ButtonType::Right, "해방한다", TEXT_SIZE);
    content()->setLabelText("_confirmText",
                            sentence("%s을\n%d장 사용하여 스토리를 해방한다.", ticket->master->name.c_str(), count));
    content()->setSpriteTexture("_iconSprite", ticket->master->getImagePath());
    content()->getVariable("_useFreeText")->setVisible(false);
    showAmounts(ticket->count, ticket->count - count);
}

void PopupGachaConfirm::showAmounts(int before, int after) {
    content()->setLabelText("_beforeGemNum", "%d", before);
    content()->setLabelText("_afterGemNum", "%d", after);
    auto* const label = content()->getVariableAs<Label*>("_afterGemNum");
    // A negative remainder is still shown, in red, to tell the player how much is missing.
    if (label && after < 0) label->setTextColor(Color4B::RED);
}

}  // namespace talvek::parts
