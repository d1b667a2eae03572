/*
 * Spreads the masters over pages of three and keeps one choice across the pages. A tap checks the
 * frame in its cell, and the cell tells the popup, whose `focus` stores the frame and updates
 * every cell, so a check on another page goes away. Turning a page leads to `showPage`, which sets
 * arrows and dots but leaves the choice as it is. `setCharacterList` must come before the pages
 * are used, because it makes the cells and the dots.
 */
#include "app/parts/produce/training/ProduceSpecialTrainingPopup.h"

#include <algorithm>

#include "app/parameter/produce/AcquaintanceCharacter.h"
#include "app/parts/common/ListRows.h"
#include "app/parts/common/PagerDot.h"
#include "app/parts/produce/gauge/ProduceCharacterEvaluation.h"
#include "engine/base/Text.h"
#include "lib/cc/Members.h"
#include "lib/cc/ScrollPageView.h"

namespace talvek::parts {

namespace {

constexpr auto CURRENT_DOT = "2d/common/icon/common_icon_dot_select.png";
constexpr auto OTHER_DOT = "2d/common/icon/common_icon_dot_noselect.png";
constexpr float DOT_SPACING = 20;

}  // namespace

bool ProduceSpecialTrainingCell::init() { return BuilderPart::init("ccbi/parts/produce/ProduceSpecialTrainingCell.ccbi"); }

// Call it once per cell: the slots are appended, and `updateView` and the search for the checked
// one go through the whole list.
void ProduceSpecialTrainingCell::setCharacterList(const std::vector<parameter::user::Master*>& masters) {
    for (size_t index = 0; index < SLOT_COUNT; ++index) {
        // Members count from 1, so index 0 is "_character1" with "_checkIcon1".
        auto* const frame = layout()->getVariableAs<ProduceCharacterEvaluation*>(format("_character%zu", index + 1).c_str());
        _slots.emplace_back(frame, layout()->getVariable(format("_checkIcon%zu", index + 1).c_str()));
        const bool isTaken = index < masters.size();
        // Frames left over on a short page are emptied, hidden and closed to taps.
        frame->setAcquaintanceCharacter(isTaken ? masters[index] : nullptr);
        frame->setVisible(isTaken);
        frame->_tappable = isTaken;
        frame->_tapCallback = [this, frame](auto&&...) {
            // The check must move before the callback, because the popup answers by asking this
            // cell which frame is checked.
            updateView(frame);
            call(_selectCallback, this);
        };
    }
    updateView(_slots.front().first);
    // The animation is named after the number of masters, so a page with two plays "2".
    if (!masters.empty()) runAnimation(std::to_string(masters.size()));
}

// A frame of another page, or null, matches no slot and so clears this page.
void ProduceSpecialTrainingCell::updateView(const ProduceCharacterEvaluation* focus) {
    for (const auto& [frame, check] : _slots) check->setVisible(frame == focus);
}

// The choice isn't stored in the cell; the visible check icon is the record of it.
ProduceCharacterEvaluation* ProduceSpecialTrainingCell::getFocusCharacterEvaluation() const {
    const auto checked = std::find_if(_slots.begin(), _slots.end(), [](const auto& slot) { return slot.second->isVisible(); });
    return checked == _slots.end() ? nullptr : checked->first;
}

bool ProduceSpecialTrainingPopup::init() {
    if (!PopupFrame::init(PopupType::Small, ButtonNum::Two, "ccbi/parts/produce/ProduceSpecialTrainingPopup.ccbi")) return false;
    setTitle("스승");
    setButton(ButtonType::Left, ButtonSprite::Close);
    setButton(ButtonType::Right, ButtonSprite::Ok);
    SceneNode* const holder = content()->getVariable("_listViewNode");
    _pageView = ScrollPageView::create();
    _pageView->setContentSize(holder->getContentSize());
    _pageView->onPageChangedCallback = [this](ScrollPageView*, int) { showPage(); };
    holder->addChild(_pageView);
    // The page number isn't limited here; `showPage` hides the arrow that would lead past an end.
    setHandler("left", [this] { _pageView->scrollToPage(_pageView->getCurPageIndex() - 1); });
    setHandler("right", [this] { _pageView->scrollToPage(_pageView->getCurPageIndex() + 1); });
    return true;
}

void ProduceSpecialTrainingPopup::setCharacterList(const std::vector<parameter::user::Master*>& masters) {
    constexpr int PAGE_SIZE = ProduceSpecialTrainingCell::SLOT_COUNT;
    const int count = int(masters.size());
    // Rounds up: 7 masters give 6 / 3 + 1 = 3 pages and 3 give one. An empty list also gives one
    // page, so `_cells.front()` below exists.
    const int pageCount = (count - 1) / PAGE_SIZE + 1;
    for (int index = 0; index < pageCount; ++index) {
        auto* const cell = _cells.emplace_back(ProduceSpecialTrainingCell::create());
        // The end is capped for the last page: with 7 masters, page index 2 takes from 6 up to 7,
        // a single one.
        cell->setCharacterList({masters.begin() + index * PAGE_SIZE, masters.begin() + std::min(count, (index + 1) * PAGE_SIZE)});
        cell->_selectCallback = [this](ProduceSpecialTrainingCell* tapped) { focus(tapped->getFocusCharacterEvaluation()); };
        _pageView->addPage(createHolder(_pageView->getContentSize(), cell));
    }
    _dots = PagerDot::create(pageCount, DOT_SPACING, CURRENT_DOT, OTHER_DOT);
    _dots->setPosition(content()->getVariable("_basePoint")->getPosition());
    content()->addChild(_dots);
    // Each cell has checked its own first frame by now; this leaves the check on the first page
    // alone.
    focus(_cells.front()->getFocusCharacterEvaluation());
    _pageView->setPage(0);
    // Called directly so that arrows and dots are right from the start, whether or not `setPage`
    // reports a change.
    showPage();
}

const parameter::user::AcquaintanceCharacter* ProduceSpecialTrainingPopup::getFocusCharacter() const {
    return _focus ? _focus->getAcquaintanceCharacter() : nullptr;
}

void ProduceSpecialTrainingPopup::focus(ProduceCharacterEvaluation* frame) {
    _focus = frame;
    for (auto* const cell : _cells) cell->updateView(frame);
}

void ProduceSpecialTrainingPopup::showPage() {
    showMembers(content(), !_pageView->isFirstPage(), {"left"});
    showMembers(content(), !_pageView->isLastPage(), {"right"});
    _dots->setCurrentIndex(_pageView->getCurPageIndex());
}

}  // namespace talvek::parts
