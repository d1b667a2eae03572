/*
 * Shows one item with its name, its description and one of two pictures: the item's own icon or,
 * if the tables have an awakening for its id, a thumbnail of that awakening. init() loads the
 * layout and sets the close button, and setParameter() then fills the layout in, so it must not
 * run before init().
 */
#include "app/parts/quest/drop/PopupItemInfo.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/popup/base/OnTop.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/thumbnail/ThumbnailCharacterAwakening.h"
#include "lib/Localized.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

void PopupUtil::showItemInfo(const parameter::master::Item& item) {
    auto* const popup = PopupItemInfo::createWithParam(&item);
    if (!popup) return;
    // Items are shown on popups of every layer.
    openOnTop(popup);
}

PopupItemInfo* PopupItemInfo::createWithParam(const Item* item) {
    auto* const popup = make<PopupItemInfo>();
    if (popup) popup->setParameter(item);
    return popup;
}

bool PopupItemInfo::init() {
    if (!PopupFrame::init(PopupType::Medium, ButtonNum::One, "ccbi/parts/popup/PopupItemInfo.ccbi")) return false;
    setButton(ButtonType::Center, ButtonSprite::Close);
    setButtonColor(ButtonType::Center, ButtonColor::Negative);
    setTitle(localized(Localized::CONFIRM));
    return true;
}

void PopupItemInfo::setParameter(const Item* item) {
    // Both checks come before the first change, so a failed one leaves _item, the labels and the
    // picture as they were.
    SceneNode* const holder = content()->getVariable("_itemNode");
    if (!ASSERTED(item) || !ASSERTED(holder)) return;
    _item = item;
    content()->setLabelText("_nameLabel", item->name);
    content()->setLabelText("_detailLabel", item->comment);

    const auto* const awaken = rules().findCharacterAwaken(item->itemId);
    // Clears the thumbnail of an earlier call, which would otherwise stay under the new one, or
    // beside the icon if the new item has no awakening.
    holder->removeAllChildren();
    showMembers(content(), !awaken, {"_iconSprite"});
    if (!awaken) return content()->setSpriteTexture("_iconSprite", item->getImagePath());
    auto* const thumbnail = ThumbnailCharacterAwakening::create();
    thumbnail->setParameter(awaken);
    holder->addChild(thumbnail);
}

}  // namespace talvek::parts
