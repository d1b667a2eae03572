/*
 * Replaces the running scene while a node above it covers the screen. onEnter switches events off.
 * The fade's update then makes its layer opaque, calls replace, clears the layer again and
 * arranges for finish, whose removal of the node leads to onExit, where events return and the last
 * callback runs.
 */
#include "lib/cc/TransitionNode.h"

#include "engine/action/Actions.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"

namespace talvek {

bool TransitionNode::initWithDuration(float seconds, Scene* target) {
    if (!target || !init()) return false;
    _duration = seconds;
    _target = target;
    Scene* const running = Engine::getInstance()->runningScene();
    // An empty scene stands in when none is running, so the pause needs no check. The reference
    // keeps the old scene alive after replace, until this node goes.
    _outgoing = running ? running : Scene::create();
    _outgoing->pause(true);
    return true;
}

void TransitionNode::replace() {
    call(_beforeReplaceCallback);
    Engine::getInstance()->replace(_target);
    // The time that the new scene takes to build must not reach its first update.
    Engine::getInstance()->setNextDeltaTimeZero(true);
}

void TransitionNode::finish() { removeFromParent(); }

void TransitionNode::onEnter() {
    SceneNode::onEnter();
    (void)ASSERTED(getParent() == Engine::getInstance()->notificationNode());
    EventDispatcher* const dispatcher = Engine::getInstance()->dispatcher();
    dispatcher->setEnabled(false);
    // Most changes begin in a button's report, whose end switches the dispatcher on again.
    dispatcher->hold(this);
}

void TransitionNode::onExit() {
    SceneNode::onExit();
    Engine::getInstance()->dispatcher()->setEnabled(true);
    call(_finishedCallback);
}

// --- Fade

TransitionNodeFade* TransitionNodeFade::create(float seconds, Scene* target, const Color3B& color) {
    auto* const node = new TransitionNodeFade;
    // Comes before the initialisation, so that a node for which it fails is released as well.
    node->autorelease();
    return node->initWithDuration(seconds, target, color) ? node : nullptr;
}

bool TransitionNodeFade::initWithDuration(float seconds, Scene* target, const Color3B& color) {
    _color = color;
    return initWithDuration(seconds, target);
}

void TransitionNodeFade::onEnter() {
    TransitionNode::onEnter();
    startUpdate();
    _stage = Stage::Covering;
    // Each half of the fade takes half of the time.
    _duration *= 0.5f;
    _layer = ColorLayer::create({_color.r, _color.g, _color.b, 0});
    addChild(_layer);
    _cover.start(0, 1, _duration);
}

void TransitionNodeFade::update(float seconds) {
    if (_stage == Stage::Finishing) return;
    // Returns even when the cover has just arrived, so replace waits for a later update, after the
    // full opacity has been set.
    if (_cover.isMoving()) {
        _cover.advance(seconds);
        _layer->setOpacity(uint8_t(_cover.value() * 255));
        return;
    }
    if (_stage == Stage::Covering) {
        replace();
        _stage = Stage::Uncovering;
        _cover.start(1, 0, _duration);
    } else {
        _stage = Stage::Finishing;
        // Leaves the removal to an action, so that the node does not take itself out in the middle
        // of its own update. The stage keeps later updates from adding a second one.
        runAction(Call::create([this] { finish(); }));
    }
}

}  // namespace talvek
