#pragma once

#include <functional>

#include "app/parameter/UserRecords.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// A trainer skill of a player with its level, in their profile.
class CellUserDataTrainerSkill : public BuilderPart {
public:
    static CellUserDataTrainerSkill* create() { return make<CellUserDataTrainerSkill>(); }
    bool init() override;
    void setData(const TrainerSkillData& skill) const;
};

// What the player can still spend on them, above the skills.
class CellUserDataTrainerSkillInfo : public BuilderPart {
public:
    static CellUserDataTrainerSkillInfo* create() { return make<CellUserDataTrainerSkillInfo>(); }
    bool init() override;
    void setData(int trainerPoints) const;
    std::function<void()> _buttonCallback;
};

}  // namespace talvek::parts
