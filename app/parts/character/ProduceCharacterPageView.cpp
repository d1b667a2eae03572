/*
 * Spreads a list of characters over pages of thumbnails and keeps one of them selected. The page
 * view asks for a page through onPageCell, which reuses or creates a cell, notes the page in it
 * and has fill() draw the slots. Taps go the other way: a cell reports its slot, characterAt()
 * turns page and slot into a list index, and select() redraws the cells. The order of
 * _userCharacterList therefore decides both what is drawn and what a tap means. onNodeLoaded() has
 * to run before the list is set, because it creates the page view.
 */
#include "app/parts/character/ProduceCharacterPageView.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/character/ProduceCharacterPageViewCell.h"
#include "app/parts/common/ListRows.h"
#include "app/parts/common/PagerDot.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "engine/action/Actions.h"
#include "lib/Assert.h"
#include "lib/cc/ScrollPageView.h"

namespace talvek::parts {

namespace {

constexpr float ICON_SPACING = 15;
constexpr int PAGE_SIZE = ProduceCharacterPageViewCell::THUMBNAIL_COUNT;
constexpr int CELL_TAG = 255;
constexpr float FADE_SECONDS = 0.1f;
constexpr float SLIDE_WIDTH = 320;
// The selection is seen before the details cover it.
constexpr float DETAIL_DELAY = 0.2f;

}  // namespace

void ProduceCharacterPageView::onNodeLoaded(SceneNode*, NodeLoader*) {
    SceneNode* const holder = getVariable("cell");
    const SceneNode* const ground = getVariable("bg");
    // Without these members _pageView stays null, and setProduceCharacterList() then refuses the
    // list.
    if (!ASSERTED(holder) || !ASSERTED(ground)) return;
    setContentSize(ground->getContentSize());
    _pageView = ScrollPageView::create();
    _pageView->setContentSize(holder->getContentSize());
    _pageView->onPageChangedCallback = [this](ScrollPageView*, int page) { showPageIndex(page); };
    holder->addChild(_pageView);
    setupArrow("right", 1);
    setupArrow("left", -1);
}

void ProduceCharacterPageView::setupArrow(const char* side, int step) {
    auto* const node = getVariableAs<BuilderNode*>(side);
    SceneNode* const arrow = node ? node->getVariable("arrow") : nullptr;
    // The arrow sits inside a layout of its own, hence the lookup in two steps. If it is missing
    // its pointer stays null, which showPageIndex() allows for.
    if (!ASSERTED(arrow)) return;
    (step > 0 ? _rightArrow : _leftArrow) = arrow;
    // The page is read at the time of the tap: from page 2 the right arrow scrolls to 3 and the
    // left one to 1.
    node->setHandler("arrow", whileAlive(this, [this, step] { _pageView->scrollToPage(_pageView->getCurPageIndex() + step); }));
    node->setLocalZOrder(1);
}

void ProduceCharacterPageView::changeAcrivePageIcon(int page) {
    if (_pageIcons) _pageIcons->setCurrentIndex(page);
}

void ProduceCharacterPageView::showPageIndex(int page) {
    changeAcrivePageIcon(page);
    if (_leftArrow) _leftArrow->setVisible(!_pageView->isFirstPage());
    if (_rightArrow) _rightArrow->setVisible(!_pageView->isLastPage());
}

// --- Pages.

void ProduceCharacterPageView::setProduceCharacterList(const std::vector<ProduceCharacter*>& list) {
    if (!ASSERTED(_userCharacterList.empty()) || !ASSERTED(_pageView)) return;
    _userCharacterList = list;
    _pageView->onPageCell = [this](int page, SceneNode* node) {
        // The tag finds the cell made for this node earlier, so a node gets a cell only once and
        // is refilled afterwards.
        auto* cell = dynamic_cast<ProduceCharacterPageViewCell*>(node->getChildByTag(CELL_TAG));
        if (!cell) node->addChild(cell = createCell(), 0, CELL_TAG);
        // Has to be set before fill(), which works out the characters from it, as the tap handlers
        // do later.
        cell->page = page;
        fill(cell);
    };
    // Rounds up: 16 characters take 2 pages and 17 take 3. An empty list still gets one page, with
    // its slots hidden.
    const int pageCount = std::max(1, (int(list.size()) + PAGE_SIZE - 1) / PAGE_SIZE);
    for (int i = 0; i < pageCount; ++i) {
        _pageView->addPage(createHolder(_pageView->getContentSize()));
    }
    _pageIcons = PagerDot::create(pageCount, ICON_SPACING);
    if (const SceneNode* const place = getVariable("pageIconPos")) _pageIcons->setPosition(place->getPosition());
    addChild(_pageIcons);
    // Sets the arrows and the dot for the start, before there has been a page change.
    showPageIndex(0);
}

ProduceCharacterPageViewCell* ProduceCharacterPageView::createCell() {
    auto* const cell = ProduceCharacterPageViewCell::create();
    cell->setAnchor({0.5f, 0.5f});
    cell->setPosition(Vec2(_pageView->getContentSize()) / 2);
    // The cell is captured and not its page, because the cell may show another page by the time of
    // the tap.
    cell->thumbnailTapCallback = [this, cell](ThumbnailEventCharacter*, int slot) {
        ProduceCharacter* const character = characterAt(cell, slot);
        // An empty slot has no character, and a view that is not shown ignores taps.
        if (!character || !isShown()) return;
        select(character);
        call(tapCallback, this);
    };
    cell->thumbnailLongTapCallback = [this, cell](ThumbnailEventCharacter*, int slot) {
        ProduceCharacter* const character = characterAt(cell, slot);
        if (!character || !isShown()) return;
        // Selected before the callback, so that getSelectedCharacter() already gives this one
        // there.
        select(character);
        call(longTapCallback, this);
        openDetail(character);
    };
    _cells.emplace_back(cell);
    return cell;
}

ProduceCharacterPageView::ProduceCharacter* ProduceCharacterPageView::characterAt(const ProduceCharacterPageViewCell* cell,
                                                                                  int slot) const {
    // Slot 3 of page 2 is index 19. In a list of 17 that lies past the end and gives null.
    const size_t index = size_t(cell->page * PAGE_SIZE + slot);
    return index < _userCharacterList.size() ? _userCharacterList[index] : nullptr;
}

void ProduceCharacterPageView::fill(ProduceCharacterPageViewCell* cell) const {
    for (int slot = 0; slot < PAGE_SIZE; ++slot) {
        const ProduceCharacter* const character = characterAt(cell, slot);
        if (character)
            cell->setThumbnail(lookOf(character), slot);
        else
            cell->hideThumbnail(slot);
    }
}

ProduceCharacterLook ProduceCharacterPageView::lookOf(const ProduceCharacter* character) const {
    ProduceCharacterLook look;
    look.character = character;
    look.value = _sortOrder;
    look.isSelected = character == _selectedCharacter;
    // Leader and event bonus are both matched through the master, so without one only the basic
    // look is left.
    if (!character->master) return look;
    look.isLeader = isMarkedAsLeader(character);
    for (const auto* bonus : _eventBonuses) {
        // The awakening count must match exactly, so a character can lose or change its mark by
        // awakening. The first match counts.
        if (bonus->characterId != character->master->characterId || bonus->awakenCount != character->awakenCount) continue;
        look.eventBonus = bonus;
        break;
    }
    return look;
}

bool ProduceCharacterPageView::isMarkedAsLeader(const ProduceCharacter* character) const {
    const auto* const leader = player().getProduceLeader();
    // Compares masters and not user records, so a different object for the same character still
    // counts as the leader.
    return leaderMode == 1 && character && leader && leader->master == character->master;
}

void ProduceCharacterPageView::setLeaderVisibilityStatus(ThumbnailEventCharacter* thumbnail) const {
    thumbnail->setLeaderVisible(isMarkedAsLeader(thumbnail->getProduceCharacter()));
}

void ProduceCharacterPageView::reloadPageView() {
    if (_pageView) _pageView->reloadData();
}

void ProduceCharacterPageView::setThemeEventCharacterEventBonusList(int eventId) {
    _eventBonuses = rules().getThemeEventCharacterEventBonusPtrList(eventId);
}

// --- The selected one.

void ProduceCharacterPageView::select(ProduceCharacter* character) {
    // Each kept cell is filled again, which clears the old mark as well as setting the new one.
    _selectedCharacter = character;
    // In place: this may be a tap on one of them.
    for (const auto& cell : _cells) fill(cell);
}

// Runs no callback and leaves the page as it is. A character from outside the list is ignored, as
// its thumbnail need not belong to this view.
void ProduceCharacterPageView::focus(ThumbnailEventCharacter* thumbnail) {
    const auto found = std::find(_userCharacterList.begin(), _userCharacterList.end(), thumbnail->getProduceCharacter());
    if (found != _userCharacterList.end()) select(*found);
}

void ProduceCharacterPageView::setSelectedCharacter(ProduceCharacter* character) {
    const auto found = std::find(_userCharacterList.begin(), _userCharacterList.end(), character);
    if (found == _userCharacterList.end()) return;
    // Whole division gives the page: index 19 is on page 2.
    _pageView->setPage(int(found - _userCharacterList.begin()) / PAGE_SIZE);
    // Redraws the pages for the current order of the list. The selection mark follows with
    // select().
    reloadPageView();
    select(character);
}

ThumbnailEventCharacter* ProduceCharacterPageView::getSelectedThumbnail() const {
    for (const auto& cell : _cells) {
        // The page view keeps spare cells, which still show their last page.
        const bool isOnPage = cell->getParent() && cell->getParent()->getParent();
        // The list position is compared, not the picture, so the answer follows the current order
        // of the list.
        for (int slot = 0; slot < PAGE_SIZE && isOnPage; ++slot)
            if (_selectedCharacter && characterAt(cell, slot) == _selectedCharacter) return cell->getThumbnail(slot);
    }
    return nullptr;
}

void ProduceCharacterPageView::sortPossessionCharacterCell(SortOrder order, SortDir direction) {
    using parameter::user::SortAlgorithm;
    // Set before anything is redrawn, since lookOf() passes it on as the value to show beside the
    // picture.
    _sortOrder = order;
    SortAlgorithm::sortEventCharacter(_userCharacterList, SortAlgorithm::getEventCharacterSortVector(order), direction);
    // The selection stands, but the slots hold other characters now and need a redraw. The page is
    // not turned and sortCallback stays silent.
    if (_userCharacterList.empty() || _userCharacterList.front() == _selectedCharacter) return reloadPageView();
    setSelectedCharacter(_userCharacterList.front());
    call(sortCallback, this);
}

void ProduceCharacterPageView::openDetail(const ProduceCharacter* character) {
    const auto open = [character] { ThumbnailEventCharacter::openDetail(character); };
    // The delay runs as an action of this view, so the caller goes on at once.
    runAction(Sequence::create({Delay::create(DETAIL_DELAY), Call::create(open)}));
}

// --- Coming and going.

void ProduceCharacterPageView::setOpacity(uint8_t opacity) {
    BuilderNode::setOpacity(opacity);
    // The layout may set it before there are pages.
    if (_pageView) _pageView->setTouchEnabled(opacity != 0);
}

void ProduceCharacterPageView::runFadeOutAnimation(std::function<void()> done) {
    // The cells vanish at once while the frame around them fades. They stay hidden until
    // runFadeInAnimation() shows them again.
    for (const auto& cell : _cells) cell->setVisible(false);
    const auto finish = [this, done = std::move(done)] {
        // Comes after the fade, and `done` last of all, when the view is already hidden and deaf
        // to touches.
        _pageView->setTouchEnabled(false);
        setVisible(false);
        call(done);
    };
    runAction(Sequence::create({FadeOut::create(FADE_SECONDS), Call::create(finish)}));
}

void ProduceCharacterPageView::runFadeInAnimation() {
    // The fade only changes the opacity, so the view must be made visible first.
    setVisible(true);
    const auto slideIn = [this] {
        const Vec2 middle = Vec2(_pageView->getContentSize()) / 2;
        for (const auto& cell : _cells) {
            cell->setVisible(true);
            // The cells start 320 to the right and come back to the place that createCell() gave
            // them. This begins after the frame has faded in, so the whole entrance takes 0.2
            // seconds.
            cell->setPosition(middle + Vec2(SLIDE_WIDTH, 0));
            cell->runAction(MoveTo::create(FADE_SECONDS, middle));
        }
        _pageView->setTouchEnabled(true);
    };
    runAction(Sequence::create({FadeIn::create(FADE_SECONDS), Call::create(slideIn)}));
}

}  // namespace talvek::parts
