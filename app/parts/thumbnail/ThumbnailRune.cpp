/*
 * Shows a rune with its rarity, growth and plus count, or the empty slot in its place. setUserRune
 * draws what the master knows first, then what belongs to the player's own rune, and keeps that
 * rune; reset drops it but can keep the slot's number. setSubOptionCount and setPlusCount can be
 * called later to change the look alone. enhance hides the rune's parts while an animation plays
 * over them and brings them back before it tells the caller.
 */
#include "app/parts/thumbnail/ThumbnailRune.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/master/ItemTables.h"
#include "app/parts/common/RareStarSix.h"
#include "app/parts/rune/RuneAnimations.h"
#include "engine/file/FileUtils.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {
// That of its slot and growth, or else of its type.
std::string imageOf(const parameter::user::Rune& rune, int subOptionCount) {
    const auto type = rune.master->runeType;
    const std::string path = gui::util::getRuneIconPath(rune.getPosition(), subOptionCount, int(type));
    return FileUtils::fileExists(path) ? path : parameter::master::Reward::getRuneIconPath(type);
}
}  // namespace

ThumbnailRune* ThumbnailRune::createFromCCB() {
    return dynamic_cast<ThumbnailRune*>(createFromFile("ccbi/parts/thumbnail/ThumbnailRune.ccbi"));
}

void ThumbnailRune::onNodeLoaded(SceneNode*, NodeLoader*) {
    if (auto* const stars = getVariableAs<RareStarSix*>("_partsRareStarSix")) stars->setRuneState();
    showMembers(this, false, {"_check", "_selector"});
}

void ThumbnailRune::onEnter() {
    ThumbnailBase::onEnter();
    // Presses are animated around the scale that the owner gave before the thumbnail entered. A
    // scale set later counts only from the next time it enters.
    _defaultScale = getScale();
}

void ThumbnailRune::setMasterRune(const parameter::master::Rune* rune) {
    if (!ASSERTED(rune)) return;
    setSpriteTexture("_spriteFrame", gui::util::getThumbnailFramePath(rune->rarityType));
    if (rune->imagePath) setSpriteTexture("_typeIcon", rune->imagePath->runeTypeImagePathS);
    if (auto* const stars = getVariableAs<RareStarSix*>("_partsRareStarSix")) stars->setRarity(rune->rarityType, true);
    // Brings back the parts that reset hid. The slot and the kept rune don't change here.
    setVisibleEmptyRune(false);
}

void ThumbnailRune::setUserRune(const Rune* rune) {
    // Null is let through without an assertion and changes nothing; an empty slot is what reset is
    // for.
    if (!rune || !ASSERTED(rune->master)) return;
    setMasterRune(rune->master);
    // Must be kept before setSubOptionCount, which draws from it.
    _userRune = rune;
    _position = rune->getPosition();
    setSubOptionCount(rune->getSubOptionCount());
    setPlusCount(rune->plusCount);
}

void ThumbnailRune::setSubOptionCount(int count) {
    // Slot and type come from the kept rune and only the count from the caller, so a rune must
    // have been set since the last reset.
    if (!ASSERTED(_userRune)) return;
    setSpriteTexture("_spriteThumbnail", imageOf(*_userRune, count));
    setSpriteTexture("_spriteBg", gui::util::getRuneBgPath(count));
}

void ThumbnailRune::setPlusCount(int count) {
    showMembers(this, count > 0, {"_labelPlus"});
    if (count > 0) setLabelText("_labelPlus", "+%d", count);
}

void ThumbnailRune::reset(int slot) {
    // With a rune in slot 3, reset() keeps 3 and reset(5) moves to 5. A thumbnail that never had a
    // slot stays at -1 and gets no picture below.
    if (slot >= 0 || _position < 1) _position = slot;
    _userRune = nullptr;
    if (_position >= 0) setSpriteTexture("_spriteThumbnail", gui::util::getRuneIconPathEmpty(_position));
    setVisibleEmptyRune(true);
    showMembers(this, false, {"_check", "_selector"});
    setPlusCount(0);
}

void ThumbnailRune::setVisibleEmptyRune(bool empty) {
    // `_spriteThumbnail` isn't in the list because the empty slot shows its own picture there.
    showMembers(this, !empty, {"_spriteBg", "_spriteFrame", "_typeIcon", "_partsRareStarSix"});
}

void ThumbnailRune::setVisibleRuneParts(bool visible) {
    showMembers(this, visible, {"_spriteBg", "_spriteFrame", "_spriteThumbnail", "_partsRareStarSix", "_typeIcon", "_labelPlus"});
}

void ThumbnailRune::setVisibleSelect(bool visible) { showMembers(this, visible, {"_selector"}); }
void ThumbnailRune::setVisibleCheck(bool visible) { showMembers(this, visible, {"_check"}); }
void ThumbnailRune::setVisibleStars(bool visible) { showMembers(this, visible, {"_partsRareStarSix"}); }

void ThumbnailRune::thumbnailTapEvent(RefCounted*, const Vec2&, TapCase tapCase) {
    if (!_isTapEnabled) return;
    animatePress(this, _defaultScale, tapCase);
    call(_tapEventCallback, this, tapCase);
}

void ThumbnailRune::enhance(bool success, std::function<void()> callback) {
    AnimationEnhanceRune* const animation = AnimationEnhanceRune::create();
    // The caller waits for the callback, so it must be called even when there is nothing to play.
    if (!ASSERTED(animation)) return call(callback);
    setVisibleRuneParts(false);
    animation->setUserRune(_userRune);
    animation->setPosition(Vec2(getContentSize()) / 2);
    addChild(animation);
    animation->autoReleaseWithAnimation();
    animation->run(success, [this, callback = std::move(callback)] {
        // The callback may take the thumbnail off the screen; this reference keeps it alive until
        // the function is done.
        const RefPtr<ThumbnailRune> kept(this);
        setVisibleRuneParts(true);
        // setVisibleRuneParts has just shown the plus label as well, so a rune with a plus of 0
        // needs it hidden again. The count is read now, after the animation, and not when it
        // began.
        setPlusCount(_userRune ? _userRune->plusCount : 0);
        call(callback);
    });
}

}  // namespace talvek::parts
