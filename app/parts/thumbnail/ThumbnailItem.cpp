/*
 * Shows an item with its count and answers taps on it. Both setThumbnailItem overloads go through
 * show, which keeps the item for later calls and picks picture and frame. A tap goes to the
 * owner's callback or else opens the item's info, while a long tap has only its callback.
 * setCharacterRarity works from the kept item, so it has to come after setThumbnailItem.
 */
#include "app/parts/thumbnail/ThumbnailItem.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "engine/draw/Sprite.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

ThumbnailItem* ThumbnailItem::createThumbnailItem() {
    return dynamic_cast<ThumbnailItem*>(createFromFile("ccbi/parts/thumbnail/ThumbnailItem.ccbi"));
}

void ThumbnailItem::onNodeLoaded(SceneNode*, NodeLoader*) {
    showMembers(this, false, {"_icon"});
    // The RefPtr holds the star even when the layout has no place for it, so later calls can use
    // it without a check.
    _rareStar = RareStar::create(RareStar::Type::Small);
    _rareStar->setVisible(false);
    if (SceneNode* const place = getVariable("_rareStar")) place->addChild(_rareStar);
}

void ThumbnailItem::setThumbnailItem(const Item* item, int count) {
    show(item, count);
    if (count) setLabelText("_num", "x%d", count);
    showMembers(this, false, {"_mask"});
}

void ThumbnailItem::setThumbnailItem(const parameter::user::Item* record) {
    if (!ASSERTED(record)) return;
    _userItem = record;
    show(record->master, record->count);
    setLabelText("_num", "x%d", record->count);
    showMembers(this, record->count < 1, {"_mask"});
}

void ThumbnailItem::show(const Item* item, int count) {
    _item = item;
    _count = count;
    if (!ASSERTED(item)) return;
    if (auto* const image = getVariableAs<Sprite*>("_thumbnailImage")) gui::util::setupItemSprite(image, item);
    const std::string frame = getAwakeningFrame(item);
    // Other items keep the frame that is there. setItemRarity writes to the same sprite, so
    // whichever runs last decides.
    if (!frame.empty()) setSpriteTexture("_thumbnailFrame", frame);
}

const char* ThumbnailItem::getAwakeningFrame(const Item* item) {
    // The purpose alone isn't enough: the awakening rule must exist and name a character, or the
    // answer is "" as well.
    if (item->purposeType != Item::PurposeType::AWAKENING) return "";
    const auto* const awaken = rules().findCharacterAwaken(item->itemId);
    return awaken && awaken->awakenLimitCharacterId ? "2d/common/06_thumbnail/common_thumb_character_evolutionItem.png" : "";
}

void ThumbnailItem::removeItem() {
    _userItem = nullptr;
    _item = nullptr;
    showMembers(this, false, {"_thumbnailNode"});
}

void ThumbnailItem::setTapCallback(Callback callback) {
    _tapCallback = std::move(callback);
    // Clearing one callback leaves touches on while the other is set. A value the owner gave
    // `_isTouchEnabled` is overwritten here, so it has to be set afterwards.
    _isTouchEnabled = _tapCallback || _longTapCallback;
}

void ThumbnailItem::setLongTapCallback(Callback callback) {
    _longTapCallback = std::move(callback);
    _isTouchEnabled = _tapCallback || _longTapCallback;
}

void ThumbnailItem::thumbnailTapEvent(RefCounted*, const Vec2&, TapCase tapCase) {
    if (tapCase == LONG_TAP) return call(_longTapCallback, this);
    if (tapCase != TAP) return;
    if (_tapCallback) return _tapCallback(this);
    if (_item) PopupUtil::showItemInfo(*_item);
}

void ThumbnailItem::setItemRarity(int rarity) {
    setSpriteTexture("_thumbnailFrame", gui::util::getThumbnailFramePath(rarity));
    setSpriteTexture("_spriteBackground", gui::util::getThumbnailBackgoundPath(rarity));
}

void ThumbnailItem::select(bool selected) {
    _isSelected = selected;
    // The frame doubles as the mark of selection.
    showMembers(this, selected, {"_thumbnailFrame"});
}

void ThumbnailItem::subBattleCharacter() {
    select(false);
    showMembers(this, true, {"_mask"});
}

void ThumbnailItem::setCharacterRarity() {
    // An item that belongs to no character leaves the star unchanged.
    const auto* const character = _item ? rules().findCharacterByItemId(_item->itemId) : nullptr;
    if (character) _rareStar->setup(character->rarityType, character->rarityType);
}

}  // namespace talvek::parts
