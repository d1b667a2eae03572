#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/model/Camera.h"
#include "lib/Names.h"
#include "lib/cc/graphics/AttachableAnimate3D.h"

namespace talvek {

class DeviceMotion;

// The 3D camera of a scene. Each frame it takes its pose from a camera motion, if one plays, and adds a shake and a push.
// All that can ride on another node.
class MultiCamera : public Camera {
public:
    class Animation;
    class Shake;
    class Push;
    class Viewer;

    static MultiCamera* create();
    MultiCamera();
    ~MultiCamera() override;

    // Takes each frame's pose. At first it sets the camera's place and rotation.
    std::function<void(MultiCamera* camera, const Vec3& position, const Quaternion& rotation)> onUpdatePosture;

    // Degrees; an orthographic camera has none.
    void setFOV(float degrees) { setFieldOfView(degrees); }
    // The camera moves in this node's space; null for the world.
    void follow(SceneNode* node) { _followNode = node; }
    SceneNode* getFollowNode() const { return _followNode; }
    // The same, but the space stays where it is now.
    void followCaptured(SceneNode* node);
    void followCaptured(const Vec3& position, const Quaternion& rotation);
    // From now on one looks about by turning the device.
    void enableDeviceMotion();
    // Takes over how another camera sees, once; `syncSource` does it each frame, and nothing else then moves the camera.
    void sync(const MultiCamera* source);
    WeakPtr<MultiCamera> syncSource;

    // Made when first asked for.
    Animation* getAnimation();
    Shake* getShake();
    Push* getPush();
    // For a moment without the shake.
    void setShakeEnabled(bool enabled) { _shakeEnabled = enabled; }

    // The free view is for developers: the game never has one.
    void enabledViewer(bool) {}
    bool enabledViewer() const { return false; }
    void resetViewer(SceneNode*) {}

    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;
    Mat4 getNodeToParentTransform() const override;

private:
    std::unique_ptr<Animation> _animation;
    std::unique_ptr<Shake> _shake;
    std::unique_ptr<Push> _push;
    DeviceMotion* _deviceMotion = nullptr;
    RefPtr<SceneNode> _followNode;
    bool _shakeEnabled = true;
};

// Plays camera motions: each node of the file is a track.
class MultiCamera::Animation {
public:
    explicit Animation(MultiCamera* camera) : _camera(camera) {}

    // With a rig, the file's nodes are there to be moved, a track can loop, and it brings its field of view.
    void load(const std::string& file, bool makeRig);
    // An unknown track leaves the camera where it is.
    void play(const std::string& track, bool loop);
    void playRandom();
    // Takes the last pose of the track that plays, at once.
    void jumpToEnd();
    // The last pose holds until the next play.
    void stop() { _stopped = true; }
    void setSpeed(float speed);
    // Once, at the end of a pass. Needs a rig that plays.
    void setOnFinishedCallback(const std::function<void()>& callback);

    // Null without a rig.
    SceneNode* getNode(const std::string& name) const;
    Model* getRig() const { return _rig; }
    AttachableAnimate3D* getAnimate() const { return _animate; }
    bool isActive() const { return (_rig || _curves) && !_stopped; }
    bool isDone() const;
    // Seconds; 0 without a rig.
    float getDuration() const { return _animate ? _animate->getDuration() : 0; }
    float getElapsed() const { return _animate ? _animate->getElapsed() : 0; }
    // No file, or nothing moves in it.
    bool empty() const;

    void update(float seconds);
    const Vec3& position() const { return _position; }
    const Quaternion& rotation() const { return _rotation; }

private:
    MultiCamera* const _camera;
    Vec3 _position;
    Quaternion _rotation;
    RefPtr<Model> _rig;
    // The rig's node on which the camera rides.
    RefPtr<SceneNode> _rideNode;
    RefPtr<AttachableAnimate3D> _animate;
    RefPtr<Motion> _motion;
    // The track that plays without a rig, and its time from 0 to 1.
    const CurveSet* _curves = nullptr;
    float _time = 0;
    float _speed = 1;
    bool _stopped = true;
};

// Throws the camera from side to side, ever less.
class MultiCamera::Shake {
public:
    explicit Shake(MultiCamera* camera);
    void set(const Vec3& amplitude, float seconds);
    bool isActive() const { return _active; }
    void update(float seconds);
    const Vec3& offset() const { return _offset; }
    SceneNode* node() const { return _node; }

private:
    Vec3 _amplitude, _offset;
    float _rate = 0, _base = 0;
    int _frames = 0;
    bool _active = false;
    RefPtr<SceneNode> _node;
};

// Moves the camera towards a point, holds it there and lets it come back.
class MultiCamera::Push {
public:
    void set(const Vec3& point, float strength, float rampSeconds, float holdSeconds);
    // At once.
    void back(float rampSeconds);
    bool isIdle() const { return _state == State::Idle; }
    void update(float seconds);
    Vec3 getOffsetedPosition(const Vec3& position) const;

private:
    enum class State { Idle, Pushing, Returning };
    State _state = State::Idle;
    Vec3 _point;
    float _strength = 0, _ramp = 0, _hold = 0, _elapsed = 0;
};

}  // namespace talvek
