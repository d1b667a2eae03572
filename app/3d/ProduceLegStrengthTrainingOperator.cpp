/*
 * Moves body and rope through spells of skipping and tiredness. `update` switches between
 * `Training` and `Tired` when a timer runs out; within a state the motions follow one another by
 * callbacks: ready stance, start and loop for the first, end, ready stance and tired motion for
 * the second. The timer of a state runs beside this chain and not after it. The main character
 * loops without end and is not in `_characters`.
 */
#include "app/3d/ProduceLegStrengthTrainingOperator.h"

#include "engine/base/Text.h"
#include "lib/cc/graphics/EffectSprite3D.h"

namespace talvek {

using namespace parts;

namespace {

// Of its motions with a kegare and under the rainbow.
constexpr int MOTION_NUMBER = 4;
constexpr char DEVICE[] = "3d/models/chara/gm005001/gm005001.c3b";

void moveDevice(EffectSprite3D* device, const char* motion) {
    // "idle_lp" gives 3d/anim/training/gm005001_tr04_idle_lp.c3b. With no rope, or one that is
    // already gone, the body moves alone.
    if (device) device->animate(format("3d/anim/training/gm005001_tr04_%s.c3b", motion));
}

}  // namespace

void ProduceLegStrengthTrainingOperator::addTrainingCharacter(CharacterModel* model) {
    if (!takeTrainee(model)) return;
    model->animateBasic(AnimTr04TrainingLoop);
    _characters.push_back({model, hold(model, DEVICE)});
}

void ProduceLegStrengthTrainingOperator::setCharacterState(Character* character, Character::State state) {
    character->state = state;
    if (state == Character::Training) {
        character->timer = randomBetween(5, 10);
        standReady(character);
        after(character->model, randomBetween(0.3f, 0.5f), [this, character] { startSkipping(character); });
    } else if (state == Character::Tired) {
        moveDevice(character->device, "training_ed");
        playThen(character->model, AnimTr04TrainingEnd, getCharacterAnimationInterp(), [this, character] { tire(character); });
        // Counted from the start of the end motion, so that motion and the short stance after it
        // take their time out of these 3 to 4 seconds.
        character->timer = randomBetween(3, 4);
    }
}

void ProduceLegStrengthTrainingOperator::standReady(Character* character) {
    character->model->animateBasic(AnimTr04Idle, nullptr, getCharacterAnimationInterp());
    moveDevice(character->device, "idle_lp");
}

void ProduceLegStrengthTrainingOperator::startSkipping(Character* character) {
    moveDevice(character->device, "training_st");
    playThen(character->model, AnimTr04TrainingStart, getCharacterAnimationInterp(), [character] {
        // Both loops start when the body's start motion ends, which keeps rope and body together;
        // the rope's own start motion is not waited for.
        character->model->animateBasic(AnimTr04TrainingLoop);
        moveDevice(character->device, "training_lp");
    });
}

void ProduceLegStrengthTrainingOperator::tire(Character* character) {
    standReady(character);
    after(character->model, randomBetween(0.1f, 0.2f), [character] {
        character->model->animateBasic(AnimTr04Tire);
        moveDevice(character->device, "tire");
    });
}

void ProduceLegStrengthTrainingOperator::update(float seconds) {
    if (!isVisible()) return;
    ProduceTrainingOperator::update(seconds);
    for (Character& character : _characters) {
        character.timer -= seconds;
        // A `New` one starts at its first update whatever the timer says, even when `seconds` is
        // 0.
        if (character.state != Character::New && character.timer >= 0) continue;
        setCharacterState(&character, character.state == Character::Training ? Character::Tired : Character::Training);
    }
}

void ProduceLegStrengthTrainingOperator::addMainCharacter(CharacterModel* model) {
    takeMainCharacter(model);
    model->animateBasic(AnimTr04TrainingLoop);
    moveDevice(hold(model, DEVICE), "training_lp");
}

void ProduceLegStrengthTrainingOperator::addMainCharacterWithMonster(CharacterModel* model, SceneNode* locator) {
    beatMonster(model, locator, {nullptr, nullptr, MOTION_NUMBER, 0.55f, {"se_bt_out_blow_01_s"}});
}

void ProduceLegStrengthTrainingOperator::addMainCharacterInRainbow(CharacterModel* model) {
    trainInRainbow(model, MOTION_NUMBER);
}

}  // namespace talvek
