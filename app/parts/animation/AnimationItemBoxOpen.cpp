/*
 * Plays the opening when the box enters the stage, then reports and removes itself. Alongside, a
 * scheduled check waits for the layout's sign to play the sound.
 */
#include "app/parts/animation/AnimationItemBoxOpen.h"

#include "engine/scene/Engine.h"
#include "lib/Audio.h"

namespace talvek::parts {

namespace {
constexpr auto SOUND_TIMER = "AnimationItemBoxOpen::onEnter()";
}

AnimationItemBoxOpen* AnimationItemBoxOpen::create(const parameter::user::Reward* reward, std::function<void()> done) {
    return make<AnimationItemBoxOpen>(reward, std::move(done));
}

bool AnimationItemBoxOpen::init(const parameter::user::Reward* reward, std::function<void()> done) {
    if (!BuilderPart::init("ccbi/parts/common/ItemBoxOpen.ccbi")) return false;
    _reward = reward;
    _done = std::move(done);
    setPosition(Vec2(Engine::getInstance()->visibleSize()) / 2);
    blockTouchEvent();
    return true;
}

void AnimationItemBoxOpen::onEnter() {
    BuilderPart::onEnter();
    runAnimation("in", [this] {
        // `_done` may drop the last other reference to the box, which is still needed for the
        // removal.
        const RefPtr<AnimationItemBoxOpen> kept(this);
        call(_done);
        removeFromParent();
    });
    // The timeline shows this member when the box is to be heard.
    const auto playSound = [this](float) {
        const SceneNode* const flag = layout()->getVariable("_seFlagNode");
        if (flag && !flag->isVisible()) return;
        // A hidden flag means wait for the next tick. A visible one ends the check, so the sound
        // comes once; a missing one ends it in silence.
        unschedule(SOUND_TIMER);
        if (flag) Audio::getInstance()->playSE("se_1008");
    };
    schedule(playSound, SOUND_TIMER);
}

}  // namespace talvek::parts
