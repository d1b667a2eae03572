/*
 * Fills a character's card and, in the decorated variant, the values around it. The decoration
 * passes character, rarity and callbacks on to the card inside its layout and sets its own labels
 * and icons itself. The card remembers the id of the character shown and hands it to the callback
 * for a tap or a long tap. In the decoration, setCharacter fills in the values and
 * setVisibilityBySortOrder or setElementVisible then decides which of them are seen.
 */
#include "app/parts/thumbnail/ThumbnailProduceCharacter.h"

#include "app/gui/GuiUtil.h"
#include "app/parts/common/RareStarSix.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using parameter::user::EventCharacterSortOrder;

// --- The card.

ThumbnailProduceCharacter* ThumbnailProduceCharacter::createFromCCB() {
    return dynamic_cast<ThumbnailProduceCharacter*>(createFromFile("ccbi/parts/thumbnail/ThumbnailProduceCharacter.ccbi"));
}

void ThumbnailProduceCharacter::setCharacter(const Character* character, int rarity) {
    if (!ASSERTED(character)) return;
    // Taps report this id, so a card that gets another character needs no new callbacks.
    _characterId = character->characterId;
    setSpriteTexture("_spriteBg", gui::util::getProduceThumbnailBgPath(character));
    setSpriteTexture("_spriteFrame", gui::util::getThumbnailFramePath(rarity));
    setSpriteTexture("_spriteThumbnail", character->btnImagePath);
    if (auto* const stars = getVariableAs<RareStarSix*>("_partsRareStarSix")) stars->setRarity(rarity, false);
    setHighRarityEffect(rarity);
}

void ThumbnailProduceCharacter::setCharacter(const Character* character) {
    if (ASSERTED(character)) setCharacter(character, character->rarityType);
}

void ThumbnailProduceCharacter::setHighRarityEffect(int rarity) {
    // Both nodes are set on each call, so a card can be used again: 5 shows the first effect, 6
    // swaps it for the second, and 3 hides both.
    showMembers(this, rarity == 4 || rarity == 5, {"_nodeRarityEffect5"});
    showMembers(this, rarity == 6, {"_nodeRarityEffect6"});
}

void ThumbnailProduceCharacter::setThumbnailTapCallback(Callback callback, bool longTap) {
    // Has to be read before the move below, which may leave the callback empty.
    _isTouchEnabled = bool(callback);
    (longTap ? _longTapCallback : _tapCallback) = std::move(callback);
}

void ThumbnailProduceCharacter::thumbnailTapEvent(RefCounted*, const Vec2&, TapCase tapCase) {
    // Each case goes to the press animation, also those for which there is no callback.
    animatePress(this, 1, tapCase);
    if (tapCase == TAP) call(_tapCallback, _characterId);
    if (tapCase == LONG_TAP) call(_longTapCallback, _characterId);
}

// --- With values.

ThumbnailProduceCharacterDecoration* ThumbnailProduceCharacterDecoration::createFromCCB() {
    return dynamic_cast<ThumbnailProduceCharacterDecoration*>(
        createFromFile("ccbi/parts/thumbnail/ThumbnailProduceCharacterDecoration.ccbi"));
}

// Null when the layout has no such card; the methods here then skip the card and still set their
// own members.
ThumbnailProduceCharacter* ThumbnailProduceCharacterDecoration::getThumbnail() const {
    return getVariableAs<ThumbnailProduceCharacter*>("_partsThumbnailProduceCharacter");
}

void ThumbnailProduceCharacterDecoration::setCharacter(const parameter::user::ProduceCharacter* record) {
    if (!ASSERTED(record) || !ASSERTED(record->master)) return;
    // The player's record brings its own rarity, where the other overload takes the master's.
    show(*record->master, record->rarityType);
    setLabelText("_labelLevel", "Lv.%d", record->level);
    setLabelText("_labelAwakenCount", "+%d", record->awakenCount);
}

void ThumbnailProduceCharacterDecoration::setCharacter(const parameter::master::Character* character) {
    if (ASSERTED(character)) show(*character, character->rarityType);
}

void ThumbnailProduceCharacterDecoration::show(const parameter::master::Character& character, int rarity) {
    if (auto* const card = getThumbnail()) card->setCharacter(&character, rarity);
    setSpriteTexture("_spriteElement", gui::util::getElementIconPath(&character));
    setSpriteTexture("_spriteSkillfulTraining", ThumbnailEventCharacter::getTrainingImage(character.trainingId));
    // The suffix is added to the style's name. A character without a style leaves the label's text
    // as it was.
    if (character.style) setLabelText("_labelType", character.style->name + "타입");
    setLabelText("_labelName", character.name);
}

void ThumbnailProduceCharacterDecoration::setElementVisible(bool visible) {
    showMembers(this, visible, {"_spriteElement"});
    // This goes one way only: hiding the element doesn't bring the level, type and name back.
    // setVisibilityBySortOrder can do that.
    if (visible) showMembers(this, false, {"_nodeLevel", "_labelType", "_labelName"});
}

void ThumbnailProduceCharacterDecoration::setLeader(bool isLeader) { showMembers(this, isLeader, {"_spriteLeaderBadge"}); }

void ThumbnailProduceCharacterDecoration::setVisibilityBySortOrder(EventCharacterSortOrder order) {
    // With everything hidden first, each case names just what it shows, and nothing stays from the
    // order before. An order without a case leaves the bare card.
    showMembers(this, false,
                {"_spriteElement", "_labelType", "_labelName", "_nodeLevel", "_spriteSkillfulTraining", "_labelAwakenCount"});
    switch (order) {
        // The card's frame and stars already tell the rarity, so the level is what gets added
        // here.
        case EventCharacterSortOrder::Rarity: return showMembers(this, true, {"_nodeLevel"});
        case EventCharacterSortOrder::SpecialtyTraining: return showMembers(this, true, {"_spriteSkillfulTraining"});
        case EventCharacterSortOrder::Level:
        case EventCharacterSortOrder::Bonus: return showMembers(this, true, {"_nodeLevel", "_labelAwakenCount"});
        case EventCharacterSortOrder::Name: return showMembers(this, true, {"_labelName"});
        case EventCharacterSortOrder::Type: return showMembers(this, true, {"_labelType"});
        case EventCharacterSortOrder::Attribute: return showMembers(this, true, {"_spriteElement"});
        default: return;
    }
}

void ThumbnailProduceCharacterDecoration::setThumbTouchEnable(bool enabled) {
    // setClickCallback writes the same flag, so to keep touches off this has to be called after
    // it.
    if (auto* const card = getThumbnail()) card->_isTouchEnabled = enabled;
}

void ThumbnailProduceCharacterDecoration::setClickCallback(ThumbnailProduceCharacter::Callback callback, bool longTap) {
    if (auto* const card = getThumbnail()) card->setThumbnailTapCallback(std::move(callback), longTap);
}

}  // namespace talvek::parts
