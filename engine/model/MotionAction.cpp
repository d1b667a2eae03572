/*
 * Starts a motion on a model and shifts the weight from the motion that ran there to the new one.
 * The model's `_running` and `_entering` hold that state: a newcomer enters with weight 0, each
 * `update` raises it while the running one gets the rest, and at 1 `beginFadeOut` makes it the
 * running one. An update on a model ends by telling it, through `motionChanged`, that the motion
 * has moved on.
 */
#include "engine/model/MotionAction.h"

#include <algorithm>

#include "engine/model/Model.h"

namespace engine {

MotionAction* MotionAction::create(Motion* motion) { return make<MotionAction>(motion); }

bool MotionAction::init(Motion* motion) {
    if (!motion || !initWithDuration(motion->duration())) return false;
    _motion = motion;
    return true;
}

MotionAction::~MotionAction() {
    if (_model) _model->motionEnds(this);
}

void MotionAction::setSpeed(float speed) {
    if (!(speed > 0)) return;
    // From speed 1 to 2 `stretch` is 0.5: 1 second of 4 becomes 0.5 of 2, the same phase.
    // `_lastElapsed` shrinks along, or the next `update` would see a false step in the fade.
    const float stretch = _speed / speed;
    _speed = speed;
    _elapsed *= stretch;
    _lastElapsed *= stretch;
    updateDuration();
}

void MotionAction::setPortion(float portion) {
    _portion = std::clamp(portion, 0.f, 1.f);
    updateDuration();
}

void MotionAction::updateDuration() { setDuration(_motion->duration() * _portion / _speed); }

bool MotionAction::isFadingIn() const { return _model && _model->_entering == this; }

void MotionAction::beginFadeOut() {
    if (!_model || _model->_running == this) return;
    if (_model->_running) _model->_running->_weight = 0;
    _model->_running = this;
    if (_model->_entering == this) _model->_entering = nullptr;
    _weight = 1;
}

void MotionAction::startWithTarget(SceneNode* target) {
    IntervalAction::startWithTarget(target);
    _lastElapsed = 0;
    Model* model = dynamic_cast<Model*>(target);
    // A loop goes on as it was.
    if (model && (model->_running == this || model->_entering == this)) return;
    if (_model) _model->motionEnds(this);
    _model = model;
    if (!model) return;

    model->bindCurves(*_motion, _boneCurves, _nodeCurves);
    // An entry still under way is cut short and becomes the running motion, so at most two share
    // the pose.
    if (model->_entering) model->_entering->beginFadeOut();
    if (model->_running && _fadeTime > 0) {
        model->_entering = this;
        _weight = _faded = 0;
    } else {
        beginFadeOut();
    }
}

void MotionAction::update(float t) {
    _time = t * _portion;
    // The time that has passed, not `t`: that one stands still at the end of a motion, and the fade must not.
    _faded += std::max(_elapsed - _lastElapsed, 0.f);
    _lastElapsed = _elapsed;
    if (!_model) return;
    if (isFadingIn()) {
        _weight = std::min(_faded / _fadeTime, 1.f);
        if (_model->_running) _model->_running->_weight = 1 - _weight;
        if (_weight >= 1) beginFadeOut();
    }
    _model->motionChanged();
}

}  // namespace engine
