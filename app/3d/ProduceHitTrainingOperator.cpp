/*
 * Lets trainees throw knives at dummies they share. `addObject` has to bring the dummies first,
 * because a character looks for one a single time, when added. `update` then takes each trainee
 * from `New` through `Waiting` to `Ready`; a ready one whose dummy is free goes to `attackTarget`,
 * which occupies the dummy, plays the throw, sends off a flying copy of the knife and makes the
 * others at that dummy play their defeat. The end of the motion, not a timer, leads back to
 * `Waiting`. The main character throws once, outside this cycle.
 */
#include "app/3d/ProduceHitTrainingOperator.h"

#include "engine/action/Actions.h"
#include "engine/base/Random.h"
#include "lib/Geometry.h"
#include "lib/cc/graphics/EffectSprite3D.h"

namespace talvek {

using namespace parts;

namespace {

// Of its motions with a kegare and under the rainbow.
constexpr int MOTION_NUMBER = 2;
constexpr float RELEASE_DELAY = 0.3f, FLIGHT_SPEED = 2500;
constexpr int SCATTER = 20;

// About where the hand lets go.
Vec3 throwOriginOf(const CharacterModel* model) {
    constexpr float ASIDE = 10, AHEAD = 30, BELOW_TOP = 100;
    const float angle = float(model->getRotation3D().y * 3.14 / 180);
    const float cosine = std::cos(angle), sine = std::sin(angle);
    const Vec3& place = model->getPosition3D();
    // Turns the offset of 10 aside and 30 ahead by the model's heading. At 0 degrees the hand is
    // at x - 10, z + 30; at 90 degrees it is at x - 30, z - 10. The height counts from 0 and not
    // from `place.y`.
    return {place.x - ASIDE * cosine - AHEAD * sine, model->getHeight() - BELOW_TOP, place.z + AHEAD * cosine - ASIDE * sine};
}

}  // namespace

void ProduceHitTrainingOperator::addObject(SceneNode* locator) { _targets.add(this, locator); }

// One who finds no dummy only stands there.
void ProduceHitTrainingOperator::addTrainingCharacter(CharacterModel* model) {
    if (!takeTrainee(model)) return;
    EffectSprite3D* const prop = hold(model, THROWING_KNIFE);
    if (Target* const target = _targets.assign(model)) _characters.push_back({model, prop, target, throwOriginOf(model)});
}

void ProduceHitTrainingOperator::setCharacterState(Character* character, Character::State state) {
    character->state = state;
    character->timer = randomBetween(1, 3);
}

void ProduceHitTrainingOperator::update(float seconds) {
    if (!isVisible()) return;
    ProduceTrainingOperator::update(seconds);
    for (Character& character : _characters) updateCharacter(&character, seconds);
    _targets.update(seconds);
}

void ProduceHitTrainingOperator::updateCharacter(Character* character, float seconds) {
    switch (character->state) {
        case Character::New:
            character->model->animateBasic(AnimTr05Idle, nullptr, getCharacterAnimationInterp());
            return setCharacterState(character, Character::Waiting);
        case Character::Ready:
            // Asked before the timer, so a ready one throws in the first update that finds the
            // dummy free; the 1 to 3 seconds limit how long it waits for that.
            if (!character->target->busy) return attackTarget(character);
            character->timer -= seconds;
            if (character->timer < 0) setCharacterState(character, Character::Waiting);
            return;
        case Character::Waiting:
            character->timer -= seconds;
            if (character->timer < 0) setCharacterState(character, Character::Ready);
            return;
        case Character::Throwing: return;
    }
}

void ProduceHitTrainingOperator::attackTarget(Character* character) {
    setCharacterState(character, Character::Throwing);
    character->target->occupy(randomBetween(2, 3));
    playThen(character->model, AnimTr05Training, CharacterModel::DEFAULT_BLEND, [this, character] {
        character->model->animateBasic(AnimTr05Idle);
        setCharacterState(character, Character::Waiting);
    });
    if (EffectSprite3D* const prop = character->prop)
        after(prop, RELEASE_DELAY,
              [this, prop, character] { throwProp(prop, character->throwOrigin, character->target, nullptr); });
    for (Character& other : _characters)
        if (&other != character && other.target == character->target) lose(&other);
}

void ProduceHitTrainingOperator::lose(Character* character) {
    playThen(character->model, AnimTr05Lose, CharacterModel::DEFAULT_BLEND, [this, character] {
        character->model->animateBasic(AnimTr05Idle);
        // A draw of 1 lets the loser throw as soon as the dummy is free; otherwise another 1 to 3
        // seconds of `Waiting` come first.
        setCharacterState(character, randomInt(1, 2) == 1 ? Character::Ready : Character::Waiting);
    });
}

void ProduceHitTrainingOperator::throwProp(EffectSprite3D* prop, const Vec3& origin, Target* target, const SceneNode* aimer) {
    EffectSprite3D* const copy = EffectSprite3D::create(prop->getModelPath());
    if (!copy) return;
    // Placed before the lines below, which with a null `aimer` measure distance and angle from the
    // copy itself.
    copy->setPosition3D(origin);
    if (!aimer) aimer = copy;
    Vec3 goal = target->model->getPosition3D();
    goal.x += randomInt(-SCATTER, SCATTER);
    goal.y = target->model->getHeight() / 2 + randomInt(-SCATTER, SCATTER);
    // At a distance of 1000 the flight takes 0.4 s.
    const float flight = aimer->getPosition3D().distance(goal) / FLIGHT_SPEED;
    copy->setRotation3D({0, math::getAngle(aimer, target->model), 0});
    prop->setVisible(false);
    addChild(copy);
    // The knife in hand can be gone before the copy lands, hence the weak pointer; the dummy reels
    // all the same.
    const auto land = [this, target, inHand = WeakPtr<EffectSprite3D>(prop)] {
        damageTarget(target);
        if (inHand) inHand->setVisible(true);
    };
    copy->runAction(Sequence::create({MoveTo::create(flight, goal), Call::create(land), RemoveSelf::create()}));
}

void ProduceHitTrainingOperator::damageTarget(Target* target) { reel(target->model); }

void ProduceHitTrainingOperator::addMainCharacter(CharacterModel* model) {
    takeMainCharacter(model);
    EffectSprite3D* const prop = hold(model, THROWING_KNIFE);
    Target* const target = _targets.ofMainCharacter();
    if (target) model->setRotation3D({0, math::getAngle(model, target->model), 0});
    playThen(model, AnimTr05Training, CharacterModel::DEFAULT_BLEND, [model] { model->animateBasic(AnimTr05Idle); });
    if (!prop || !target) return;
    // Unlike a trainee's, which is stored when the trainee is added, this origin is worked out as
    // the knife leaves, so it includes the turn towards the dummy made above.
    after(prop, RELEASE_DELAY, [this, model, prop, target] { throwProp(prop, throwOriginOf(model), target, prop); });
}

void ProduceHitTrainingOperator::addMainCharacterWithMonster(CharacterModel* model, SceneNode* locator) {
    beatMonster(model, locator, {THROWING_KNIFE, THROWING_KNIFE, MOTION_NUMBER, 0.75f, {"se_bt_out_sword_01_l"}});
}

void ProduceHitTrainingOperator::addMainCharacterInRainbow(CharacterModel* model) { trainInRainbow(model, MOTION_NUMBER); }

}  // namespace talvek
