#pragma once

#include "engine/event/Listeners.h"
#include "engine/event/Touch.h"
#include "engine/scene/SceneNode.h"
#include "engine/widget/Reach.h"

namespace engine {

// A window on a container that is dragged. Offsets are the container's position; until one is set or a finger moves it,
// the view shows the top (the left end of a horizontal one).
class ScrollView : public SceneNode, public TouchWindow {
public:
    enum class Direction { Vertical, Horizontal };
    // How a scroll that code begins spends its time.
    enum class Pace { Even, EaseInOut, EaseOut };

    // Null: an empty container.
    static ScrollView* create(const Size& view, SceneNode* container = nullptr);
    bool init() override;
    virtual bool init(const Size& view, SceneNode* container = nullptr);

    // Its anchor becomes (0, 0). It may be any node and may grow later.
    void setContainer(SceneNode* container);
    SceneNode* getContainer();
    // The content size of the view as a node. A changed one keeps the upper edge of what is shown in place.
    void setViewSize(const Size& size) { setContentSize(size); }
    const Size& getViewSize() const { return getContentSize(); }
    void setContentSize(const Size& size) override;

    // Clamped along the direction; the other way stays free. Needs the container's size first.
    virtual void setContentOffset(const Vec2& offset, bool animated = false);
    void scrollTo(const Vec2& offset, float seconds, Pace pace = Pace::EaseInOut);
    virtual Vec2 getContentOffset();
    // The ends along the direction: the top (or right) end and the bottom (or left) end. Across it the present offset.
    Vec2 minContainerOffset();
    Vec2 maxContainerOffset();
    // While a finger pulls the container.
    bool isDragging() const { return _dragging; }
    // Whether the present or last touch became a drag.
    bool isTouchMoved() const { return _touchMoved; }
    // Any motion without a finger.
    bool isScrolling() const { return _motion != Motion::None; }
    void stopScrolling() { _motion = Motion::None; }

    virtual void setDirection(Direction direction);
    Direction getDirection() const { return _direction; }
    // Whether a finger can pull the container past its ends. On at first.
    void setBounce(bool bounce) { _bounce = bounce; }
    bool isBounce() const { return _bounce; }
    // Off ends a drag and removes the listener; on makes a new one, above older ones of equal rank.
    void setTouchEnabled(bool enabled);
    bool isTouchEnabled() const { return _touchListener != nullptr; }
    // Off at first.
    void setSwallowTouches(bool swallow);
    // Null while touches are off.
    TouchListener* touchListener() const { return _touchListener; }

    using SceneNode::addChild;
    // Into the container.
    void addChild(SceneNode* child, int z, int tag) override;
    void addChild(SceneNode* child, int z, const std::string& name) override;
    void visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags) override;
    void onEnter() override;
    // Runs at all times on stage.
    void update(float seconds) override;

    // One finger at a time; others are refused.
    virtual bool onTouchBegan(Touch* touch, Event* event);
    virtual void onTouchMoved(Touch* touch, Event* event);
    virtual void onTouchEnded(Touch* touch, Event* event);
    virtual void onTouchCancelled(Touch* touch, Event* event);

protected:
    // As it is now, without `prepareContainer`.
    SceneNode* rawContainer() const { return _container; }
    // Called before anything reads or moves the container: lists lay out here.
    virtual void prepareContainer() {}
    // Called after the container was moved by an offset, a finger or a scroll: tables ask for cells here.
    virtual void containerMoved() {}
    // For views that work out their content anew: the start, as if no offset had been set.
    void showStart();
    // Moves container and running scroll alike, for views whose content grew at one end.
    void shiftContainer(const Vec2& distance);
    // Whether the present or last finger never went far enough for a drag, in any direction.
    bool isTap() const { return _tap; }

private:
    enum class Motion { None, RunOut, Scroll };

    float& along(Vec2& v) const { return _direction == Direction::Vertical ? v.y : v.x; }
    float along(const Vec2& v) const { return _direction == Direction::Vertical ? v.y : v.x; }
    Vec2 clamped(Vec2 offset);
    void settle();
    void place(const Vec2& offset);
    void letGo(bool thrown);
    void runOut(float seconds);
    void scroll(float seconds);

    RefPtr<SceneNode> _container;
    RefPtr<TouchListener> _touchListener;
    // Null without one. Weak, because the listener may be removed in the middle of a touch.
    WeakPtr<Touch> _finger;
    Direction _direction = Direction::Vertical;
    Motion _motion = Motion::None;
    // Points a second along the direction, and what the finger has added since the last update.
    float _speed = 0, _pulled = 0;
    // The scroll that code began.
    Vec2 _scrollFrom, _scrollEnd;
    float _scrollTime = 0, _scrollElapsed = 0;
    Pace _scrollPace = Pace::Even;
    bool _offsetSet = false;
    bool _dragging = false;
    bool _touchMoved = false;
    bool _tap = false;
    bool _bounce = true;
    bool _swallow = false;
};

}  // namespace engine
