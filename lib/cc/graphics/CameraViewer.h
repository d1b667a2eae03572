#pragma once

#include <set>
#include <vector>

#include "engine/event/Listeners.h"
#include "lib/cc/graphics/MultiCamera.h"

namespace talvek {

// For developers: an eye that circles a target, steered by fingers, or by one finger and keys.
class MultiCamera::Viewer {
public:
    Viewer() = default;
    Viewer(const Viewer&) = delete;
    ~Viewer() { setup(nullptr); }

    // Begins where the node stands and looks, and listens from now on. Null ends the listening.
    void setup(const SceneNode* node);
    // Looks down on the node, or on the origin.
    void reset(const SceneNode* node);
    void update(float seconds);

    // Degrees about the x and y axes.
    void rotate(const Vec2& degrees);
    // Sideways and up; the further from the target, the more.
    void move(const Vec2& amount);
    // Positive is away. Close to the target, that is pushed ahead.
    void zoom(float amount);

    const Vec3& eye() const { return _eye; }
    const Quaternion& rotation() const { return _rotation; }

private:
    Vec3 forward() const { return _rotation.rotate({0, 0, -1}); }
    void listen();
    void followFingers(const Touch* moved);
    void followFinger(const Vec2& way);
    bool isHeld(std::initializer_list<int> keys) const;

    Vec3 _eye, _target, _angles;
    Quaternion _rotation;
    float _distance = 0;
    std::set<int> _heldKeys;
    std::vector<RefPtr<Touch>> _fingers;
    // Of the present gesture.
    size_t _mostFingers = 0;
    std::vector<RefPtr<Listener>> _listeners;
};

}  // namespace talvek
