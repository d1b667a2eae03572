// How the chosen skill is performed, and what the fight shows meanwhile.

#include "app/3d/CharacterModel.h"
#include "app/battle/Fight.h"
#include "app/parts/battle/BattleTurnCursor.h"
#include "app/parts/battle/BattleUI.h"
#include "app/parts/battle/Yaw.h"
#include "app/scene/battle/Battle.h"
#include "app/scene/battle/Camera.h"
#include "app/scene/battle/Effects.h"
#include "app/scene/battle/Motions.h"
#include "app/scene/battle/Stage.h"
#include "engine/scene/Scheduler.h"
#include "lib/Geometry.h"
#include "lib/cc/graphics/MultiCamera.h"

namespace talvek::scene {

using battle::Skill;

namespace {

constexpr int SECOND_SKILL_TYPE = 3, THIRD_SKILL_TYPE = 4;
constexpr int ATTACK_VOICE = 7, SECOND_SKILL_VOICE = 9, THIRD_SKILL_VOICE = 11, SUPPORT_VOICE = 19, HINDER_VOICE = 21;

// A critical hit.
constexpr int BLUR_COUNT = 4, BLUR_OPACITY = 100;
constexpr float BLUR_SECONDS = 0.22f, BLUR_SCALE = 1.13f, BLUR_INTERVAL = 0.03f;
constexpr float SHAKE_HEIGHT = 20, SHAKE_SECONDS = 1;

// Damage decides first: a skill that deals any is voiced by its type, whatever else it does. Among
// the others support comes before hindrance, so one that both buffs and debuffs gets
// SUPPORT_VOICE.
int voiceOf(const Skill& skill) {
    const auto& effects = skill.effectTypes;
    if (!effects[Skill::DAMAGE]) {
        if (effects[Skill::HEAL] || effects[Skill::REVIVE] || effects[Skill::BUF] || effects[Skill::DELETE_DEBUF])
            return SUPPORT_VOICE;
        if (effects[Skill::DEBUF] || effects[Skill::DELETE_BUF]) return HINDER_VOICE;
    }
    // Reached by skills with damage, and by those that have none of the effects asked for above.
    switch (skill.master->skillType) {
        case SECOND_SKILL_TYPE: return SECOND_SKILL_VOICE;
        case THIRD_SKILL_TYPE: return THIRD_SKILL_VOICE;
        default: return ATTACK_VOICE;
    }
}

}  // namespace

// Needs a current performance, as the pointer is used unchecked. The order of the steps matters:
// rehearse, choose the camera, start the script, and only then turn the performer.
void Battle::startPerformance() {
    battle::Performances& performances = _fight->performances;
    const PerformSkill& performance = *performances.getCurrent();
    Fighter& performer = *Fighter::of(performance.performer());
    changeState(State::PERFORM_SKILL);
    clearTargetMarks();
    _ui->setPerformSkillLayout(performance.data);
    performer.getModel()->clearAttachModels();

    // In a rehearsal the script's functions show nothing and only take notes, such as
    // cameraRequested, showOnlyTargets and the skill's moveDistance. They have to be in place
    // before the camera is handed the performance.
    performances.rehearse();
    if (!_fight->turns.current.provoker) camera().tryCameraAnimation(performance);
    performances.start();

    performer.playBattleVoice(voiceOf(*performance.data));
    // After the start, because keepAngle and offsetAngleY are set by script functions that do
    // nothing in a rehearsal; turning any earlier could not take account of them.
    turnToTarget(performance);
    performer.watch(nullptr);
    if (performer._side == battle::PLAYER_SIDE) _lastFriendPerformer = &performer;
}

// Only an enemy target makes the performer turn. With a friend as target, or with keepAngle, it
// goes on looking where it did.
void Battle::turnToTarget(const PerformSkill& performance) {
    Fighter& performer = *Fighter::of(performance.performer());
    const Fighter* const target = Fighter::of(performance.selectedCharacter);
    if (!performance.keepAngle && !performer.isFriend(target)) {
        // A skill on all looks to the middle of the enemy group, so its angle does not depend on
        // which enemy was selected.
        if (performance.data->master->isTargetAll())
            performer.faceTo(getEnemyGroupFor(&performer).center);
        else
            performer.setRotation3D({0, math::getAngle(&performer, target), 0});
    }
    // Added to whatever the rotation is by now, also where the angle was kept; in that case a
    // second call would add it once more.
    if (performance.offsetAngleY != 0) performer.setRotation3D(performer.getRotation3D() + Vec3(0, performance.offsetAngleY, 0));
}

// Called again and again while the state lasts. As long as progress gives true nothing else
// happens; the first false ends the performance, and getCurrent must still give it then, for its
// performer's group holds the cursor to detach.
void Battle::statePerformSkill(float seconds) {
    addGameTime(seconds);
    effects().updateTargetFocus();
    if (_fight->performances.progress(seconds)) return;
    getFriendGroupFor(_fight->performances.getCurrent()->performer()).turnCursor->detach();
    restoreStage();
    stage().showBackground(true);
    changeState(State::TURN_END);
}

// Serves the regular end of a performance and also a counterattack in the middle of one, so it
// must not change the state or the turn.
void Battle::restoreStage() {
    stage().relocate();
    camera().resetCamera();
    stage().showAllCharacters();
}

// --- What the fight shows

void Battle::onReservedSkillStarted(const Skill& skill) { _ui->setPerformSkillLayout(&skill); }

void Battle::onPerformanceProgress(battle::FighterState& performer, float rate) {
    Fighter::of(&performer)->getScheduler()->setTimeScale(rate);
}

void Battle::onSidePerformanceEnded(battle::FighterState& performer) { motions::returnToIdle(*Fighter::of(&performer)); }

void Battle::onPerformancesEnded(battle::FighterState& performer) {
    // A performer that fell during its own skill is left as it lies; going back to idle would make
    // it stand up again.
    if (!performer.isAlive() || performer._power.hp <= 0) return;
    Fighter::of(&performer)->getModel()->equipBattleDefault();
    motions::returnToIdle(*Fighter::of(&performer));
}

// Before its script: placing the fighters would stop the run that the script begins.
void Battle::onCounterAttack(battle::FighterState& fighter) {
    // The skill may have hidden the fighter that now strikes back. Restoring also places the
    // others and resets the camera, so it is done only when the fighter can't be seen.
    if (!Fighter::of(&fighter)->isVisible()) restoreStage();
}

void Battle::onCriticalHit() {
    effects().feedbackBlur(BLUR_COUNT, BLUR_SECONDS, BLUR_SCALE, BLUR_INTERVAL, BLUR_OPACITY);
    MultiCamera::Shake* const shake = getCamera()->getShake();
    // A shake that is under way, perhaps one from the script's cameraShake, goes on undisturbed,
    // while the blur starts anew with each critical hit.
    if (!shake->isActive()) shake->set({0, SHAKE_HEIGHT, 0}, SHAKE_SECONDS);
}

// There is no flag of its own for a close-up: whoever shows or hides the bloom also changes this
// answer.
bool Battle::isCloseUp() const { return stage().isBloomVisible(); }

// 0 means that `from` looks straight at `to`. The difference is not brought into a range: a way of
// yaw 170 and a fighter turned to -170 give 340, not -20.
float Battle::getAngle(battle::FighterState& from, battle::FighterState& to) const {
    const Fighter& fighter = *Fighter::of(&from);
    return parts::yawOf(Fighter::of(&to)->getPosition3D() - fighter.getPosition3D()) - fighter.getRotation3D().y;
}

}  // namespace talvek::scene
