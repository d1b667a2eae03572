/*
 * Plays full-screen effects for a story. An "in" loads a fresh effect and leaves it on screen, and
 * the matching "out" plays on that same effect and then removes it. _lastType tells whether an
 * "out" has its "in", and _effect is the one child that both work on.
 */
#include "app/parts/novel/NovelScreenAnimation.h"

#include <utility>

#include "engine/base/Text.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

bool NovelScreenAnimation::init() {
    if (!SceneNode::init()) return false;
    setContentSize(Engine::getInstance()->visibleSize());
    return true;
}

void NovelScreenAnimation::runAnimation(AnimationType type, std::function<void()> finished) {
    const AnimationType last = std::exchange(_lastType, type);
    if ((type == WHITE_OUT && last == WHITE_IN) || (type == DARK_OUT && last == DARK_IN)) return play("out", true, finished);
    switch (type) {
        case WHITE_IN: load("White"); break;
        case DARK_IN: load("Black"); break;
        case WAITING: load("TimeCourse"); break;
        // DARK_OUT after WHITE_IN ends here: the white stays, and a later WHITE_OUT still finds
        // its match.
        default:
            // What covers the screen can still be taken away by its own "out".
            _lastType = last;
            return call(finished);
    }
    play("in", type == WAITING, finished);
}

void NovelScreenAnimation::clear() {
    removeAllChildren();
    _effect = nullptr;
}

void NovelScreenAnimation::load(const char* name) {
    clear();
    _effect = BuilderNode::createFromFile(format("ccbi/parts/novel/animation/Novel%sAnimation.ccbi", name).c_str());
    if (!ASSERTED(_effect)) return;
    addChild(_effect);
    NodeUtil::setSchedulerRecursive(this, getScheduler(), getActionManager());
}

void NovelScreenAnimation::play(const char* timeline, bool isLast, std::function<void()> finished) {
    // After clear or a failed load there is no effect, but the caller still gets its callback and
    // can go on.
    if (!_effect) return call(finished);
    _effect->_animationCompletedCallback = [this, isLast, finished = std::move(finished)](const std::string&) {
        if (isLast) std::exchange(_effect, nullptr)->removeFromParent();
        call(finished);
    };
    _effect->runAnimation(timeline);
}

}  // namespace talvek::parts
