/*
 * Steers an eye around a target by touches and held keys. Gestures end in `rotate`, `move` and
 * `zoom`, which change the angles, the target and the distance; `update` then places the eye that
 * distance behind the target, so its position follows only at the next `update`. The listeners
 * hold `this` and stay until the next `setup`, which the destructor calls with null.
 */
#include "lib/cc/graphics/CameraViewer.h"

#include <algorithm>
#include <cmath>

#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"

namespace talvek {

namespace {

constexpr float FIRST_DISTANCE = 1000, LEAST_DISTANCE = 200;
constexpr float FIRST_PITCH = -30;
// At these distances an amount is as many units of the world.
constexpr float MOVE_DISTANCE = 300, ZOOM_DISTANCE = 500;
// For each point of a finger's way.
constexpr float TURN_RATE = 0.4f, KEY_MOVE_RATE = -0.6f, KEY_ZOOM_RATE = 5, MOVE_RATE = -0.3f, PINCH_RATE = -3;

// Names without a number count on from the one before, so `RIGHT_ALT` is 17. A new name in between
// would shift those after it.
enum Key { LEFT_SHIFT = 12, RIGHT_SHIFT, LEFT_CTRL, RIGHT_CTRL, LEFT_ALT, RIGHT_ALT, HYPER = 19 };

Vec2 wayOf(const Touch* touch) { return touch->location() - touch->previous(); }

// The sum of the distances from their middle.
float spreadOf(const std::vector<Vec2>& points) {
    // For two points 10 apart, each is 5 from the middle, and the sum is 10 again.
    Vec2 sum;
    for (const Vec2& point : points) sum = sum + point;
    float spread = 0;
    for (const Vec2& point : points) spread += point.distance(sum / float(points.size()));
    return spread;
}

}  // namespace

void MultiCamera::Viewer::setup(const SceneNode* node) {
    for (const auto& listener : std::exchange(_listeners, {})) Engine::getInstance()->dispatcher()->remove(listener);
    _fingers.clear();
    // Without listeners no release is heard, so a key held now would otherwise seem held for good.
    _heldKeys.clear();
    if (!node) return;
    _distance = FIRST_DISTANCE;
    _angles = node->getRotation3D();
    // Turns nothing, but computes `_rotation` from the new angles, which `forward` needs in the
    // next line.
    rotate({});
    // With the target this far ahead, the first `update` puts the eye just where the node stands.
    _target = node->getPosition3D() + forward() * _distance;
    listen();
}

void MultiCamera::Viewer::listen() {
    TouchListener* const touches = TouchListener::create();
    touches->onTouchBegan = [this](Touch* touch, Event*) {
        _fingers.emplace_back(touch);
        // When one of two fingers lifts, this stays at 2 and `followFingers` ignores the one left,
        // so the view does not jump into a turn. The next touch sets the count anew.
        _mostFingers = _fingers.size();
        return true;
    };
    touches->onTouchMoved = [this](Touch* touch, Event*) { followFingers(touch); };
    touches->onTouchEnded = touches->onTouchCancelled = [this](Touch* touch, Event*) {
        _fingers.erase(std::remove(_fingers.begin(), _fingers.end(), touch), _fingers.end());
    };
    KeyListener* const keys = KeyListener::create();
    keys->onPressed = [this](int key, Event*) { _heldKeys.insert(key); };
    keys->onReleased = [this](int key, Event*) { _heldKeys.erase(key); };
    _listeners.emplace_back(touches);
    _listeners.emplace_back(keys);
    for (const auto& listener : _listeners) Engine::getInstance()->dispatcher()->add(listener);
}

void MultiCamera::Viewer::reset(const SceneNode* node) {
    _angles = {};
    _distance = FIRST_DISTANCE;
    rotate({FIRST_PITCH, 0});
    _target = node ? node->getPosition3D() : Vec3();
}

void MultiCamera::Viewer::update(float) { _eye = _target - forward() * _distance; }

void MultiCamera::Viewer::rotate(const Vec2& degrees) {
    // Keeps the angle between -180 and 180: 170 and 20 more give -170.
    _angles.x = std::remainder(_angles.x + degrees.x, 360.f);
    _angles.y = std::remainder(_angles.y + degrees.y, 360.f);
    _rotation = Quaternion::fromEuler(_angles);
}

// The way is along the eye's own axes. At a distance of 600, an amount of 1 moves the target by 2.
void MultiCamera::Viewer::move(const Vec2& amount) { _target += _rotation.rotate(Vec3(amount) * (_distance / MOVE_DISTANCE)); }

void MultiCamera::Viewer::zoom(float amount) {
    // At a distance of 1000, an amount of 50 adds 100.
    _distance += _distance / ZOOM_DISTANCE * amount;
    if (_distance >= LEAST_DISTANCE) return;
    // A distance of 150 becomes 200 and the target goes 50 ahead, so the eye keeps its place and
    // can travel on past the old target.
    _target += forward() * (LEAST_DISTANCE - _distance);
    _distance = LEAST_DISTANCE;
}

// Fingers are told one by one, so each adds its own part of the gesture.
void MultiCamera::Viewer::followFingers(const Touch* moved) {
    if (_fingers.size() != _mostFingers) return;
    const Vec2 way = wayOf(moved);
    if (_fingers.size() == 1) return followFinger(way);
    // A finger at rest, or one going the opposite way on either axis, makes the gesture a pinch.
    const bool goTogether = std::all_of(_fingers.begin(), _fingers.end(), [way](const Touch* finger) {
        const Vec2 other = wayOf(finger);
        return other != Vec2() && other.x * way.x >= 0 && other.y * way.y >= 0;
    });
    if (goTogether) return move(way * MOVE_RATE);
    std::vector<Vec2> now, before;
    for (const Touch* const finger : _fingers) {
        now.push_back(finger->location());
        // Only the moved finger is set back; the others add their own steps when they are
        // reported. If two fingers go from 10 to 12 apart, the amount is 2 * -3 = -6, which brings
        // the eye nearer.
        before.push_back(finger == moved ? finger->previous() : finger->location());
    }
    zoom((spreadOf(now) - spreadOf(before)) * PINCH_RATE);
}

void MultiCamera::Viewer::followFinger(const Vec2& way) {
    // Shift counts only together with one of these keys; alone it still turns the view.
    if (!isHeld({LEFT_CTRL, RIGHT_CTRL, LEFT_ALT, RIGHT_ALT, HYPER}))
        rotate(Vec2(way.y, -way.x) * TURN_RATE);
    else if (isHeld({LEFT_SHIFT, RIGHT_SHIFT}))
        move(way * KEY_MOVE_RATE);
    else
        zoom(way.y * KEY_ZOOM_RATE);
}

bool MultiCamera::Viewer::isHeld(std::initializer_list<int> keys) const {
    return std::any_of(keys.begin(), keys.end(), [this](int key) { return _heldKeys.count(key) > 0; });
}

}  // namespace talvek
