#pragma once

#include <vector>

#include "app/parameter/user/BattleCharacter.h"

namespace talvek::parameter {

namespace user {
class ProduceCharacter;
}

// What an automatic run makes of the main character, in one step: statuses by its level, its awakening and its party, and
// skills from those that it and its teammates bring along. Draws from the engine's generator.
class AutoGrowth {
public:
    using Party = std::vector<const user::ProduceCharacter*>;

    AutoGrowth(user::BattleCharacter start, const user::ProduceCharacter& mainCharacter, Party party);

    user::BattleCharacter fighter;
    // What the player would have paid for the same statuses.
    int32_t totalExperience = 0;

    void calcMainCharacterStatus();
    void setMainCharacterStatus(master::BattleStatusType type, float value);
    // In place of all that the fighter has.
    void setMainCharacterSkill();

private:
    std::vector<const master::Character*> findTeammatesOfSameStyle() const;
    void addDefaultSkill(const master::Character* owner, int32_t ownersSlot, int32_t slot);
    void addSkillOfAny(const std::vector<const master::Character*>& owners, int32_t slot);
    void addSkill(int32_t skillId, int32_t slot);

    const user::ProduceCharacter& _mainCharacter;
    const Party _party;
};

}  // namespace talvek::parameter
