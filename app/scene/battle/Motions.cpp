/*
 * Moves fighters on the field and picks the motion that their models play meanwhile. Each function
 * hangs its work on the fighter itself, as an action or a scheduled call, and returns at once.
 * Whoever needs the end of a run has to watch the fighter's actions, as the opening of a round
 * does.
 */
#include "app/scene/battle/Motions.h"

#include "app/3d/CharacterModel.h"
#include "app/parts/battle/BattleCharacter.h"
#include "app/parts/battle/Yaw.h"
#include "engine/action/Actions.h"
#include "lib/cc/graphics/EffectSprite3D.h"

namespace talvek::scene::motions {

namespace {

constexpr float RUN_DISTANCE = 800;
constexpr float RUN_IN_SECONDS = 0.5f, RUN_OUT_SECONDS = 0.75f;
constexpr auto KEY_IDLE = "motions::returnToIdle";

}  // namespace

void after(float seconds, parts::BattleCharacter& fighter, std::function<void()> function) {
    fighter.runAction(Sequence::create({Delay::create(seconds), Call::create(std::move(function))}));
}

void standOrLie(parts::BattleCharacter& fighter) {
    fighter.getModel()->animateBasic(fighter.isAlive() ? parts::AnimBattleDefault : parts::AnimBattleDead);
}

void returnToIdle(parts::BattleCharacter& fighter) {
    parts::CharacterModel* const model = fighter.getModel();
    // Nothing to do without a loaded model, or when it already stands idle.
    if (!model->getModel() || model->getBasicMotion() == parts::AnimBattleDefault) return;
    const WeakPtr<AttachableAnimate3D> motion = model->getModel()->getAnimate();
    // Ends earlier by the fade time, so that the blend into the idle motion begins while the old
    // motion still runs. The result can be negative near the end, hence the lower limit of 0
    // below.
    const float remaining = model->getAnimateDuration() - model->getAnimateFrame() - EffectSprite3D::DEFAULT_FADE_TIME;
    // Remembers the motion by a weak pointer and compares it later. Without the check of the
    // health a fighter that died meanwhile would stand up again.
    const auto rest = [&fighter, model, motion](float) {
        // A hit or the next skill may have brought another motion.
        if (model->getModel()->getAnimate() == motion.get() && fighter._power.hp > 0)
            model->animateBasic(parts::AnimBattleDefault);
    };
    fighter.scheduleOnce(rest, KEY_IDLE, std::max(remaining, 0.f));
}

void runIn(parts::BattleCharacter& fighter) {
    const Vec3& base = fighter.getBasePosition();
    fighter.getModel()->animateBasic(parts::AnimBattleRun);
    // Starts 800 behind the base as the fighter is turned: with a yaw of 0 that is -800 along z.
    // The action then covers it in half a second.
    fighter.setPosition3D(base + parts::turnedByYaw({0, 0, -RUN_DISTANCE}, fighter.getRotation3D().y));
    fighter.runAction(Sequence::create(
        {Together::create({MoveTo::create(RUN_IN_SECONDS, base), RotateTo::create(RUN_IN_SECONDS, fighter.getBaseRotation())}),
         Call::create([&fighter] { standOrLie(fighter); })}));
}

void runTowards(parts::BattleCharacter& fighter, const Vec3& goal) {
    const Vec3 start = fighter.getPosition3D();
    fighter.getModel()->animateBasic(parts::AnimBattleRunOut);
    fighter.setRotation3D(fighter.getBaseRotation());
    // The goal gives only the direction. The run always covers 800 in 0.75 seconds, even if the
    // goal is nearer.
    fighter.runAction(MoveTo::create(RUN_OUT_SECONDS, start + (goal - start).normalized() * RUN_DISTANCE));
}

}  // namespace talvek::scene::motions
