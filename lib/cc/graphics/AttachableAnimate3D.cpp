/*
 * Plays a motion by elapsed time and lets a second model follow one of its curve sets. `step`
 * turns seconds into a portion from 0 to 1; `update` applies that to the target through
 * `MotionAction` and then to the attached model. One model can be attached at a time, and
 * `detachModels`, also called by the destructor, takes it out of its parent.
 */
#include "lib/cc/graphics/AttachableAnimate3D.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "lib/Assert.h"
#include "lib/cc/graphics/EffectSprite3D.h"

namespace talvek {

AttachableAnimate3D* AttachableAnimate3D::create(Motion* motion) { return make<AttachableAnimate3D>(motion); }

AttachableAnimate3D::~AttachableAnimate3D() { detachModels(); }

void AttachableAnimate3D::setElapsed(float seconds) {
    _elapsed = seconds;
    // Otherwise the next `step` would set the time back to 0.
    _firstTick = false;
}

void AttachableAnimate3D::setDurationForce(float seconds) {
    const float whole = motion()->duration();
    // With a motion of 8 seconds, 2 seconds make a portion of 0.25. A motion without length is
    // left as it is.
    if (whole > 0) setPortion(seconds / whole);
}

float AttachableAnimate3D::getBaseHeightScale() const {
    const auto* const model = dynamic_cast<Model*>(getTarget());
    const float own = model ? model->modelHeight() : 0, base = motion()->baseHeight();
    return own > 0 && base > 0 ? own / base : 1;
}

void AttachableAnimate3D::attachModel(Model* target, const std::string& boneName) {
    if (!ASSERTED(target) || !ASSERTED(!_attachModel)) return;
    _attachModel = target;
    // Without curves the model stays attached, but `update` does not move it.
    _attachCurves = boneName.empty() ? nullptr : motion()->curves(boneName);
}

void AttachableAnimate3D::attachModel(const std::string& modelPath, const std::string& boneName) {
    attachModel(EffectSprite3D::create(modelPath), boneName);
}

void AttachableAnimate3D::detachModels() {
    if (!_attachModel) return;
    _attachModel->removeFromParent();
    _attachModel = nullptr;
    _attachCurves = nullptr;
}

void AttachableAnimate3D::forceFadeOut() {
    if (isFadingIn()) beginFadeOut();
}

void AttachableAnimate3D::step(float seconds) {
    // The first step shows the very beginning, however long the frame before it was.
    _elapsed = _firstTick ? 0 : _elapsed + seconds;
    _firstTick = false;
    // Keeps the divisions below from dividing by zero.
    const float duration = std::max(_duration, std::numeric_limits<float>::epsilon());
    const bool passed = _elapsed > _duration;
    // With a duration of 2, a time of 2.5 goes on at 0.5.
    if (passed && isLoop) _elapsed = std::fmod(_elapsed, duration);
    // `update` or `onFinished` may release the last other reference.
    const RefPtr<AttachableAnimate3D> self(this);
    update(std::clamp(_elapsed / duration, 0.f, 1.f));
    // The member is emptied before the call, so the callback can set a new one for a later pass.
    if (passed && onFinished) std::exchange(onFinished, nullptr)();
}

void AttachableAnimate3D::update(float t) {
    MotionAction::update(t);
    if (!_attachModel || !_attachCurves) return;
    if (_attachCurves->translation) _attachModel->setPosition3D(_attachCurves->translation->at(t));
    if (_attachCurves->rotation) _attachModel->setRotationQuat(_attachCurves->rotation->at(t));
    if (_attachCurves->scale) {
        const Vec3 scale = _attachCurves->scale->at(t);
        _attachModel->setScale(scale.x, scale.y);
        _attachModel->setScaleZ(scale.z);
    }
}

}  // namespace talvek
