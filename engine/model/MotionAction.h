#pragma once

#include "engine/action/Action.h"
#include "engine/model/Motion.h"

namespace engine {

class Model;

// Plays a motion on a model, stepped by its owner or run like any action. Started where another motion runs, it fades in
// over that one. The last pose holds. Names that the model lacks are skipped.
class MotionAction : public IntervalAction {
public:
    static MotionAction* create(Motion* motion);
    virtual bool init(Motion* motion);
    ~MotionAction() override;

    Motion* motion() const { return _motion; }
    // Keeps the phase.
    void setSpeed(float speed);
    float getSpeed() const { return _speed; }
    // How much of the motion is played, from 0 to 1. The duration follows.
    void setPortion(float portion);
    float getPortion() const { return _portion; }
    // Seconds, for the next start.
    void setFadeTime(float seconds) { _fadeTime = seconds; }
    float getFadeTime() const { return _fadeTime; }
    // Its share of the pose: 1 alone, 0 once another has taken over.
    float weight() const { return _weight; }
    bool isFadingIn() const;
    // Makes it at once the motion from which the next one fades.
    void beginFadeOut();

    void startWithTarget(SceneNode* target) override;
    void update(float t) override;

protected:
    float _speed = 1;
    float _portion = 1;
    float _fadeTime = 0.15f;
    float _weight = 0;

private:
    friend class Model;
    void updateDuration();

    RefPtr<Motion> _motion;
    WeakPtr<Model> _model;
    // Parallel to the model's bones and plain nodes; null where the motion lacks the name.
    std::vector<const CurveSet*> _boneCurves, _nodeCurves;
    // In the motion's time.
    float _time = 0;
    float _faded = 0, _lastElapsed = 0;
};

}  // namespace engine
