/*
 * Seats the companions and the main character in one idle motion, and hands the fight and the
 * rainbow scene to the base class with motion number 6. Trainees are queued when added and get
 * their motion in update, while the main character's starts at once.
 */
#include "app/3d/ProduceMeditationTrainingOperator.h"

namespace talvek {

using namespace parts;

namespace {

// Of its motions with a kegare and under the rainbow.
constexpr int MOTION_NUMBER = 6;

}  // namespace

void ProduceMeditationTrainingOperator::addTrainingCharacter(CharacterModel* model) {
    // False means that the base class has kept this companion as its onlooker or wanderer, so it
    // must not get the idle motion here.
    if (takeTrainee(model)) _characters.push_back({model});
}

void ProduceMeditationTrainingOperator::update(float seconds) {
    if (!isVisible()) return;
    ProduceTrainingOperator::update(seconds);
    for (Character& character : _characters) {
        if (character.started) continue;
        character.started = true;
        character.model->animateBasic(AnimTr03Idle, nullptr, getCharacterAnimationInterp());
    }
}

void ProduceMeditationTrainingOperator::addMainCharacter(CharacterModel* model) {
    takeMainCharacter(model);
    model->animateBasic(AnimTr03Idle, nullptr, getCharacterAnimationInterp());
}

void ProduceMeditationTrainingOperator::addMainCharacterWithMonster(CharacterModel* model, SceneNode* locator) {
    beatMonster(model, locator, {nullptr, nullptr, MOTION_NUMBER, 0.75f, {"se_bt_in_shot_water_01_s", "se_bt_in_shot_01_l"}});
}

void ProduceMeditationTrainingOperator::addMainCharacterInRainbow(CharacterModel* model) { trainInRainbow(model, MOTION_NUMBER); }

}  // namespace talvek
