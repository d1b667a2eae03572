/*
 * Gives each trainee a `Character` with a state and a timer of its own, which `update` moves on;
 * the main character has just an effect and no timer.
 */
#pragma once

#include <deque>

#include "app/3d/ProduceTrainingOperator.h"

namespace talvek {

// The basic training: bursts of strength with a flash and an aura, and short rests between them.
class ProduceBaseTrainingOperator : public ProduceTrainingOperator {
public:
    static ProduceBaseTrainingOperator* create() { return make<ProduceBaseTrainingOperator>(); }
    ProduceBaseTrainingOperator();
    ~ProduceBaseTrainingOperator() override;

    void addTrainingCharacter(parts::CharacterModel* model) override;
    void addMainCharacter(parts::CharacterModel* model) override;
    void addMainCharacterWithMonster(parts::CharacterModel* model, SceneNode* locator) override;
    void addMainCharacterInRainbow(parts::CharacterModel* model) override;
    void update(float seconds) override;

private:
    struct Character {
        enum State { Ready, Training, Resting };
        parts::CharacterModel* model;
        State state;
        // Seconds left in the state; it changes once this falls below 0.
        float timer;
        RefPtr<BishamonDrawNode> effect;
    };
    void setCharacterState(Character* character, Character::State state);
    void flash(const Character& character);

    // A deque, since delayed calls keep pointers to its entries and adding at the end leaves those
    // valid, which a vector would not.
    std::deque<Character> _characters;
    RefPtr<BishamonDrawNode> _mainEffect;
};

}  // namespace talvek
