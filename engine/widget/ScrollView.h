#pragma once

#include "engine/event/Listeners.h"
#include "engine/event/Touch.h"
#include "engine/scene/SceneNode.h"

namespace engine {

// A window on a container that is dragged. Offsets are the container's position; until one is set, the view shows the
// top (the left end of a horizontal one).
class ScrollView : public SceneNode {
public:
    enum class Direction { Vertical, Horizontal };

    // Null: an empty container.
    static ScrollView* create(const Size& view, SceneNode* container = nullptr);
    bool init() override;
    virtual bool init(const Size& view, SceneNode* container = nullptr);

    // Its anchor becomes (0, 0). It may be any node and may grow later.
    void setContainer(SceneNode* container);
    SceneNode* getContainer() const { return _container; }
    // The content size of the view as a node.
    void setViewSize(const Size& size) { setContentSize(size); }
    const Size& getViewSize() const { return getContentSize(); }
    void setContentSize(const Size& size) override;

    // Clamped along the direction; the other way stays free.
    virtual void setContentOffset(const Vec2& offset, bool animated = false);
    void scrollTo(const Vec2& offset, float seconds);
    virtual Vec2 getContentOffset();
    // The top (or right) end and the bottom (or left) end.
    Vec2 minContainerOffset();
    Vec2 maxContainerOffset();
    bool isDragging() const { return _dragging; }
    bool isTouchMoved() const { return _touchMoved; }
    // Any motion without a finger.
    bool isScrolling() const { return _scrolling; }
    void stopScrolling();

    void setDirection(Direction direction);
    Direction getDirection() const { return _direction; }
    void setBounce(bool bounce) { _bounce = bounce; }
    bool isBounce() const { return _bounce; }
    // Off ends a drag and removes the listener; on makes a new one, above older ones of equal rank.
    void setTouchEnabled(bool enabled);
    bool isTouchEnabled() const { return _touchListener != nullptr; }
    // Off at first.
    void setSwallowTouches(bool swallow);
    TouchListener* touchListener() const { return _touchListener; }

    using SceneNode::addChild;
    // Into the container.
    void addChild(SceneNode* child, int z, int tag) override;
    void addChild(SceneNode* child, int z, const std::string& name) override;
    void visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags) override;
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;

    virtual bool onTouchBegan(Touch* touch, Event* event);
    virtual void onTouchMoved(Touch* touch, Event* event);
    virtual void onTouchEnded(Touch* touch, Event* event);
    virtual void onTouchCancelled(Touch* touch, Event* event);

protected:
    // Called before anything reads or moves the container: lists lay out here.
    virtual void prepareContainer() {}
    // Called after the container has moved: tables ask for cells here.
    virtual void containerMoved() {}
    // For views that work out their place anew: the top, as if no offset had been set.
    void showStart();

private:
    Vec2 clamped(const Vec2& offset);
    void place(const Vec2& offset);
    void release(Touch* touch);

    RefPtr<SceneNode> _container;
    RefPtr<TouchListener> _touchListener;
    Touch* _finger = nullptr;
    Direction _direction = Direction::Vertical;
    // Points a second, while it runs out by itself.
    Vec2 _speed;
    // A scroll that code began: from, to, seconds in all, seconds gone.
    Vec2 _scrollFrom, _scrollEnd;
    float _scrollTime = 0, _scrollElapsed = 0;
    double _lastMove = 0;
    bool _offsetSet = false;
    bool _dragging = false;
    bool _touchMoved = false;
    bool _scrolling = false;
    bool _bounce = true;
    bool _swallow = false;
};

}  // namespace engine
