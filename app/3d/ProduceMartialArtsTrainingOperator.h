#pragma once

#include <deque>

#include "app/3d/ProduceTrainingOperator.h"
#include "app/3d/TrainingDummies.h"

namespace talvek {

// The training of martial arts: each in turn dashes at one of two dummies, strikes it and steps back.
class ProduceMartialArtsTrainingOperator : public ProduceTrainingOperator {
public:
    static ProduceMartialArtsTrainingOperator* create() { return make<ProduceMartialArtsTrainingOperator>(); }

    void addTrainingCharacter(parts::CharacterModel* model) override;
    void addObject(SceneNode* locator) override;
    void addMainCharacter(parts::CharacterModel* model) override;
    void addMainCharacterWithMonster(parts::CharacterModel* model, SceneNode* locator) override;
    void addMainCharacterInRainbow(parts::CharacterModel* model) override;
    void update(float seconds) override;

private:
    using Target = TrainingDummies::Target;
    struct Character {
        enum State { New, Idle, Attacking };
        parts::CharacterModel* model;
        Target* target;
        State state = New;
        float timer = 0;
    };
    void updateCharacter(Character* character, float seconds);
    void startIdle(Character* character);
    void attackTarget(Character* character);
    void finishAttack(Character* character, Vec3 home);
    void downTarget(Target*) {}
    // Calls back after the strike, with the place from which it set out.
    void strike(parts::CharacterModel* model, Target* target, std::function<void(Vec3 home)> struck);
    void stepBack(parts::CharacterModel* model, const Vec3& home, std::function<void()> then);

    TrainingDummies _targets;
    std::deque<Character> _characters;
};

}  // namespace talvek
