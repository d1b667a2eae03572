/*
 * Holds the small parts with which a rune is picked: the slot, the tab of a type, the release
 * entry and the list entry. They only show state and pass on taps; what is selected is decided by
 * their owner, which calls their setters. The list entry contains both a rune and a release
 * thumbnail and shows exactly one of them, depending on whether it was given a rune, and its
 * selection mark follows the visible one.
 */
#include "app/parts/rune/RuneChoosers.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/ControlButton.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using parameter::user::Rune;

namespace {
// How far a tab that is not selected hides behind the list.
constexpr float SIDE_INSET = 10;
}  // namespace

void RuneSelector::onNodeLoaded(SceneNode*, NodeLoader*) {
    _thumbnail = getVariableAs<ThumbnailRune*>("thumbnail");
    if (ASSERTED(_thumbnail)) _thumbnail->_isTouchEnabled = false;
}

void RuneSelector::setUserRune(const Rune* rune) {
    if (!ASSERTED(rune && rune->master)) return;
    _thumbnail->setUserRune(rune);
    // The slot shows no plus label, so it is hidden after the thumbnail has been filled.
    showMembers(_thumbnail, false, {"_labelPlus"});
    if (rune->master->imagePath) setSpriteTexture("type", rune->master->imagePath->runeTypeImagePathS);
    showMembers(this, true, {"type"});
}

// Empties the slot: the type picture goes, and the thumbnail gets the slot's number in place of a
// rune.
void RuneSelector::reset(int position) {
    showMembers(this, false, {"type"});
    _thumbnail->reset(position);
}

void RuneSelector::setVisibleSelect(bool visible) { showMembers(this, visible, {"select"}); }

bool RuneSideTypeIcon::init() {
    if (!BuilderPart::init("ccbi/parts/rune/RuneSideTypeIcon.ccbi")) return false;
    auto* const button = layout()->getVariableAs<ControlButton*>("button");
    if (!ASSERTED(button)) return false;
    // The button does not keep the touch for itself, so a drag that begins on a tab can also reach
    // what lies behind it.
    button->disableSwallowTouches();
    button->setZoomOnTouchDown(false);
    setHandler("button", [this] { call(tapCallback, this); });
    return true;
}

void RuneSideTypeIcon::setup(parameter::master::RuneType runeType, int count) {
    _runeType = runeType;
    if (const auto* const images = rules().findRuneImagePath(runeType))
        layout()->setSpriteTexture("icon", images->runeTypeImagePathL);
    layout()->setLabelText("num", "%d", count);
}

void RuneSideTypeIcon::set(bool selected) {
    // The selected tab is disabled, so a second tap on it does not call tapCallback again.
    layout()->getVariableAs<Control*>("button")->setEnabled(!selected);
    findMember("pos")->setPositionX(selected ? 0 : SIDE_INSET);
}

void ThumbnailRelease::onNodeLoaded(SceneNode*, NodeLoader*) {
    // It is its own delegate: the base reports taps to thumbnailTapEvent, which hands them to
    // tapCallback.
    _delegate = this;
    setVisibleSelect(false);
}

void ThumbnailRelease::setVisibleSelect(bool visible) { showMembers(this, visible, {"select"}); }

bool ThumbnailEditRune::init() {
    if (!BuilderPart::init(LAYOUT_FILE_PATH)) return false;
    _runeThumbnail = layout()->getVariableAs<ThumbnailRune*>("runeThumbnail");
    _releaseThumbnail = layout()->getVariableAs<ThumbnailRelease*>("releaseThumbnail");
    // Both are needed whatever the entry will show, as the setters below use them without a check.
    return ASSERTED(_runeThumbnail && _releaseThumbnail);
}

void ThumbnailEditRune::setUserRune(const Rune* rune) {
    _runeThumbnail->setVisible(rune != nullptr);
    _releaseThumbnail->setVisible(!rune);
    auto* const label = layout()->getVariableAs<Label*>("main");
    label->setTextColor(rune ? Color4B::WHITE : Color4B::GRAY);
    // The release entry has no option to name, so the method ends here, before the rune is read.
    if (!rune) return label->setString("ㆍㆍㆍ");
    _runeThumbnail->setUserRune(rune);
    // Fixed values are marked with "+" behind the type, and every other calculation type with "%".
    const bool isFixed = rune->mainOption.calcType == parameter::master::Rune::CalcType::FIXED;
    label->setString(rune->mainOption.getTypeStr() + (isFixed ? "+" : "%"));
}

void ThumbnailEditRune::setVisibleSelect(bool visible) {
    // Relies on setUserRune having chosen the visible thumbnail. Changing the entry's rune
    // afterwards does not carry the mark over to the other one.
    if (_runeThumbnail->isVisible())
        _runeThumbnail->setVisibleSelect(visible);
    else
        _releaseThumbnail->setVisibleSelect(visible);
}

// Both get the node, because a later setUserRune may switch between them.
void ThumbnailEditRune::setContainsNode(SceneNode* node) {
    _runeThumbnail->_touchClipNode = node;
    _releaseThumbnail->_touchClipNode = node;
}

}  // namespace talvek::parts
