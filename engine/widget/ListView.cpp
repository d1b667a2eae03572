/*
 * Stacks rows in a scrolled container and reports taps on them. Adding, removing or resizing a row
 * lays nothing out by itself: prepareContainer later compares margin, width, row count and heights
 * with those of the last layout and does the work if one differs. Touches go to ScrollView first,
 * then to the intercept hook, and a tap is finally matched against the rows.
 */
#include "engine/widget/ListView.h"

#include <algorithm>

#include "engine/draw/Renderer.h"

namespace engine {

namespace {
// Holds the rows. Those more than a view's height away are left out of the drawing: only what hangs over so far could
// show, and a long list costs no more than a short one.
class Rows : public SceneNode {
public:
    void visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags) override {
        if (!isVisible()) return;
        const Mat4 transform = parentTransform * getNodeToParentTransform();
        const float view = getParent()->getContentSize().height;
        // In the container's own space the view covers -y to -y + view, and one view height is
        // added on both sides. With a view of 400 and the container at -1000, 1000 to 1400 is seen
        // and rows from 600 to 1800 are kept.
        const float low = -getPositionY() - view;
        const float high = low + 3 * view;
        for (const auto& row : getChildren()) {
            const float y = row->getPositionY(), height = row->getContentSize().height;
            // The position may be any anchor point of the row, so a whole height is allowed for in
            // both directions.
            if (row->getParent() != this || y - height > high || y + height < low) continue;
            renderer->select(row->getCameraMask());
            row->visit(renderer, transform, flags);
        }
    }
};
}  // namespace

ListView* ListView::create() { return make<ListView>(); }

bool ListView::init() {
    if (!ScrollView::init({}, make<Rows>())) return false;
    setSwallowTouches(true);
    return true;
}

void ListView::pushBackCustomItem(Widget* row) {
    if (!row) return;
    _rows.emplace_back(row);
    // No row is so high: one that replaces another of its height needs its place too.
    _heights.assign(1, -1);
    addChild(row);
}

Widget* ListView::item(int index) const {
    return index >= 0 && index < static_cast<int>(_rows.size()) ? _rows[index].get() : nullptr;
}

void ListView::removeItem(int index) {
    // Holds the row after its entry is erased, so that it can still be taken from its parent. An
    // index outside the list gives null and changes nothing.
    const RefPtr<Widget> row = item(index);
    if (!row) return;
    _rows.erase(_rows.begin() + index);
    row->removeFromParent();
}

void ListView::removeAllItems() {
    // Emptied before the rows leave, so that code run by their removal finds a list without them.
    // The clear is needed because a moved-from vector has no promised content.
    const auto rows = std::move(_rows);
    _rows.clear();
    for (const auto& row : rows) row->removeFromParent();
}

void ListView::prepareContainer() {
    SceneNode* container = rawContainer();
    const float width = getContentSize().width;
    const auto isLaid = [&] {
        if (_margin != _laidMargin || _rows.size() != _heights.size()) return false;
        if (container->getContentSize().width != width) return false;
        return std::equal(_rows.begin(), _rows.end(), _heights.begin(),
                          [](const RefPtr<Widget>& row, float height) { return row->getContentSize().height == height; });
    };
    if (isLaid()) return;

    _laidMargin = _margin;
    _heights.clear();
    // Margins lie between rows, so there is one fewer than rows; the check for an empty list keeps
    // the unsigned subtraction from wrapping. Three rows of 40 with margin 10 make 140.
    float total = _rows.empty() ? 0 : _margin * static_cast<float>(_rows.size() - 1);
    for (const auto& row : _rows) {
        _heights.push_back(row->getContentSize().height);
        total += _heights.back();
    }
    // The y axis points up, so the first row starts at the total height. In that example the lower
    // edges come to 100, 50 and 0.
    float top = total;
    for (const auto& row : _rows) {
        const Vec2 corner(0, top - row->getContentSize().height);
        row->setPosition(row->isAnchorIgnored() ? corner : corner + row->getAnchorInPoints());
        top = corner.y - _margin;
    }
    // The container grows upward from its lower edge, so it is moved down by the growth to hold
    // the upper edge still. From 140 to 190 the shift is -50.
    const float growth = total - container->getContentSize().height;
    container->setContentSize({width, total});
    shiftContainer({0, -growth});
}

void ListView::scrollToPercent(float percent, float seconds) {
    // The smallest offset shows the top, as the container is then furthest down. Between -600 and
    // 0, 25 percent gives -450.
    const Vec2 top = minContainerOffset();
    const Vec2 bottom = maxContainerOffset();
    scrollTo(top.lerp(bottom, std::clamp(percent, 0.f, 100.f) / 100), seconds, Pace::Even);
}

void ListView::scrollToItem(int index, float seconds) {
    // Rows added or resized since the last layout do not have their places yet.
    forceLayout();
    const Widget* row = item(index);
    if (!row) return;
    // The position is that of the anchor point unless the anchor is ignored, so the anchor's
    // height is taken off.
    const float lowerEdge = row->getPositionY() - (row->isAnchorIgnored() ? 0 : row->getAnchorInPoints().y);
    scrollTo({getContentOffset().x, -lowerEdge}, seconds, Pace::EaseInOut);
}

bool ListView::onTouchBegan(Touch* touch, Event* event) {
    if (!ScrollView::onTouchBegan(touch, event)) return false;
    interceptTouchEvent(TouchPhase::Began, this, touch);
    return true;
}

void ListView::onTouchMoved(Touch* touch, Event* event) {
    ScrollView::onTouchMoved(touch, event);
    if (isDragging()) interceptTouchEvent(TouchPhase::Moved, this, touch);
}

void ListView::onTouchEnded(Touch* touch, Event* event) {
    // The hook and the callback may release the list, and members are still read after them.
    const RefPtr<ListView> self = this;
    ScrollView::onTouchEnded(touch, event);
    interceptTouchEvent(TouchPhase::Ended, this, touch);
    if (!isTap()) return;
    // Rows are matched in the container's space, where their bounding boxes lie. A tap in the
    // margin between two rows hits none.
    const Vec2 point = getContainer()->toLocal(touch->location());
    const auto isHit = [&](const RefPtr<Widget>& row) {
        return row->isTouchEnabled() && row->isVisible() && row->boundingBox().contains(point);
    };
    const auto row = std::find_if(_rows.begin(), _rows.end(), isHit);
    if (row == _rows.end()) return;
    // Stored before the call, so that the callback can ask selectedIndex; the iterator is not used
    // afterwards, as the callback may empty the list.
    _selected = static_cast<int>(row - _rows.begin());
    call(onItemSelected, this, _selected);
}

void ListView::onTouchCancelled(Touch* touch, Event* event) {
    ScrollView::onTouchCancelled(touch, event);
    interceptTouchEvent(TouchPhase::Cancelled, this, touch);
}

}  // namespace engine
