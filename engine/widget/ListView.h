#pragma once

#include <functional>
#include <vector>

#include "engine/event/EventDispatcher.h"
#include "engine/widget/ScrollView.h"
#include "engine/widget/Widget.h"

namespace engine {

// Rows that all exist, top to bottom. They are laid out before the list is drawn and before any call that reads or moves
// the container; whatever changes in height, the upper edge of what is shown stays in place.
class ListView : public ScrollView {
public:
    enum class Gravity { Top };

    static ListView* create();
    bool init() override;

    void pushBackCustomItem(Widget* row);
    const std::vector<RefPtr<Widget>>& items() const { return _rows; }
    // Null outside.
    Widget* item(int index) const;
    void removeItem(int index);
    void removeAllItems();
    // Between rows. 0 at first.
    void setItemMargin(float points) { _margin = points; }
    float getItemMargin() const { return _margin; }
    // Rows lie at the top; there is no other way.
    void setGravity(Gravity) {}
    // After these two the rows' own positions are right.
    void forceLayout() { prepareContainer(); }
    void requestRefreshView() { prepareContainer(); }

    // 0 is the top, 100 the bottom; at even speed.
    void scrollToPercent(float percent, float seconds);
    // The row's lower edge comes to the view's lower edge, but never above the top.
    void scrollToItem(int index, float seconds);

    // A tap without drag on a row whose touch is enabled. It may empty the list.
    std::function<void(ListView*, int index)> onItemSelected;
    // -1 before the first tap.
    int selectedIndex() const { return _selected; }

    bool onTouchBegan(Touch* touch, Event* event) override;
    void onTouchMoved(Touch* touch, Event* event) override;
    void onTouchEnded(Touch* touch, Event* event) override;
    void onTouchCancelled(Touch* touch, Event* event) override;

protected:
    // Told of every touch event that the list takes; of moves only once the drag has begun.
    virtual void interceptTouchEvent(TouchPhase, SceneNode* /*sender*/, Touch*) {}
    void prepareContainer() override;

private:
    std::vector<RefPtr<Widget>> _rows;
    // As laid out last.
    std::vector<float> _heights;
    float _laidMargin = 0;
    float _margin = 0;
    int _selected = -1;
};

}  // namespace engine
