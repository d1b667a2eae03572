/*
 * Compares the rune in a slot with the choice that is to replace it. setup gives each of the two
 * cells its rune and then its state, and from both results decides which of the nodes "up" and
 * "down" are seen and where they stand. Button taps in either cell end in the one buttonCallback,
 * with the rune that the cell shows.
 */
#include "app/parts/rune/RuneEditPanel.h"

#include "app/parts/thumbnail/ThumbnailRune.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {
constexpr auto SELL_CAPTION = "2d/magatama/magatama_text_btn_sell.png";
constexpr float SALE_OFFSET = -10;
}  // namespace

void RuneEditCell::setUserRune(const parameter::user::Rune* rune, int position) {
    if (rune)
        getDetail()->setUserRune(rune);
    else
        getDetail()->reset(position);
}

// Belongs after setUserRune, since it replaces the badge and the enabled buttons that the detail
// was left with. Only the release has a view of its own; all other states use the detail.
void RuneEditCell::setState(State state, int position) {
    RuneDetail* const detail = getDetail();
    auto* const releaseCell = getVariableAs<BuilderNode*>("releaseCell");
    detail->setVisible(state != State::Release);
    releaseCell->setVisible(state == State::Release);
    switch (state) {
        case State::Release: releaseCell->getVariableAs<ThumbnailRune*>("thumbnail")->reset(position); break;
        case State::Selected:
        case State::Equipped:
            detail->setBadgeType(state == State::Selected ? RuneDetail::BadgeType::Selected : RuneDetail::BadgeType::Equipped);
            detail->setEnabledButton(true, true);
            // The right button, which sells in the panel, stays off for the worn rune. Both are
            // set each time, because an earlier reset may have disabled them.
            detail->setEnabledButton(state == State::Selected, false);
            break;
        case State::NotEquipped:
        case State::Empty:
            detail->setBadgeType(RuneDetail::BadgeType::Hidden);
            detail->reset(position);
            // The name comes after reset, which clears it. This is all that tells a slot without a
            // rune from a choice not yet made.
            if (state == State::NotEquipped) detail->setRuneName("비장착");
            break;
        // The rune set before stays. No other state shows the buttons again or moves the options
        // back, so a cell used for a sale keeps this layout.
        case State::Sale:
            detail->setBadgeType(RuneDetail::BadgeType::Selected);
            detail->setVisibleButton(false, true);
            detail->setVisibleButton(false, false);
            detail->setRightNodePositionY(SALE_OFFSET);
            break;
    }
}

bool RuneEditPanel::init() {
    if (!BuilderPart::init("ccbi/parts/rune/RuneEditPanel.ccbi")) return false;
    _equipCell = layout()->getVariableAs<RuneEditCell*>("equipCell");
    _selectCell = layout()->getVariableAs<RuneEditCell*>("selectCell");
    if (!ASSERTED(_equipCell && _selectCell)) return false;
    // Read before setup moves the nodes, so that they can return to their places.
    _upX = findMember("up")->getPositionX();
    _downX = findMember("down")->getPositionX();
    for (RuneEditCell* const cell : {_equipCell, _selectCell}) {
        cell->getDetail()->setButtonText(SELL_CAPTION, false);
        cell->getDetail()->buttonCallback = [this](RuneDetail* detail, bool isLeft) {
            // After a reset the detail has no rune, and null is passed on.
            call(buttonCallback, detail->getUserRune(), isLeft);
        };
    }
    return true;
}

void RuneEditPanel::setup(const Rune* equippedRune, const Rune* selectedRune, int position, bool releaseChosen) {
    using State = RuneEditCell::State;
    _equipCell->setUserRune(equippedRune, position);
    _equipCell->setState(equippedRune ? State::Equipped : State::NotEquipped, position);
    // A selected rune counts more than releaseChosen, which matters only without one.
    const State choice = selectedRune ? State::Selected : releaseChosen ? State::Release : State::Empty;
    _selectCell->setUserRune(selectedRune, position);
    _selectCell->setState(choice, position);

    SceneNode* const up = findMember("up");
    SceneNode* const down = findMember("down");
    // A release counts as a choice too, so "up" is hidden only while nothing is chosen.
    up->setVisible(choice != State::Empty);
    down->setVisible(equippedRune != nullptr);
    // If just one of the two is visible, it goes to the middle: at a width of 600 to 300.
    // Otherwise both take their places from the layout, which also undoes an earlier centring.
    const bool isAlone = up->isVisible() != down->isVisible();
    const float middle = getContentSize().width / 2;
    up->setPositionX(isAlone ? middle : _upX);
    down->setPositionX(isAlone ? middle : _downX);
}

}  // namespace talvek::parts
