/*
 * Animates nodes over time: content size, clipping region, 3D moves along a line or curve, and
 * hops. `create` builds an action through `makeAction`, `startWithTarget` records the target's
 * state at that moment, and `update` sets the state for a progress `t`, where 0 is the start and 1
 * the end. The parameters are fixed at creation, so `clone` hands them to `create` again and the
 * copy takes its own start from its own target.
 */
#include "lib/cc/Actions.h"

#include <cmath>

#include "engine/draw/ClipNode.h"
#include "engine/scene/SceneNode.h"
#include "lib/Assert.h"

namespace talvek {

namespace {

// Shorter steps have no direction.
constexpr float SHORTEST_STEP = 0.001f;

// Autorelease comes before the init, so an action whose init fails is still freed by the pool
// while the caller gets null. A successful one must be retained, by running it for instance,
// before the pool drains.
template <class T, class... Arguments>
T* makeAction(const Arguments&... arguments) {
    T* const action = new T;
    action->autorelease();
    return action->initWithDuration(arguments...) ? action : nullptr;
}

// Not clamped: from a width of 100 to 200, `t` = 0.5 gives 150 and `t` = 1.2 gives 220.
Size between(const Size& start, const Size& end, float t) { return start + (end - start) * t; }

}  // namespace

// --- SizeTo

SizeTo* SizeTo::create(float seconds, const Size& end) { return makeAction<SizeTo>(seconds, end); }

bool SizeTo::initWithDuration(float seconds, const Size& end) {
    _end = end;
    return initWithDuration(seconds);
}

Action* SizeTo::clone() const { return create(_duration, _end); }

void SizeTo::startWithTarget(SceneNode* target) {
    IntervalAction::startWithTarget(target);
    if (target) _start = target->getContentSize();
}

void SizeTo::update(float t) {
    if (_target) _target->setContentSize(between(_start, _end, t));
}

// --- ClippingRegionTo

ClippingRegionTo* ClippingRegionTo::create(float seconds, const Size& end) { return makeAction<ClippingRegionTo>(seconds, end); }

bool ClippingRegionTo::initWithDuration(float seconds, const Size& end) {
    _end = end;
    return initWithDuration(seconds);
}

Action* ClippingRegionTo::clone() const { return create(_duration, _end); }

// On a node of another class the assertion fails, and `update` then does nothing because its own
// cast gives null.
void ClippingRegionTo::startWithTarget(SceneNode* target) {
    IntervalAction::startWithTarget(target);
    const auto* const clip = dynamic_cast<ClipNode*>(target);
    if (ASSERTED(clip)) _start = clip->getClippingRegion().size;
}

void ClippingRegionTo::update(float t) {
    if (auto* const clip = dynamic_cast<ClipNode*>(getTarget())) clip->setClippingRegion({{}, between(_start, _end, t)});
}

// --- Moves that face their way

void FacingMove::startWithTarget(SceneNode* target) {
    IntervalAction::startWithTarget(target);
    if (!target) return;
    _start = target->getPosition3D();
    // Read once, because `moveTo` writes the z angle with the offset added; reading it back at
    // each step would add that offset again and again.
    _roll = target->getRotation3D().z;
}

void FacingMove::moveTo(const Vec3& point, bool faceDirection) {
    if (!_target) return;
    // Measured from where the node is now, not from `_start`, so it has to be read before the
    // position changes. The node thus turns with each step, also along a curve.
    const Vec3 way = point - _target->getPosition3D();
    // Without a usable direction the node keeps the rotation it has and only moves.
    if (faceDirection && way.length() > SHORTEST_STEP) {
        // The front is +z.
        const float yaw = toDegrees(std::atan2(way.x, way.z)), climb = toDegrees(std::atan2(way.y, std::hypot(way.x, way.z)));
        // A way of (1, 0, 0) gives a yaw of 90 and no climb. A way of (0, 1, 1) gives a climb of
        // 45, which becomes -45 about x so that the front tips upwards.
        _target->setRotation3D(Vec3(-climb, yaw, _roll) + _rotationOffset);
    }
    _target->setPosition3D(point);
}

MoveToSpline* MoveToSpline::create(float seconds, const Vec3& end, const Vec3& control, bool faceDirection,
                                   const Vec3& rotationOffset) {
    return makeAction<MoveToSpline>(seconds, end, control, faceDirection, rotationOffset);
}

bool MoveToSpline::initWithDuration(float seconds, const Vec3& end, const Vec3& control, bool faceDirection,
                                    const Vec3& rotationOffset) {
    _end = end;
    _control = control;
    _faceDirection = faceDirection;
    _rotationOffset = rotationOffset;
    return initWithDuration(seconds);
}

Action* MoveToSpline::clone() const { return create(_duration, _end, _control, _faceDirection, _rotationOffset); }

// A quadratic Bézier curve made of three interpolations. At `t` = 0.5 it weighs start, control and
// end as 1/4, 1/2 and 1/4, so the node is drawn towards the control point without passing through
// it in general.
void MoveToSpline::update(float t) { moveTo(_start.lerp(_control, t).lerp(_control.lerp(_end, t), t), _faceDirection); }

MoveToFront* MoveToFront::create(float seconds, const Vec3& end, const Vec3& rotationOffset) {
    return makeAction<MoveToFront>(seconds, end, rotationOffset);
}

bool MoveToFront::initWithDuration(float seconds, const Vec3& end, const Vec3& rotationOffset) {
    _end = end;
    _rotationOffset = rotationOffset;
    return initWithDuration(seconds);
}

Action* MoveToFront::clone() const { return create(_duration, _end, _rotationOffset); }

void MoveToFront::update(float t) { moveTo(_start.lerp(_end, t), true); }

// --- Jumps

JumpBy3D* JumpBy3D::create(float seconds, const Vec3& delta, float height, int jumps) {
    return makeAction<JumpBy3D>(seconds, delta, height, jumps);
}

bool JumpBy3D::initWithDuration(float seconds, const Vec3& delta, float height, int jumps) {
    _delta = delta;
    _height = height;
    _jumps = jumps;
    return jumps >= 0 && initWithDuration(seconds);
}

Action* JumpBy3D::clone() const { return create(_duration, _delta, _height, _jumps); }
// Only the way is turned round; the hops still go upwards.
Action* JumpBy3D::reverse() const { return create(_duration, -_delta, _height, _jumps); }

void JumpBy3D::startWithTarget(SceneNode* target) {
    IntervalAction::startWithTarget(target);
    if (target) _start = _previous = target->getPosition3D();
}

void JumpBy3D::update(float t) {
    if (!_target) return;
    // The fraction of the current hop. With 2 jumps and `t` = 0.25 it is 0.5, where 4 * 0.5 * 0.5
    // = 1 gives the full height. At `t` = 1 it is back at 0, so the node lands exactly; with 0
    // jumps it stays 0 and the move is straight.
    const float hop = std::fmod(t * float(_jumps), 1.f);
    // Whatever moved the node since the last step shifts the whole path. If another action pushed
    // it by 5 along x, `_start` moves by 5 as well, and so does the landing point.
    _start += _target->getPosition3D() - _previous;
    _previous = _start + _delta * t + Vec3(0, _height * 4 * hop * (1 - hop), 0);
    _target->setPosition3D(_previous);
}

JumpTo3D* JumpTo3D::create(float seconds, const Vec3& end, float height, int jumps) {
    return makeAction<JumpTo3D>(seconds, end, height, jumps);
}

bool JumpTo3D::initWithDuration(float seconds, const Vec3& end, float height, int jumps) {
    _end = end;
    return JumpBy3D::initWithDuration(seconds, {}, height, jumps);
}

Action* JumpTo3D::clone() const { return create(_duration, _end, _height, _jumps); }

void JumpTo3D::startWithTarget(SceneNode* target) {
    // The base call has to come first: it sets `_start`, from which the distance to the end is
    // derived. Until then `_delta` is zero.
    JumpBy3D::startWithTarget(target);
    _delta = _end - _start;
}

}  // namespace talvek
