#pragma once

#include "engine/base/RefCounted.h"

namespace engine {

class SceneNode;

// Something that happens to a node over time. The node's action manager steps it once a pass.
class Action : public RefCounted {
public:
    // Takes the start values.
    virtual void startWithTarget(SceneNode* target);
    virtual void step(float seconds);
    virtual bool isDone() const;
    // Called exactly once: at the end or on removal. An action whose node dies is only released.
    virtual void stop();
    // Null where a class has none.
    virtual Action* clone() const;
    virtual Action* reverse() const;

    void setTag(int tag) { _tag = tag; }
    int getTag() const { return _tag; }
    // Null before the start, after the stop, and when the node is gone.
    SceneNode* getTarget() const { return _target; }

protected:
    // Not retained: an action ends with its node.
    WeakPtr<SceneNode> _target;

private:
    int _tag = -1;
};

// An action of a known length. The first step is time 0, the last one gets exactly 1.
class IntervalAction : public Action {
public:
    virtual bool initWithDuration(float seconds);
    void startWithTarget(SceneNode* target) override;
    void step(float seconds) override;
    bool isDone() const override;
    // `t` runs from 0 to 1.
    virtual void update(float t);

    float getDuration() const { return _duration; }
    void setDuration(float seconds) { _duration = seconds; }
    float getElapsed() const { return _elapsed; }

protected:
    float _duration = 0;
    float _elapsed = 0;
    bool _firstTick = true;
};

}  // namespace engine
