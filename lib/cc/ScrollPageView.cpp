/*
 * Turns pages by distance or by speed, and moves a small stock of cells between them. The touch
 * methods note the finger's last time and place, from which measureSpeed works out _releaseSpeed
 * before the base hears of the end, so that it is ready for handleReleaseLogic. Each update lets
 * the base move the pages first, and then updatePageIndex takes cells off pages that are out of
 * view and fills them for those that lack one.
 */
#include "lib/cc/ScrollPageView.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Engine.h"
#include "lib/Audio.h"

namespace talvek {

namespace {
// Points a second that turn the page however short the way was.
constexpr float FLICK_SPEED = 200;
// With so many pages, all but two of them are empty.
constexpr int MANY_PAGES = 3;
// For places that are a rounding away from a page's.
constexpr float ALIGNED = 0.001f;
}  // namespace

std::string ScrollPageView::s_soundEffectPath;

ScrollPageView* ScrollPageView::create() { return make<ScrollPageView>(); }

bool ScrollPageView::init() {
    if (!PageView::init()) return false;
    _canTouchArea = Rect({}, Engine::getInstance()->windowSize());
    return true;
}

// --- Turning pages.

void ScrollPageView::scrollToPage(int page) {
    if (!getPage(page)) return;
    // A release that springs back to the current page comes through here too, and makes no sound.
    if (page != getCurPageIndex() && _soundEnabled && !s_soundEffectPath.empty()) Audio::getInstance()->playSE(s_soundEffectPath);
    PageView::scrollToPage(page);
    call(onPageChangedCallback, this, page);
}

void ScrollPageView::setPage(int page) {
    const Widget* const target = getPage(page);
    if (!target) return;
    setCurPageIndex(page);
    // Frees the cells, so that the pages now wanted are filled anew. With fewer pages each keeps
    // its cell.
    if (int(getPages().size()) >= MANY_PAGES) detachCells();
    // A target at 640 moves all pages by -640 and so lands at 0. This must precede
    // updatePageIndex, which reads the place of page 0.
    scrollPages(-target->getPositionX());
    updatePageIndex();
    showNeighbours();
    call(onPageChangedCallback, this, page);
}

void ScrollPageView::handleReleaseLogic(Touch*) {
    const int page = getCurPageIndex();
    const Widget* const current = getPage(page);
    if (!current) return;
    const float x = current->getPositionX(), half = getContentSize().width / 2;
    // In a view 640 wide, a page dragged to -320 turns to the next, and so does one dragged to -50
    // but released at -250 points a second. Where there is no page to turn to, the current one
    // slides back by -x.
    const int turn = x <= -half || _releaseSpeed < -FLICK_SPEED ? 1 : x >= half || _releaseSpeed > FLICK_SPEED ? -1 : 0;
    if (getPage(page + turn))
        scrollToPage(page + turn);
    else
        scrollPages(-x);
}

// --- Cells.

SceneNode* ScrollPageView::getCellNode() {
    for (const auto& cell : _cells)
        if (!cell->getParent()) return cell;
    _cells.emplace_back(SceneNode::create());
    return _cells.back();
}

SceneNode* ScrollPageView::cellOf(const Widget* page) const {
    for (const auto& cell : _cells)
        if (cell->getParent() == page) return cell;
    return nullptr;
}

void ScrollPageView::detachCells() {
    // Without clean-up: they come back, and their timers go on.
    for (const auto& cell : _cells) cell->removeFromParent(false);
}

void ScrollPageView::reloadData() {
    // updatePageIndex fills only pages without a cell, so all cells must come off first.
    detachCells();
    updatePageIndex();
}

// Brings the cells to the pages that are in view.
void ScrollPageView::updatePageIndex() {
    const int count = int(getPages().size());
    if (!onPageCell || count == 0) return;
    const float width = std::max(getContentSize().width, 1.f);
    // The cast cuts off the fraction. Page 0 at -1279.9 with a width of 640 gives 1.9998, which
    // ALIGNED lifts over 2, so page 2 counts as first and not page 1.
    const int first = std::min(int(std::abs(getPage(0)->getPositionX()) / width + ALIGNED), count - 1);
    const auto isWanted = [=](int page) { return count < MANY_PAGES || page == first || page == (first + 1) % count; };
    // Cells are freed in a loop of their own, so that getCellNode can hand them on below before it
    // makes new ones.
    for (int i = 0; i < count; ++i) {
        SceneNode* const cell = cellOf(getPage(i));
        if (cell && !isWanted(i)) cell->removeFromParent(false);
    }
    for (int i = 0; i < count; ++i) {
        Widget* const page = getPage(i);
        if (!page || !isWanted(i) || cellOf(page)) continue;
        SceneNode* const cell = getCellNode();
        page->addChild(cell);
        call(onPageCell, i, cell);
    }
}

void ScrollPageView::update(float seconds) {
    PageView::update(seconds);
    updatePageIndex();
}

// --- Touches.

bool ScrollPageView::onTouchBegan(Touch* touch, Event* event) {
    // Asked first, because a touch that the base has taken would wait for its end.
    if (!_scrollEnabled || !_canTouchArea.contains(touch->start()) || !PageView::onTouchBegan(touch, event)) return false;
    _lastMoveTime = Engine::getInstance()->seconds();
    _lastX = touch->start().x;
    _dragStarted = false;
    return true;
}

void ScrollPageView::onTouchMoved(Touch* touch, Event* event) {
    if (!_scrollEnabled) return;
    if (!_dragStarted) {
        if (touch->location().distance(touch->start()) < DRAG_DISTANCE) return;
        _dragStarted = true;
        call(onScrollBegan, this, true);
    }
    _lastMoveTime = Engine::getInstance()->seconds();
    _lastX = touch->previous().x;
    PageView::onTouchMoved(touch, event);
}

void ScrollPageView::onTouchEnded(Touch* touch, Event* event) {
    // A drag that began before scrolling was switched off still gets its end.
    if (!_scrollEnabled && !_dragStarted) return;
    measureSpeed(touch);
    PageView::onTouchEnded(touch, event);
    call(onTouchEndedCallback, this, getCurPageIndex());
}

void ScrollPageView::onTouchCancelled(Touch* touch, Event* event) {
    measureSpeed(touch);
    PageView::onTouchCancelled(touch, event);
}

void ScrollPageView::measureSpeed(const Touch* touch) {
    const Engine* const engine = Engine::getInstance();
    const double span = std::max<double>(engine->seconds() - _lastMoveTime, engine->getFrameInterval());
    const bool isTap = !_dragStarted && touch->location().distance(touch->start()) < DRAG_DISTANCE;
    // _lastX is the place before the last move. If that move went from 100 to 90 and the finger
    // leaves a sixtieth of a second later, the speed is -600, a flick. After half a second's rest
    // it is only -20. The span is at least one frame, so it cannot be zero.
    _releaseSpeed = isTap ? 0 : float((touch->location().x - _lastX) / span);
    _dragStarted = false;
}

}  // namespace talvek
