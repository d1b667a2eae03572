/*
 * Runs the trainees' cycle of exertion and rest on timers. A trainee enters as `Ready` with an
 * unseen aura; `update` counts the timers down and hands each one that has run out to
 * `setCharacterState`, which starts the motion, draws the next timer and either plans the `flash`
 * that brings in the aura or fades the aura out. The main character takes no part in the cycle:
 * the motion loops and the aura is not faded. Auras are children of the models, so the destructor
 * has to take them off.
 */
#include "app/3d/ProduceBaseTrainingOperator.h"

#include "engine/action/Actions.h"
#include "third/BISHAMON/BishamonDrawNode.h"

namespace talvek {

using namespace parts;

namespace {

// Of its motions with a kegare and under the rainbow.
constexpr int MOTION_NUMBER = 5;
constexpr char AURA[] = "ef_ui_training_001_loop.bmb", FLASH[] = "ef_ui_training_001_in.bmb";
constexpr Vec2 EFFECT_PLACE(0, -70);
constexpr float FLASH_SCALE = 0.8f;
constexpr float MAN_FLASH_DELAY = 0.6f, WOMAN_FLASH_DELAY = 0.5f, AURA_DELAY = 0.1f, AURA_FADE = 0.3f;

BishamonDrawNode* addEffect(CharacterModel* model, BishamonDrawNode* effect) {
    effect->setPosition(EFFECT_PLACE);
    model->addChild(effect);
    return effect;
}

}  // namespace

ProduceBaseTrainingOperator::ProduceBaseTrainingOperator() = default;

// The models live on in the run's cache.
ProduceBaseTrainingOperator::~ProduceBaseTrainingOperator() {
    for (const Character& character : _characters) character.effect->removeFromParent();
    if (_mainEffect) _mainEffect->removeFromParent();
}

void ProduceBaseTrainingOperator::addTrainingCharacter(CharacterModel* model) {
    if (!takeTrainee(model)) return;
    model->animateBasic(AnimTr01TrainingLoop, nullptr, getCharacterAnimationInterp());
    BishamonDrawNode* const aura = addEffect(model, BishamonDrawNode::createLoop(AURA));
    aura->setOpacity(0);
    _characters.push_back({model, Character::Ready, randomBetween(2, 5), aura});
}

void ProduceBaseTrainingOperator::setCharacterState(Character* character, Character::State state) {
    character->state = state;
    CharacterModel* const model = character->model;
    if (state == Character::Training) {
        character->timer = randomBetween(4, 6);
        model->animateBasic(AnimTr01TrainingStart, nullptr, getCharacterAnimationInterp());
        // For a man the flash comes at 0.6 s, the aura starts to show at 0.7 s and is full at 1.0
        // s; for a woman all this is 0.1 s earlier. The shortest spell is 4 s, so the aura is up
        // well before the rest begins.
        after(model, model->isMan() ? MAN_FLASH_DELAY : WOMAN_FLASH_DELAY, [this, character] { flash(*character); });
    } else if (state == Character::Resting) {
        model->animateBasic(AnimTr01TrainingEnd, nullptr, getCharacterAnimationInterp());
        character->timer = randomBetween(1.5f, 3);
        character->effect->runAction(FadeOut::create(AURA_FADE));
    }
}

void ProduceBaseTrainingOperator::flash(const Character& character) {
    addEffect(character.model, BishamonDrawNode::createOneShot(FLASH))->setScale(FLASH_SCALE);
    character.effect->runAction(Sequence::create({Delay::create(AURA_DELAY), FadeIn::create(AURA_FADE)}));
}

void ProduceBaseTrainingOperator::update(float seconds) {
    if (!isVisible()) return;
    ProduceTrainingOperator::update(seconds);
    for (Character& character : _characters) {
        character.timer -= seconds;
        if (character.timer >= 0) continue;
        // `Ready` and `Resting` both lead to `Training`. What a timer ran below 0 is dropped, as
        // the new state draws a fresh one.
        setCharacterState(&character, character.state == Character::Training ? Character::Resting : Character::Training);
    }
}

void ProduceBaseTrainingOperator::addMainCharacter(CharacterModel* model) {
    takeMainCharacter(model);
    model->animateBasic(AnimTr01TrainingLoop, nullptr, getCharacterAnimationInterp());
    _mainEffect = addEffect(model, BishamonDrawNode::createLoop(AURA));
}

void ProduceBaseTrainingOperator::addMainCharacterWithMonster(CharacterModel* model, SceneNode* locator) {
    beatMonster(model, locator, {WOODEN_SWORD, nullptr, MOTION_NUMBER, 0.75f, {"se_bt_out_blow_01_s"}});
}

void ProduceBaseTrainingOperator::addMainCharacterInRainbow(CharacterModel* model) { trainInRainbow(model, MOTION_NUMBER); }

}  // namespace talvek
