#pragma once

#include <functional>

#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"
#include "lib/Names.h"
#include "lib/ProgressiveNumber.h"

namespace talvek {

// Changes the scene under cover: added to the notification node, it hides the screen, calls `replace`, shows the screen
// again and calls `finish`. Meanwhile nothing can be touched, and events are lost.
class TransitionNode : public SceneNode {
public:
    // Right before the scenes change.
    std::function<void()> _beforeReplaceCallback;
    // When the node has left and touches are heard again.
    std::function<void()> _finishedCallback;

    // The running scene stands still from here on.
    virtual bool initWithDuration(float seconds, Scene* target);
    virtual void replace();
    virtual void finish();

    void onEnter() override;
    void onExit() override;

protected:
    float _duration = 0;

private:
    RefPtr<Scene> _target, _outgoing;
};

// Fades to a colour and out of it.
class TransitionNodeFade : public TransitionNode {
public:
    static TransitionNodeFade* create(float seconds, Scene* target, const Color3B& color = Color3B::BLACK);
    using TransitionNode::initWithDuration;
    virtual bool initWithDuration(float seconds, Scene* target, const Color3B& color);

    void onEnter() override;
    void update(float seconds) override;

private:
    enum class Stage { Covering, Uncovering, Finishing };

    Color3B _color = Color3B::BLACK;
    RefPtr<ColorLayer> _layer;
    ProgressiveNumber<float> _cover;
    Stage _stage = Stage::Covering;
};

}  // namespace talvek
