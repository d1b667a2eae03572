#pragma once

#include <deque>

#include "app/3d/ProduceTrainingOperator.h"

namespace talvek {

// The training of muscles: spells of lifting dumbbells, with tired rests between them.
class ProduceMuscleTrainingOperator : public ProduceTrainingOperator {
public:
    static ProduceMuscleTrainingOperator* create() { return make<ProduceMuscleTrainingOperator>(); }

    void addTrainingCharacter(parts::CharacterModel* model) override;
    void addMainCharacter(parts::CharacterModel* model) override;
    void addMainCharacterWithMonster(parts::CharacterModel* model, SceneNode* locator) override;
    void addMainCharacterInRainbow(parts::CharacterModel* model) override;
    void update(float seconds) override;

private:
    struct Character {
        enum State { New, Training, Resting };
        parts::CharacterModel* model;
        State state = New;
        float timer = 0;
    };
    void startTraining(Character* character);
    void startRest(Character* character);
    // One more lift, or the rest when the spell is over.
    void selectTraining(Character* character);
    void animationMainCharacterTraining(parts::CharacterModel* model);
    void lift(parts::CharacterModel* model, std::function<void()> then);
    static void holdDumbbells(parts::CharacterModel* model);

    std::deque<Character> _characters;
};

}  // namespace talvek
