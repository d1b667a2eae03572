/*
 * A popup with two sections, one for an item and one for a character, of which one shows at a
 * time. init hides both, and setParameter picks one by the type of the reward and looks up what it
 * stands for. Callers that already hold the item or character can go straight to setItem or
 * setThumbnail. init has to come first, because the setters write into the content it loads.
 */
#include "app/parts/reward/PopupItemDetail.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "app/parts/thumbnail/ThumbnailItem.h"
#include "engine/text/Label.h"
#include "lib/Korean.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using parameter::master::GiftType;

bool PopupItemDetail::isShowable(const Reward* reward) {
    return reward && (reward->giftType == GiftType::ITEM || reward->giftType == GiftType::CHARACTER);
}

bool PopupItemDetail::init() {
    if (!PopupFrame::init(PopupType::Large, ButtonNum::One, "ccbi/parts/popup/PopupItemDetail.ccbi")) return false;
    setButton(ButtonType::Center, ButtonSprite::Close);
    setButtonColor(ButtonType::Center, ButtonColor::Negative);
    for (const char* member : {"_itemNameLabel", "_itemDetailLabel"})
        if (auto* const label = content()->getVariableAs<Label*>(member)) setBlackOutLine(label, 2);
    showMembers(content(), false, {"_itemNode", "_characterNode"});
    return true;
}

void PopupItemDetail::setParameter(const Reward* reward) {
    // Leaves the popup as it was, which after init means that neither section shows.
    if (!isShowable(reward)) return;
    if (reward->giftType == GiftType::ITEM)
        setItem(rules().findItemById(reward->giftId), reward->count);
    else
        setThumbnail(rules().findCharacterById(reward->giftId));
}

void PopupItemDetail::setItem(const parameter::master::Item* item, int count) {
    if (!ASSERTED(item)) return;
    // Hides the other section as well, so the same popup can be set again with the other kind.
    showMembers(content(), false, {"_characterNode"});
    showMembers(content(), true, {"_itemNode"});
    if (auto* const thumbnail = content()->getVariableAs<ThumbnailItem*>("_itemThumbnail"))
        thumbnail->setThumbnailItem(item, count);
    // A count of 0 stands for no amount and shows the name alone; a count of 3 adds x3 to it.
    content()->setLabelText("_itemNameLabel", count == 0 ? item->name : sentence("%sx%d", item->name.c_str(), count));
    content()->setLabelText("_itemDetailLabel", item->comment);
}

void PopupItemDetail::setThumbnail(const parameter::master::Character* character) {
    if (!ASSERTED(character)) return;
    showMembers(content(), false, {"_itemNode"});
    showMembers(content(), true, {"_characterNode"});
    if (auto* const thumbnail = content()->getVariableAs<ThumbnailEventCharacter*>("_characterThumbnail"))
        thumbnail->setCharacter(character);
    content()->setSpriteTexture("_characterElementIcon", gui::util::getElementIconPath(character));
    content()->setLabelText("_characterNameLabel", character->name);
    // The style is the one part of a character that may be null here.
    if (character->style) content()->setLabelText("_characterStyleLabel", character->style->name);
}

}  // namespace talvek::parts
