/*
 * Shows with a bar and a background how much of a scroll view is in sight, in two ways. ScrollBar
 * compares the view's height with its content's in each update, and hides, stretches and moves the
 * bar to match. UIScrollBar measures once, in the first layout that finds a bar, and its updates
 * then only move it. Both add themselves to the view's parent, and so can place their pictures by
 * the view's own position.
 */
#include "lib/cc/ScrollBar.h"

#include <algorithm>

#include "engine/scene/Engine.h"
#include "lib/Assert.h"

namespace talvek {

namespace {

// Above and below, in points of the pictures.
constexpr float INSET = 2;
// Of the view's height, for a bar that is pressed together because the content is pulled past its end.
constexpr float SHORTEST = 0.05f;

// A static inside a function is built at its first use, so the path can be set at any time, even
// while other statics are still being built.
std::string& backgroundPath() {
    static std::string path;
    return path;
}

std::string& barPath() {
    static std::string path;
    return path;
}

NineSliceSprite* createSprite(const std::string& path) {
    NineSliceSprite* const sprite = NineSliceSprite::create(path);
    sprite->setInsets(0, INSET, 0, INSET);
    return sprite;
}

// Along the view's right edge, as high as the view.
NineSliceSprite* createBackground(const std::string& path, const ScrollView* view) {
    NineSliceSprite* const sprite = createSprite(path);
    const float width = sprite->getContentSize().width;
    sprite->setPreferredSize({width, view->getContentSize().height});
    sprite->setAnchor({0, 0});
    sprite->setPosition(view->getPosition() + Vec2(view->getContentSize().width - width, 0));
    return sprite;
}

// The first call finds no old child. Later ones take it out of the parent before its reference is
// overwritten.
void replaceChild(SceneNode* parent, RefPtr<NineSliceSprite>& child, NineSliceSprite* next) {
    if (child) child->removeFromParent();
    child = next;
    parent->addChild(next);
}

}  // namespace

void ScrollBar::setDefaultPath(const std::string& background, const std::string& bar) {
    backgroundPath() = background;
    barPath() = bar;
}

bool ScrollBar::init(ScrollView* view) {
    if (!SceneNode::init() || !ASSERTED(view && view->getParent())) return false;
    _view = view;
    view->getParent()->addChild(this);
    // Follows addChild because setTexture asks for the bar's world position, which depends on the
    // nodes above it.
    setTexture(backgroundPath(), barPath());
    return true;
}

void ScrollBar::setTexture(const std::string& background, const std::string& bar) {
    replaceChild(this, _background, createBackground(background, _view));
    replaceChild(this, _bar, createSprite(bar));
    _bar->setAnchor({1, 0});
    _bar->setPositionX(_view->getPositionX() + _view->getContentSize().width);

    // The anchor is on the bar's right edge, so its world x is where it ends. If that is 1000 in a
    // window 960 wide, the excess is 40 and both pictures move left by 40.
    const float excess = _bar->getWorldPosition().x - Engine::getInstance()->windowSize().width;
    if (excess > 0) {
        _bar->setPositionX(_bar->getPositionX() - excess);
        _background->setPositionX(_background->getPositionX() - excess);
    }
    updateContent();
}

void ScrollBar::onEnter() {
    SceneNode::onEnter();
    startUpdate();
}

void ScrollBar::update(float) {
    // The reference in _view keeps the view alive after it has left its parent, so it can still be
    // asked here.
    if (_view->getParent())
        updateContent();
    else
        removeFromParent();
}

void ScrollBar::updateContent() {
    const float height = _view->getContentSize().height;
    const float contentHeight = _view->getContainer()->getContentSize().height;
    const bool isNeeded = height < contentHeight;
    _bar->setVisible(isNeeded);
    _background->setVisible(isNeeded);
    // From here on the content is higher than the view, so the division below never has a zero
    // divisor.
    if (!isNeeded) return;

    // 1 with the top in sight, 0 with the bottom, beyond them while the content is pulled past its ends.
    const float place = -_view->getContentOffset().y / (contentHeight - height);
    // With a view of 400 and content of 1000 the bar is 160 long and has 240 to travel. An offset
    // of -600 gives place 1 and puts its top at the view's top. Pulled on to -720, place is 1.2:
    // the length falls from 0.4 to 0.2, or 80 points, and the top stays where it was.
    const float shown = std::clamp(place, 0.f, 1.f);
    float length = height / contentHeight;
    if (place != shown) length = std::max(length - std::abs(place - shown), SHORTEST);
    _bar->setPreferredSize({_bar->getPreferredSize().width, length * height});
    _bar->setPositionY(_view->getPositionY() + (height - length * height) * shown);
}

// --- Bars of lists.

bool UIScrollBar::init(ScrollView* view, Direction direction) {
    if (!Widget::init() || !ASSERTED(view && view->getParent())) return false;
    if (!ASSERTED(direction == Direction::VERTICAL)) return false;
    _view = view;
    view->getParent()->addChild(this);
    return true;
}

void UIScrollBar::setTexture(const std::string& background, const std::string& bar) {
    replaceChild(this, _background, createBackground(background, _view));
    replaceChild(this, _bar, createSprite(bar));
    _bar->setAnchor({1, 1});
}

void UIScrollBar::doLayout() {
    Widget::doLayout();
    if (!_layoutPending || !_bar) return;
    _layoutPending = false;
    const Size& size = _view->getContentSize();
    // The lower limit of 1 avoids a division by zero for an empty list, whose ratio then comes out
    // large and removes the pictures.
    _ratio = size.height / std::max(_view->getContainer()->getContentSize().height, 1.f);
    if (_ratio >= 1) {
        _background->removeFromParent();
        _bar->removeFromParent();
        return;
    }
    _bar->setPreferredSize({_bar->getPreferredSize().width, _ratio * size.height});
    _basePosition = _view->getPosition() + Vec2(size.width, size.height);
    _bar->setPosition(_basePosition);
    _startPosition = _view->minContainerOffset();
    startUpdate();
}

void UIScrollBar::update(float) {
    // The bar hangs from its top right corner. With a view of 400, content of 1000 and a start at
    // -600, an offset of 0 gives -600 * 0.4 = -240, so the bar's 160 points end at the view's
    // bottom. Past the ends it stops and keeps its length.
    const Vec2 moved = (_startPosition - _view->getContentOffset()) * _ratio;
    const float bottom = _view->getPositionY(), top = bottom + _view->getContentSize().height;
    const float lowest = bottom + _bar->getContentSize().height;
    _bar->setPosition(_basePosition.x + moved.x, std::clamp(_basePosition.y + moved.y, lowest, top));
}

}  // namespace talvek
