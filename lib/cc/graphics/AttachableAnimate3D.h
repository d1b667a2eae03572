#pragma once

#include <functional>
#include <string>

#include "engine/model/Model.h"
#include "engine/model/MotionAction.h"
#include "lib/Names.h"

namespace talvek {

// Plays a motion and moves a second model along a bone that only the motion knows: a weapon whose way was drawn together
// with the character's. Its owner steps it.
class AttachableAnimate3D : public MotionAction {
public:
    static AttachableAnimate3D* create(Motion* motion);
    ~AttachableAnimate3D() override;

    bool isLoop = false;
    // Called once, at the end of the first pass, also of a loop.
    std::function<void()> onFinished;

    // The next step goes on from there.
    void setElapsed(float seconds);
    // Plays only the first seconds of the motion.
    void setDurationForce(float seconds);
    float getRemainedDuration() const { return getDuration() - getElapsed(); }
    // How tall the target is beside the body that the motion was made on.
    float getBaseHeightScale() const;

    // Whoever attaches a model adds it to the scene; it leaves with the action.
    void attachModel(Model* model, const std::string& boneName);
    void attachModel(const std::string& modelPath, const std::string& boneName);
    void detachModels();
    Model* getAttachedModel() const { return _attachModel; }

    // Lets the next motion fade in over this one, even if this one is still fading in itself.
    void forceFadeOut();

    void step(float seconds) override;
    void update(float t) override;

private:
    RefPtr<Model> _attachModel;
    const CurveSet* _attachCurves = nullptr;
};

}  // namespace talvek
