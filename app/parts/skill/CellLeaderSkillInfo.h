#pragma once

#include "app/parameter/master/SkillTables.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// The leader's skill of a party, and whether it works in the battle that the party is meant for.
class CellLeaderSkillInfo : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "CellLeaderSkillInfo";
    using Target = parameter::master::Skill::LeaderSkill::Target;

    // Null for a party whose leader has none.
    virtual void setup(const parameter::master::Skill* skill);
    void setLeaderSkillTargetType(Target type);

    // False without a skill.
    static bool isActiveIn(const parameter::master::Skill* skill, Target battle);
    static Color4B getTextColor(bool isActive);

private:
    void checkSkillIsActived();

    const parameter::master::Skill* _skill = nullptr;
    Target _target = Target::ALL;
};

}  // namespace talvek::parts
