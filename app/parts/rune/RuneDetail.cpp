/*
 * Shows one rune, or an empty slot, in a loaded layout and reports taps on its two buttons through
 * buttonCallback. Loading binds the buttons and remembers where the options lie; after that
 * setUserRune and reset switch between a rune and the empty slot. The rune is held as a plain
 * pointer and handed out again by getUserRune, so whoever sets it must keep it alive as long as it
 * is shown.
 */
#include "app/parts/rune/RuneDetail.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/ControlButton.h"
#include "app/parts/rune/RuneUtil.h"
#include "app/parts/thumbnail/ThumbnailRune.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {

constexpr auto EMPTY_BAR = "2d/magatama/magatama_base_headeline_01_none.png";
constexpr float GAP = 10;

const char* buttonName(bool isLeft) { return isLeft ? "leftButton" : "rightButton"; }

}  // namespace

void RuneDetail::onNodeLoaded(SceneNode*, NodeLoader*) {
    bindButton(true);
    bindButton(false);
    // Remembered before anything moves the options, as the base for setRightNodePositionY.
    if (SceneNode* const options = getVariable("pos")) _optionsY = options->getPositionY();
    setBadgeType(BadgeType::Hidden);
}

void RuneDetail::bindButton(bool isLeft) {
    auto* const button = getVariableAs<ControlButton*>(buttonName(isLeft));
    if (!ASSERTED(button)) return;
    button->disableSwallowTouches();
    // buttonCallback is looked up at the tap, so the owner may set or replace it after loading.
    setHandler(buttonName(isLeft), [this, isLeft] { call(buttonCallback, this, isLeft); });
}

void RuneDetail::setUserRune(const Rune* rune) {
    if (!ASSERTED(rune)) return;
    // Stored first, because isLastLevel reads it further down.
    _userRune = rune;
    if (auto* const thumbnail = getVariableAs<ThumbnailRune*>("thumbnail")) {
        thumbnail->setUserRune(rune);
        thumbnail->_isTouchEnabled = false;
    }
    RuneUtil::setRuneInfo(this, rune);
    if (rune->master && rune->master->imagePath) setSpriteTexture("runeNameBg", rune->master->imagePath->barImagePath);
    setRuneName(rune->getFullName());
    SceneNode* const name = getVariable("runeName");
    SceneNode* const max = getVariable("max");
    max->setVisible(isLastLevel());
    // The mark follows the name, whose width is known only once its text is set. A name at 100
    // that is 80 wide puts the mark at 100 + 80 + 10 = 190.
    max->setPositionX(name->getPositionX() + name->getContentSize().width + GAP);
    // The badge follows the worn flag; an owner that wants another one sets it after this call.
    setBadgeType(rune->useFlag ? BadgeType::Equipped : BadgeType::Hidden);
}

// True if the master data has no row for the next step: for a rune at +14 it looks for step 15.
// Without master data it is false, and the mark stays hidden.
bool RuneDetail::isLastLevel() const {
    const Rune& rune = *_userRune;
    return rune.master && !rules().findRuneMainEnhanceOption(rune.master->rarityType, rune.plusCount + 1,
                                                             rune.mainOption.calcType, rune.mainOption.battleStatusType);
}

void RuneDetail::reset(int position) {
    _userRune = nullptr;
    // setUserRune does not enable the buttons again, so the owner does that when a rune follows an
    // empty slot.
    setEnabledButton(false, true);
    setEnabledButton(false, false);
    RuneUtil::setRuneInfo(this, nullptr);
    if (auto* const thumbnail = getVariableAs<ThumbnailRune*>("thumbnail")) thumbnail->reset(position);
    setRuneName("");
    getVariable("max")->setVisible(false);
    setSpriteTexture("runeNameBg", EMPTY_BAR);
}

void RuneDetail::setBadgeType(BadgeType type) {
    SceneNode* const badge = getVariable("equipBadge");
    if (!ASSERTED(badge)) return;
    badge->setVisible(type != BadgeType::Hidden);
    // A hidden badge keeps its last picture; the next visible type replaces it.
    if (type == BadgeType::Hidden) return;
    const bool isEquipped = type == BadgeType::Equipped;
    setSpriteTexture("equipBadge", isEquipped ? "2d/magatama/magatama_icon_set.png" : "2d/magatama/magatama_icon_selected.png");
}

void RuneDetail::setEnabledButton(bool enabled, bool isLeft) {
    if (auto* const button = getVariableAs<Control*>(buttonName(isLeft))) button->setEnabled(enabled);
}

void RuneDetail::setButtonText(const std::string& image, bool isLeft) {
    setSpriteTexture(isLeft ? "leftButtonText" : "rightButtonText", image);
}

// Counted from the remembered place, so repeated calls do not add up, and an offset of 0 brings
// the options back. A negative one lowers them.
void RuneDetail::setRightNodePositionY(float offset) { getVariable("pos")->setPositionY(_optionsY + offset); }

}  // namespace talvek::parts
