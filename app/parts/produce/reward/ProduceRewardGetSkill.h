#pragma once

#include "app/parts/BuilderPart.h"

namespace talvek::parameter::master {
class Skill;
class SkillDiscount;
}  // namespace talvek::parameter::master

namespace talvek::parts {

// The main character with something that it has gained. It comes in once, and leaves once.
class ProduceRewardSkillBox : public BuilderPart {
public:
    enum class State { NEW, COMING, IN, LEAVING, OUT };

    void setCharacter(int characterId);
    State getState() const { return _state; }
    void runOutAnimation(std::function<void()> done);

protected:
    // With the sound of that skill rarity.
    void comeIn(int rarity, std::function<void()> done);

private:
    State _state = State::NEW;
};

// With a skill.
class ProduceRewardGetSkill : public ProduceRewardSkillBox {
public:
    bool init() override;
    void setSkill(const parameter::master::Skill* skill);
    // Gives the line that tells of it.
    std::string runInAnimation(std::function<void()> done);

private:
    const parameter::master::Skill* _skill = nullptr;
    BuilderNode* _effect = nullptr;
};

// With a discount on skills.
class ProduceRewardGetDiscountSkill : public ProduceRewardSkillBox {
public:
    bool init() override;
    void setSkillDiscount(const parameter::master::SkillDiscount* discount);
    std::string runInAnimation(std::function<void()> done);

private:
    const parameter::master::SkillDiscount* _discount = nullptr;
};

}  // namespace talvek::parts
