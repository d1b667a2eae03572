/*
 * Lets trainees with wooden swords run at dummies, strike and step back. `update` gives each its
 * sword and idle stance the first time, then looks at the dummy when a pause runs out: a free one
 * is attacked, at a busy one a waiting motion is played and a new pause drawn. An attack is a
 * chain of callbacks, from `strike` through `finishAttack` to `startIdle`, and `update` starts
 * nothing new for the character until the last has run. The main character strikes and steps back
 * once, without a state.
 */
#include "app/3d/ProduceMartialArtsTrainingOperator.h"

#include "engine/action/Actions.h"
#include "engine/base/Random.h"
#include "lib/cc/graphics/EffectSprite3D.h"

namespace talvek {

using namespace parts;

namespace {

// Of its motions with a kegare and under the rainbow.
constexpr int MOTION_NUMBER = 3;
constexpr float SHORTEST_PAUSE = 2, LONGEST_PAUSE = 4;
constexpr float STEP_BACK_DELAY = 0.5f, STEP_BACK_SECONDS = 0.2f;

}  // namespace

void ProduceMartialArtsTrainingOperator::addObject(SceneNode* locator) { _targets.add(this, locator); }

// One who finds no dummy only stands there.
void ProduceMartialArtsTrainingOperator::addTrainingCharacter(CharacterModel* model) {
    if (!takeTrainee(model)) return;
    if (Target* const target = _targets.assign(model)) _characters.push_back({model, target});
}

void ProduceMartialArtsTrainingOperator::update(float seconds) {
    if (!isVisible()) return;
    ProduceTrainingOperator::update(seconds);
    for (Character& character : _characters) updateCharacter(&character, seconds);
    _targets.update(seconds);
}

void ProduceMartialArtsTrainingOperator::updateCharacter(Character* character, float seconds) {
    if (character->state == Character::New) {
        startIdle(character);
        character->timer = randomBetween(SHORTEST_PAUSE, LONGEST_PAUSE);
        hold(character->model, WOODEN_SWORD);
        return;
    }
    character->timer -= seconds;
    // The timer goes on during an attack, but without effect: a new pause is drawn when the strike
    // ends, and the state is `Idle` again after the closing motion. The next look at the dummy
    // needs both.
    if (character->timer >= 0 || character->state != Character::Idle) return;
    if (!character->target->busy) return attackTarget(character);
    character->timer = randomBetween(SHORTEST_PAUSE, LONGEST_PAUSE);
    // Every value from `AnimTr06Wait01` to `AnimTr06Wait03` has to be a waiting motion, as the
    // draw is cast straight to `Motion`.
    const auto waiting = Motion(randomInt(AnimTr06Wait01, AnimTr06Wait03));
    playThen(character->model, waiting, getCharacterAnimationInterp(), [this, character] { startIdle(character); });
}

void ProduceMartialArtsTrainingOperator::startIdle(Character* character) {
    character->state = Character::Idle;
    character->model->animateBasic(AnimTr06Idle, nullptr, getCharacterAnimationInterp());
}

void ProduceMartialArtsTrainingOperator::attackTarget(Character* character) {
    character->state = Character::Attacking;
    character->target->occupy(randomBetween(3, 4));
    strike(character->model, character->target, [this, character](Vec3 home) {
        character->timer = randomBetween(SHORTEST_PAUSE, LONGEST_PAUSE);
        finishAttack(character, home);
    });
}

void ProduceMartialArtsTrainingOperator::finishAttack(Character* character, Vec3 home) {
    stepBack(character->model, home, [this, character] { startIdle(character); });
}

void ProduceMartialArtsTrainingOperator::strike(CharacterModel* model, Target* target, std::function<void(Vec3)> struck) {
    // The place is read now, before the dash moves the model; read after the strike it would be
    // the one by the dummy, and the model would not get back.
    const auto done = [struck = std::move(struck), home = model->getPosition3D()] { struck(home); };
    dashAt(model, target->model, target->model->getPosition3D(),
           [this, model, done] { playThen(model, AnimTr06Training, CharacterModel::DEFAULT_BLEND, done); });
}

void ProduceMartialArtsTrainingOperator::stepBack(CharacterModel* model, const Vec3& home, std::function<void()> then) {
    playThen(model, AnimTr06TrainingEnd, CharacterModel::DEFAULT_BLEND, std::move(then));
    // Runs beside the end motion: the model stays for 0.5 s and is home at 0.7 s. `then` waits for
    // the motion, not for this step.
    model->runAction(Sequence::create({Delay::create(STEP_BACK_DELAY), MoveTo::create(STEP_BACK_SECONDS, home)}));
}

void ProduceMartialArtsTrainingOperator::addMainCharacter(CharacterModel* model) {
    takeMainCharacter(model);
    model->animateBasic(AnimTr06Idle, nullptr, getCharacterAnimationInterp());
    hold(model, WOODEN_SWORD);
    Target* const target = _targets.ofMainCharacter();
    // With no dummy the model stands idle with the sword.
    if (!target) return;
    strike(model, target, [this, model](Vec3 home) { stepBack(model, home, [model] { model->animateBasic(AnimTr06Idle); }); });
}

void ProduceMartialArtsTrainingOperator::addMainCharacterWithMonster(CharacterModel* model, SceneNode* locator) {
    beatMonster(model, locator, {WOODEN_SWORD, nullptr, MOTION_NUMBER, 0.6f, {"se_bt_out_blow_02_s"}});
}

void ProduceMartialArtsTrainingOperator::addMainCharacterInRainbow(CharacterModel* model) {
    trainInRainbow(model, MOTION_NUMBER);
}

}  // namespace talvek
