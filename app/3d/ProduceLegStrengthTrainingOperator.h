#pragma once

#include <deque>

#include "app/3d/ProduceTrainingOperator.h"

namespace talvek {

// The training of the legs: long spells with a skipping rope, which moves with its bearer, and short tired ones.
class ProduceLegStrengthTrainingOperator : public ProduceTrainingOperator {
public:
    static ProduceLegStrengthTrainingOperator* create() { return make<ProduceLegStrengthTrainingOperator>(); }

    void addTrainingCharacter(parts::CharacterModel* model) override;
    void addMainCharacter(parts::CharacterModel* model) override;
    void addMainCharacterWithMonster(parts::CharacterModel* model, SceneNode* locator) override;
    void addMainCharacterInRainbow(parts::CharacterModel* model) override;
    void update(float seconds) override;

private:
    struct Character {
        enum State { New, Training, Tired };
        parts::CharacterModel* model;
        WeakPtr<EffectSprite3D> device;
        State state = New;
        float timer = 0;
    };
    void setCharacterState(Character* character, Character::State state);
    void standReady(Character* character);
    void startSkipping(Character* character);
    void tire(Character* character);

    std::deque<Character> _characters;
};

}  // namespace talvek
