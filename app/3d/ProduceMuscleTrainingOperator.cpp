/*
 * Runs companions through spells of lifting and rests, with two things driving them. The timer
 * that update counts down measures the spell or the rest, while the lifts follow one another
 * through callbacks: a lift ends, a short pause passes, and selectTraining decides again. The main
 * character repeats lift and pause with no rests.
 */
#include "app/3d/ProduceMuscleTrainingOperator.h"

#include "engine/base/Random.h"

namespace talvek {

using namespace parts;

namespace {

// Of its motions with a kegare and under the rainbow.
constexpr int MOTION_NUMBER = 1;
constexpr char HAMMER[] = "3d/models/chara/wp000005/wp000005.c3b";
constexpr float SHORTEST_PAUSE = 0.2f, LONGEST_PAUSE = 0.5f;

}  // namespace

void ProduceMuscleTrainingOperator::addTrainingCharacter(CharacterModel* model) {
    if (takeTrainee(model)) _characters.push_back({model});
}

void ProduceMuscleTrainingOperator::startTraining(Character* character) {
    character->state = Character::Training;
    character->timer = randomBetween(5, 10);
}

void ProduceMuscleTrainingOperator::startRest(Character* character) {
    character->state = Character::Resting;
    character->timer = randomBetween(3, 4);
    character->model->animateBasic(AnimTr02TireLoop, nullptr, getCharacterAnimationInterp());
}

// A spell ends between lifts, not at the moment its timer runs out: if 6 seconds were drawn and a
// lift is under way when they are over, the lift and its pause are finished first, and the next
// call here starts the rest.
void ProduceMuscleTrainingOperator::selectTraining(Character* character) {
    character->model->animateBasic(AnimTr02Idle, nullptr, getCharacterAnimationInterp());
    if (character->timer < 0) return startRest(character);
    lift(character->model, [this, character] {
        after(character->model, randomBetween(SHORTEST_PAUSE, LONGEST_PAUSE), [this, character] { selectTraining(character); });
    });
}

void ProduceMuscleTrainingOperator::lift(CharacterModel* model, std::function<void()> then) {
    const Motion arm = randomInt(0, 1) == 0 ? AnimTr02TrainingRight : AnimTr02TrainingLeft;
    playThen(model, arm, getCharacterAnimationInterp(), std::move(then));
}

void ProduceMuscleTrainingOperator::holdDumbbells(CharacterModel* model) {
    hold(model, DUMBBELL, CharacterModel::Bone_RHand);
    hold(model, DUMBBELL, CharacterModel::Bone_LHand);
}

void ProduceMuscleTrainingOperator::update(float seconds) {
    if (!isVisible()) return;
    ProduceTrainingOperator::update(seconds);
    for (Character& character : _characters) {
        if (character.state == Character::New) {
            startTraining(&character);
            selectTraining(&character);
            holdDumbbells(character.model);
            continue;
        }
        character.timer -= seconds;
        // A timer below 0 during training is left for selectTraining to find; here it ends a rest
        // alone.
        if (character.timer >= 0 || character.state != Character::Resting) continue;
        // The state must change before the motion plays, or the next frame would find the rest
        // over again. The new spell's 5 to 10 seconds therefore include this motion. The pointer
        // in the callback stays valid when trainees are added, since a deque does not move its
        // elements on push_back.
        startTraining(&character);
        playThen(character.model, AnimTr02TireEnd, getCharacterAnimationInterp(),
                 [this, &character] { selectTraining(&character); });
    }
}

void ProduceMuscleTrainingOperator::addMainCharacter(CharacterModel* model) {
    takeMainCharacter(model);
    holdDumbbells(model);
    animationMainCharacterTraining(model);
}

void ProduceMuscleTrainingOperator::animationMainCharacterTraining(CharacterModel* model) {
    model->animateBasic(AnimTr02Idle, nullptr, getCharacterAnimationInterp());
    lift(model, [this, model] {
        model->animateBasic(AnimTr02Idle, nullptr, getCharacterAnimationInterp());
        after(model, SHORTEST_PAUSE, [this, model] { animationMainCharacterTraining(model); });
    });
}

void ProduceMuscleTrainingOperator::addMainCharacterWithMonster(CharacterModel* model, SceneNode* locator) {
    beatMonster(model, locator, {HAMMER, nullptr, MOTION_NUMBER, 0.75f, {"se_bt_out_strike_01_l"}});
}

void ProduceMuscleTrainingOperator::addMainCharacterInRainbow(CharacterModel* model) { trainInRainbow(model, MOTION_NUMBER); }

}  // namespace talvek
