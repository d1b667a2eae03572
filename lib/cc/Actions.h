#pragma once

#include "engine/action/Action.h"
#include "engine/base/Math.h"
#include "lib/Names.h"

namespace talvek {

// The game's own actions, beside those of the engine. Only `JumpBy3D` can be reversed.

// Grows or shrinks a node's content size.
class SizeTo : public IntervalAction {
public:
    static SizeTo* create(float seconds, const Size& end);
    using IntervalAction::initWithDuration;
    virtual bool initWithDuration(float seconds, const Size& end);
    Action* clone() const override;
    void startWithTarget(SceneNode* target) override;
    void update(float t) override;

private:
    Size _start, _end;
};

// Changes how much a `ClipNode` shows, from its lower left corner.
class ClippingRegionTo : public IntervalAction {
public:
    static ClippingRegionTo* create(float seconds, const Size& end);
    using IntervalAction::initWithDuration;
    virtual bool initWithDuration(float seconds, const Size& end);
    Action* clone() const override;
    void startWithTarget(SceneNode* target) override;
    void update(float t) override;

private:
    Size _start, _end;
};

// Moves a 3D node, which may face its way. Then it is turned by the offset, in degrees.
class FacingMove : public IntervalAction {
public:
    void startWithTarget(SceneNode* target) override;

protected:
    void moveTo(const Vec3& point, bool faceDirection);
    Vec3 _start, _end, _rotationOffset;

private:
    // The node's own, about its way.
    float _roll = 0;
};

// Along a curve that is drawn towards the control point.
class MoveToSpline : public FacingMove {
public:
    static MoveToSpline* create(float seconds, const Vec3& end, const Vec3& control, bool faceDirection,
                                const Vec3& rotationOffset);
    using IntervalAction::initWithDuration;
    virtual bool initWithDuration(float seconds, const Vec3& end, const Vec3& control, bool faceDirection,
                                  const Vec3& rotationOffset);
    Action* clone() const override;
    void update(float t) override;

private:
    Vec3 _control;
    bool _faceDirection = false;
};

// Straight ahead.
class MoveToFront : public FacingMove {
public:
    static MoveToFront* create(float seconds, const Vec3& end, const Vec3& rotationOffset);
    using IntervalAction::initWithDuration;
    virtual bool initWithDuration(float seconds, const Vec3& end, const Vec3& rotationOffset);
    Action* clone() const override;
    void update(float t) override;
};

// Moves a 3D node in hops. What other actions add meanwhile is kept.
class JumpBy3D : public IntervalAction {
public:
    // Null for a negative number of jumps.
    static JumpBy3D* create(float seconds, const Vec3& delta, float height, int jumps);
    using IntervalAction::initWithDuration;
    virtual bool initWithDuration(float seconds, const Vec3& delta, float height, int jumps);
    Action* clone() const override;
    Action* reverse() const override;
    void startWithTarget(SceneNode* target) override;
    void update(float t) override;

protected:
    Vec3 _start, _previous, _delta;
    float _height = 0;
    int _jumps = 0;
};

class JumpTo3D : public JumpBy3D {
public:
    static JumpTo3D* create(float seconds, const Vec3& end, float height, int jumps);
    bool initWithDuration(float seconds, const Vec3& end, float height, int jumps) override;
    Action* clone() const override;
    Action* reverse() const override { return nullptr; }
    void startWithTarget(SceneNode* target) override;

private:
    Vec3 _end;
};

}  // namespace talvek
