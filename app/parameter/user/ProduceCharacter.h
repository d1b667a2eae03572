#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "app/parameter/master/CharacterTables.h"

namespace talvek::parameter::user {

// A character that the player, or another one, raises and takes into produce runs.
class ProduceCharacter {
public:
    enum OwnerType : int32_t { OWN, FOLLOWED, SUPPORTER };
    static constexpr int MAX_AWAKEN_COUNT = 10;

    int64_t userId = 0;
    const master::Character* master = nullptr;
    int32_t rarityType = 0;
    int32_t level = 0;
    int32_t awakenCount = 0;
    // The owner's name; only other players' characters have it.
    std::string userName;
    // Null for a character that no run is played with as the main one.
    const master::ProduceMainCharacter* produceMainCharacter = nullptr;
    int32_t ownerType = OWN;
    int64_t lastUsedDatetime = 0;
    std::vector<const master::CharacterSkillDiscount*> skillDiscounts;

    // A new one at level 1. An unknown id leaves `master` null.
    static std::unique_ptr<ProduceCharacter> create(int characterId);

    int getMaxLevel() const { return master::Character::getMaxLevel(rarityType); }
    std::vector<const master::CharacterBonusCondition*> getBonusConditionList() const;
    // The bonuses in force at a level, the earliest gained first: of each kind the latest.
    std::vector<const master::CharacterBonus*> getActiveCharacterBonusListByLevel(int level) const;
    std::vector<const master::CharacterBonus*> getActiveCharacterBonusList() const;
    // The same for the awakenings of a main character; `ByCount` leaves them in the order of their table.
    std::vector<const master::CharacterBonus*> getActiveMainCharacterBonusList(int awakenCount) const;
    std::vector<const master::CharacterBonus*> getActiveCharacterBonusListByCount(int awakenCount) const;
    std::vector<const master::CharacterBonus*> getActiveMainCharacterBonusList() const;
    // Whether the latest rarity opened a story that teaches a special skill.
    bool hasGotNewSpecialSkill() const;
};

}  // namespace talvek::parameter::user
