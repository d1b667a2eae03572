#pragma once

#include <deque>

#include "app/3d/ProduceTrainingOperator.h"
#include "app/3d/TrainingDummies.h"

namespace talvek {

// The training of aim: the companions take turns in throwing knives at two dummies.
class ProduceHitTrainingOperator : public ProduceTrainingOperator {
public:
    static ProduceHitTrainingOperator* create() { return make<ProduceHitTrainingOperator>(); }

    void addTrainingCharacter(parts::CharacterModel* model) override;
    void addObject(SceneNode* locator) override;
    void addMainCharacter(parts::CharacterModel* model) override;
    void addMainCharacterWithMonster(parts::CharacterModel* model, SceneNode* locator) override;
    void addMainCharacterInRainbow(parts::CharacterModel* model) override;
    void update(float seconds) override;

private:
    using Target = TrainingDummies::Target;
    struct Character {
        enum State { New, Ready, Waiting, Throwing };
        parts::CharacterModel* model;
        WeakPtr<EffectSprite3D> prop;
        Target* target;
        Vec3 throwOrigin;
        State state = New;
        float timer = 0;
    };
    void updateCharacter(Character* character, float seconds);
    void setCharacterState(Character* character, Character::State state);
    void attackTarget(Character* character);
    void lose(Character* character);
    // Throws a copy of the prop. Heading and time of the flight count from `aimer`; null is the copy itself.
    void throwProp(EffectSprite3D* prop, const Vec3& origin, Target* target, const SceneNode* aimer);
    void damageTarget(Target* target);

    std::deque<Character> _characters;
    TrainingDummies _targets;
};

}  // namespace talvek
