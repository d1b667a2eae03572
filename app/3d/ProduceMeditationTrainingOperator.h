/*
 * Trains by sitting still: trainees wait in a queue until update, on the first frame in which the
 * operator is visible, starts their idle motion.
 */
#pragma once

#include <deque>

#include "app/3d/ProduceTrainingOperator.h"

namespace talvek {

// Meditation: everybody sits still.
class ProduceMeditationTrainingOperator : public ProduceTrainingOperator {
public:
    static ProduceMeditationTrainingOperator* create() { return make<ProduceMeditationTrainingOperator>(); }

    void addTrainingCharacter(parts::CharacterModel* model) override;
    void addMainCharacter(parts::CharacterModel* model) override;
    void addMainCharacterWithMonster(parts::CharacterModel* model, SceneNode* locator) override;
    void addMainCharacterInRainbow(parts::CharacterModel* model) override;
    void update(float seconds) override;

private:
    struct Character {
        parts::CharacterModel* model;
        // Set when the idle motion is started, so that later frames pass this trainee over.
        bool started = false;
    };
    std::deque<Character> _characters;
};

}  // namespace talvek
