/*
 * Lays pages side by side and slides them so that the current one comes to rest at x = 0. The
 * first page's position is the scroll state, and scrollPages derives the places of the others from
 * it. A finger moves the row directly; its release picks a page and starts a slide, which update
 * carries on frame by frame. _moved remembers that something shifted, until update reports it once
 * the row is at rest.
 */
#include "engine/widget/PageView.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Renderer.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/widget/Reach.h"
#include "engine/widget/ViewTouches.h"

namespace engine {

namespace {
constexpr float SCROLL_SECONDS = 0.3f;
// Pages nearer to their places than this are in them: rounding must not add up, as callers divide places by the width.
constexpr float ALIGNED = 0.01f;
}  // namespace

PageView* PageView::create() { return make<PageView>(); }

bool PageView::init() {
    if (!Widget::init()) return false;
    setTouchEnabled(true);
    return true;
}

void PageView::addPage(Widget* page) {
    if (!page) return;
    // Honours an index set before there were pages: with index 2 and width 300 the first page goes
    // to -600, which puts the third at 0.
    if (_pages.empty()) page->setPosition(-_current * getContentSize().width, 0);
    _pages.emplace_back(page);
    addChild(page);
    // A distance of 0 puts the new page in its place without moving the others. The class name
    // makes the call run this version, whatever a subclass does.
    PageView::scrollPages(0);
}

void PageView::removeAllPages() {
    const auto pages = std::move(_pages);
    _pages.clear();
    // List and index are reset before the pages leave, so that code run by their removal does not
    // find them here.
    setCurPageIndex(0);
    for (const auto& page : pages) page->removeFromParent();
}

Widget* PageView::getPage(int index) const {
    return index >= 0 && index < static_cast<int>(_pages.size()) ? _pages[index].get() : nullptr;
}

void PageView::setContentSize(const Size& size) {
    Widget::setContentSize(size);
    if (_pages.empty()) return;
    _pages.front()->setPosition(-_current * size.width, 0);
    PageView::scrollPages(0);
}

// Stops a running slide but moves no page; that is left to the caller.
void PageView::setCurPageIndex(int index) {
    _current = index;
    _scrolling = false;
}

void PageView::scrollToPage(int index) {
    const Widget* page = getPage(index);
    if (!page) return;
    setCurPageIndex(index);
    _scrollFrom = page->getPositionX();
    // Nothing to slide. If a finger has moved the row, _moved is still set and the page event
    // follows.
    if (_scrollFrom == 0) return;
    // The lower limit keeps a speed of 0 from dividing by zero; the slowest slide takes 30
    // seconds.
    _scrollTime = SCROLL_SECONDS / std::max(_scrollSpeed, 0.01f);
    _scrollElapsed = 0;
    _scrolling = _moved = true;
}

void PageView::scrollPages(float distance) {
    if (_pages.empty()) return;
    const float width = getContentSize().width;
    float x = _pages.front()->getPositionX() + distance;
    // The nearest multiple of the width: with 300, an x of -299.995 becomes -300. A width of 0 has
    // no multiples to divide into.
    const float aligned = width > 0 ? std::round(x / width) * width : 0;
    if (std::abs(x - aligned) < ALIGNED) x = aligned;
    for (const auto& page : _pages) {
        page->setPosition(x, 0);
        // Pages two widths away or more are hidden; with width 300, 599 is shown and 600 is not.
        page->setVisible(std::abs(x) < 2 * width);
        x += width;
    }
}

void PageView::showNeighbours() {
    for (int i = _current - 1; i <= _current + 1; ++i)
        if (Widget* page = getPage(i)) page->setVisible(true);
}

void PageView::movePages(Touch* touch) {
    _scrolling = false;
    _moved = _fingerMoved = true;
    // Both points are taken into own space, so the row keeps up with the finger in a scaled view
    // too.
    scrollPages(toLocal(touch->location()).x - toLocal(touch->previous()).x);
}

void PageView::handleReleaseLogic(Touch*) {
    const Widget* page = getPage(_current);
    if (!page) return;
    const float half = getContentSize().width / 2;
    // Half a width turns one page, however far the drag went: with 300, -150 goes on, 150 goes
    // back and -149 returns. At either end, where no such page exists, the current one slides
    // back.
    const int turn = page->getPositionX() <= -half ? 1 : page->getPositionX() >= half ? -1 : 0;
    scrollToPage(getPage(_current + turn) ? _current + turn : _current);
}

void PageView::setTouchEnabled(bool enabled) {
    if (enabled == (_touchListener != nullptr)) return;
    Widget::setTouchEnabled(enabled);
    if (!enabled) {
        Engine::getInstance()->dispatcher()->remove(_touchListener);
        _touchListener = nullptr;
        // A finger still down would get no end event any more and would block later touches.
        if (_finger) letGo(_finger);
        return;
    }
    _touchListener = listenToTouches(this, _swallow);
}

void PageView::setSwallowTouches(bool swallow) {
    _swallow = swallow;
    if (_touchListener) _touchListener->setSwallowTouches(swallow);
}

bool PageView::onTouchBegan(Touch* touch, Event*) {
    if (_finger || !touchReaches(this, touch->location())) return false;
    if (!Rect({}, getContentSize()).contains(toLocal(touch->location()))) return false;
    _finger = touch;
    _fingerMoved = false;
    return true;
}

void PageView::onTouchMoved(Touch* touch, Event*) {
    if (touch != _finger) return;
    // A small tremble does not move the pages. Once the drag has begun, each move counts, however
    // short.
    if (!_fingerMoved && touch->location().distance(touch->start()) < DRAG_DISTANCE) return;
    movePages(touch);
}

void PageView::onTouchEnded(Touch* touch, Event*) {
    if (touch == _finger) letGo(touch);
}

void PageView::onTouchCancelled(Touch* touch, Event*) {
    if (touch == _finger) letGo(touch);
}

void PageView::letGo(Touch* touch) {
    // Keeps the touch alive after _finger lets go of it, as it is still passed on.
    const RefPtr<Touch> held = touch;
    _finger = nullptr;
    // A tap without a drag leaves a running slide alone; otherwise the row settles on a page.
    if (_fingerMoved || !_scrolling) handleReleaseLogic(touch);
}

void PageView::visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags) {
    if (!isVisible()) return;
    // Cuts off the parts of neighbouring pages that stick out of the view. The clip must be popped
    // after the children are drawn.
    renderer->pushClip(Rect({}, getContentSize()), parentTransform * getNodeToParentTransform());
    Widget::visit(renderer, parentTransform, flags);
    renderer->popClip();
}

void PageView::onEnter() {
    Widget::onEnter();
    startUpdate();
}

void PageView::update(float seconds) {
    const Widget* page = getPage(_current);
    if (_scrolling && page) {
        _scrollElapsed += seconds;
        const float left = 1 - std::min(1.f, _scrollElapsed / _scrollTime);
        // The distance left shrinks with the square of the time left, so the slide slows down:
        // from 300, half the time leaves 75. scrollPages takes a step, so the present position is
        // subtracted.
        scrollPages(_scrollFrom * left * left - page->getPositionX());
        _scrolling = left > 0;
    }
    if (!_moved || _scrolling || (_finger && _fingerMoved)) return;
    // Cleared before the call, so that a scrollToPage in the callback can set it again and get its
    // own event.
    _moved = false;
    call(onPageEvent, this);
}

}  // namespace engine
