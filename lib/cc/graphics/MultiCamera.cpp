/*
 * Builds a camera's pose anew in each update, in a fixed order: animation, posture callback,
 * shake, push, and last the device's own motion, which replaces position and rotation. The shake
 * does not touch the stored pose but enters through `getNodeToParentTransform`, where it can be
 * switched off, as does a captured place to follow. Animation, shake and push are helpers made on
 * first request, and a camera with a `syncSource` copies another one instead of running its own.
 */
#include "lib/cc/graphics/MultiCamera.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Random.h"
#include "lib/Assert.h"
#include "lib/platform/DeviceMotion.h"

namespace talvek {

namespace {

// From where one looks about by turning the device.
constexpr Vec3 DEVICE_EYE(0, 160, 0);
// A shake is over before its time, and never gets quite still until then.
constexpr float SHAKE_HASTE = 3.5f;
// The part of the amplitude that does not fade: the swing shrinks from 1 towards 0.1 and then
// stops.
constexpr float SHAKE_REST = 0.1f;

}  // namespace

MultiCamera* MultiCamera::create() { return make<MultiCamera>(); }

// The default merely takes over the pose. A replacement has to set position and rotation itself,
// or an animation does not move the camera.
MultiCamera::MultiCamera()
    : onUpdatePosture([](MultiCamera* camera, const Vec3& position, const Quaternion& rotation) {
          camera->setPosition3D(position);
          camera->setRotationQuat(rotation);
      }) {}

MultiCamera::~MultiCamera() = default;

MultiCamera::Animation* MultiCamera::getAnimation() {
    if (!_animation) _animation = std::make_unique<Animation>(this);
    return _animation.get();
}

// The shake hangs a node of its own under the camera, so this first call also adds a child.
MultiCamera::Shake* MultiCamera::getShake() {
    if (!_shake) _shake = std::make_unique<Shake>(this);
    return _shake.get();
}

MultiCamera::Push* MultiCamera::getPush() {
    if (!_push) _push = std::make_unique<Push>();
    return _push.get();
}

void MultiCamera::followCaptured(SceneNode* node) {
    _followNode = nullptr;
    if (!node) return;
    _followNode = SceneNode::create();
    // The world transform is copied into a new node, so later moves of the original do not matter.
    // Null ends the following.
    _followNode->setTransform(node->nodeToWorld());
}

void MultiCamera::followCaptured(const Vec3& position, const Quaternion& rotation) {
    _followNode = SceneNode::create();
    _followNode->setPosition3D(position);
    _followNode->setRotationQuat(rotation);
}

void MultiCamera::enableDeviceMotion() {
    if (_deviceMotion) return;
    _deviceMotion = DeviceMotion::getInstance();
    _deviceMotion->start();
}

void MultiCamera::sync(const MultiCamera* source) {
    if (!ASSERTED(source)) return;
    // The projection is copied only when the field of view differs; other differences in it go
    // unnoticed.
    if (source->fieldOfView() != fieldOfView()) copyProjection(source);
    setPosition3D(source->getPosition3D());
    setRotationQuat(source->getRotationQuat());
}

void MultiCamera::onEnter() {
    Camera::onEnter();
    startUpdate();
}

void MultiCamera::onExit() {
    Camera::onExit();
    stopUpdate();
}

void MultiCamera::update(float seconds) {
    // Comes before the test for visibility, so a hidden camera keeps in step too. Its own
    // animation, shake and push stand still meanwhile.
    if (syncSource) return sync(syncSource);
    if (!isVisible()) return;

    Vec3 position = getPosition3D();
    Quaternion rotation = getRotationQuat();
    if (_animation && _animation->isActive()) {
        _animation->update(seconds);
        position = _animation->position();
        rotation = _animation->rotation();
    }
    if (ASSERTED(onUpdatePosture)) call(onUpdatePosture, this, position, rotation);
    if (_shake && _shake->isActive()) _shake->update(seconds);
    if (_push && !_push->isIdle()) {
        _push->update(seconds);
        setPosition3D(_push->getOffsetedPosition(getPosition3D()));
    }
    if (_deviceMotion) {
        setPosition3D(DEVICE_EYE);
        setRotationQuat(_deviceMotion->getQuat());
    }
}

Mat4 MultiCamera::getNodeToParentTransform() const {
    Mat4 transform = Camera::getNodeToParentTransform();
    // Multiplied from the right, the shake acts in the camera's own space; the followed place,
    // from the left, carries the whole pose. A finished shake leaves its node displaced, hence the
    // question whether it is active.
    if (_shake && _shake->isActive() && _shakeEnabled) transform = transform * _shake->node()->getNodeToParentTransform();
    return _followNode ? _followNode->nodeToWorld() * transform : transform;
}

// --- Animation

void MultiCamera::Animation::load(const std::string& file, bool makeRig) {
    // These belong to the old rig and motion and must not outlast them. The camera does not move
    // before `play`.
    _animate = nullptr;
    _rideNode = nullptr;
    _curves = nullptr;
    _rig = makeRig ? Model::create(file) : nullptr;
    _motion = Motion::load(file);
}

void MultiCamera::Animation::play(const std::string& track, bool loop) {
    // With a rig, the motion moves the whole model and the camera rides on the node named like the
    // track. Without one, the track's curves are read directly, and `loop` has no effect: they
    // stop at their last key.
    if (_rig && _motion) {
        if (!_animate) _animate = AttachableAnimate3D::create(_motion);
        _animate->isLoop = loop;
        _animate->startWithTarget(_rig);
        _animate->setSpeed(_speed);
        _animate->setElapsed(0);
        _rideNode = _rig->findNode(track);
        if (_rideNode) _camera->setFOV(_rig->fieldOfView(track));
    } else {
        _curves = _motion ? _motion->curves(track) : nullptr;
        _time = 0;
    }
    // For a track that does not move the camera.
    if (_rig && !_rideNode) {
        // The present pose is kept as the animation's own, so that updates do not throw the camera
        // to an old place.
        _position = _camera->getPosition3D();
        _rotation = _camera->getRotationQuat();
    }
    _stopped = false;
    // Takes on the first pose at once instead of in the next frame.
    _camera->update(0);
}

void MultiCamera::Animation::playRandom() {
    if (empty()) return;
    const std::vector<std::string> tracks = _motion->names();
    // The cast makes a negative random number a large positive one, so the index stays in range.
    // An empty list, which would divide by zero, is excluded above.
    play(tracks[size_t(randomInt()) % tracks.size()], false);
}

void MultiCamera::Animation::jumpToEnd() {
    if (_animate) _animate->setElapsed(_animate->getDuration());
    // Curve time is a share of the motion's duration, so 1 is its end. The update then cuts it to
    // the last translation key.
    if (_curves) _time = 1;
    _camera->update(0);
}

void MultiCamera::Animation::setSpeed(float speed) {
    _speed = speed;
    if (_animate) _animate->setSpeed(speed);
}

void MultiCamera::Animation::setOnFinishedCallback(const std::function<void()>& callback) {
    // Only a rig has this object, and only from the first `play` on. `load` drops it together with
    // its callback.
    if (ASSERTED(_animate)) _animate->onFinished = callback;
}

SceneNode* MultiCamera::Animation::getNode(const std::string& name) const { return _rig ? _rig->findNode(name) : nullptr; }

bool MultiCamera::Animation::isDone() const {
    if (_animate) return _animate->isDone();
    // A track without translation never counts as done; with neither rig nor curves there is
    // nothing to wait for.
    if (_curves) return _curves->translation && _time >= _curves->translation->lastKey();
    return true;
}

bool MultiCamera::Animation::empty() const { return !_motion || _motion->names().empty(); }

void MultiCamera::Animation::update(float seconds) {
    // Its end may load the next one.
    if (const RefPtr<AttachableAnimate3D> animate = _animate) animate->step(seconds);
    if (_curves) {
        // Seconds become a share of the duration: 0.5 seconds of a motion of 2 at speed 2 add 0.5.
        // A duration of 0 leaves the time alone.
        if (_motion->duration() > 0) _time += seconds / _motion->duration() * _speed;
        if (_curves->translation) {
            _time = std::min(_time, _curves->translation->lastKey());
            _position = _curves->translation->at(_time);
        }
        if (_curves->rotation) _rotation = _curves->rotation->at(_time);
    } else if (_rideNode) {
        _rideNode->nodeToWorld().decompose(nullptr, &_rotation, &_position);
    }
}

// --- Shake

MultiCamera::Shake::Shake(MultiCamera* camera) : _node(SceneNode::create()) { camera->addChild(_node); }

void MultiCamera::Shake::set(const Vec3& amplitude, float seconds) {
    _amplitude = amplitude;
    _rate = 1 / seconds;
    _base = 1;
    _frames = 0;
    // A time of 0 or less starts no shake, so the rate worked out from it is not used.
    _active = seconds > 0;
}

void MultiCamera::Shake::update(float seconds) {
    if (!_active) {
        _offset = {};
        return;
    }
    ++_frames;
    // Falls from 1 to 0 in `seconds` / 3.5: a shake set to 3.5 seconds is over after 1.
    _base -= seconds * SHAKE_HASTE * _rate;
    if (_base <= 0) _active = false;
    // Changes sides with each update, so the frame rate sets the pace of the trembling.
    const float side = _frames % 2 ? -1.f : 1.f;
    // The fifth power makes the swing die down fast: at a base of 0.5 the share is 0.1 + 0.9 *
    // 0.03125, about 0.13.
    const float share = side * (SHAKE_REST + (1 - SHAKE_REST) * std::pow(_base, 5.f));
    _offset = {_amplitude.x * share, _amplitude.y * share, 0};
    if (!ASSERTED(_node->getParent()) || !_active) return;
    Quaternion rotation;
    _node->nodeToWorld().decompose(nullptr, &rotation, nullptr);
    _node->setPosition3D(rotation.rotate(_offset));
}

// --- Push

void MultiCamera::Push::set(const Vec3& point, float strength, float rampSeconds, float holdSeconds) {
    _point = point;
    _strength = strength;
    _ramp = rampSeconds;
    _hold = holdSeconds;
    _elapsed = 0;
    _state = State::Pushing;
}

// Starts the way back without waiting for the hold to end, with a ramp time of its own.
void MultiCamera::Push::back(float rampSeconds) {
    _ramp = rampSeconds;
    _elapsed = 0;
    _state = State::Returning;
}

void MultiCamera::Push::update(float seconds) {
    if (_state == State::Idle) return;
    _elapsed += seconds;
    // With a ramp of 0.5 and a hold of 1, the push is full at 0.5, turns back at 1.5 and is over
    // at 2. The way back takes as long as the way there.
    if (_state == State::Pushing && _elapsed >= _ramp + _hold) {
        _state = State::Returning;
        _elapsed = 0;
    } else if (_state == State::Returning && _elapsed >= _ramp) {
        _state = State::Idle;
        _elapsed = 0;
    }
}

Vec3 MultiCamera::Push::getOffsetedPosition(const Vec3& position) const {
    if (_state == State::Idle) return position;
    // A ramp of 0 means full strength at once, and avoids the division.
    float share = _ramp > 0 ? std::min(_elapsed / _ramp, 1.f) : 1;
    if (_state == State::Returning) share = 1 - share;
    // The strength is a distance, not a share of the way: with 2 and half the ramp gone, the
    // camera is 1 nearer to the point. A negative strength moves it away.
    return position + (_point - position).normalized() * share * _strength;
}

}  // namespace talvek
