#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "app/parameter/master/CharacterTables.h"
#include "app/parameter/master/ProduceRankTables.h"
#include "app/parameter/master/QuestEnemyTables.h"
#include "app/parameter/user/Rune.h"

namespace talvek::parameter::user {

class BattleCharacterSkill {
public:
    const master::Skill* skill = nullptr;
    int32_t skillLevel = 0;
    int32_t skillSlotType = 0;
};

class BattleCharacterLog {
public:
    // A member of the party that a produce run was played with.
    class ProduceCharacter {
    public:
        int64_t characterId = 0;
        int32_t rarityType = 0;
        int32_t level = 0;
        int64_t ownerKey = 0;
        int32_t awakenCount = 0;
        // 1 to 6.
        int32_t slot = 0;

        ProduceCharacter() = default;
        // The fields above in their order, with commas between; those that are missing are 0.
        ProduceCharacter(const std::string& text, int32_t slot_);
    };
};

// What a character gains in an event.
class EventBonus {
public:
    int32_t eventId = 0;
    float eventBonus = 0;
};

// What the server keeps of a fighter.
class BattleCharacterData {
public:
    const master::Character* master = nullptr;
    // The run that made the character, and the party that it was played with.
    const master::Produce* produce = nullptr;
    std::vector<BattleCharacterLog::ProduceCharacter> produceDeck;
    int64_t userBattleCharacterId = 0;
    int64_t userId = 0;
    std::string name;
    // The owner's name; only other players' characters have it.
    std::string userName;
    float hp = 0;
    float attack = 0;
    float defense = 0;
    float speed = 0;
    float criticalHitRate = 0;
    float criticalHitDamage = 0;
    float effectResistance = 0;
    float effectHitRate = 0;
    int64_t createDatetime = 0;
    int64_t lastUsedDatetime = 0;
    int32_t experiencePoint = 0;
    bool lockFlag = false;
    // The total rank's id; -1 before it is known.
    int32_t rank = -1;
    const master::ProduceTotalRank* produceTotalRank = nullptr;
    // By position; a slot may be empty.
    std::array<std::shared_ptr<Rune>, Rune::POSITION_COUNT> runeSlots;
    std::vector<BattleCharacterSkill> skills;
    std::vector<EventBonus> eventBonuses;

    // Without runes; 0 for a type that is no status.
    float getStatus(master::BattleStatusType type) const;
    void setStatus(master::BattleStatusType type, float value);
    // The first skill in the slot, or null.
    const BattleCharacterSkill* getSkill(int skillSlotType) const;
    float findEventBonusValueByEventId(int eventId) const;
    // From statuses and skills.
    void updateRank();
};

// A fighter: the player's own, another player's, or an enemy.
class BattleCharacter : public BattleCharacterData {
public:
    enum OwnerType : int32_t { OWN, FOLLOWED, SUPPORTER_OR_ENEMY };

    int32_t ownerType = OWN;
    // Takes the place of `setParameter` in `setCharacter`.
    std::function<void(BattleCharacter*, int level)> parameterSetter;
    // Called at the end of `setParameter`.
    std::function<void(BattleCharacter*)> parameterHook;

    BattleCharacter();
    BattleCharacter(const master::Character* character, int level);
    // With the skills that it learned.
    BattleCharacter(const master::Character* character, int level, std::vector<BattleCharacterSkill> learnedSkills);

    // Fills a new fighter from its character. Each fighter is filled once.
    void setCharacter(const master::Character* character, int level);
    void setParameter(const std::vector<const master::CharacterStatus*>& rows, int level);
    void setEnemy(const master::PvpEnemy* enemy);
    void setEnemy(const master::QuestStageEnemy* enemy);
    // An empty list leaves everything as it is.
    void swapEnemySkills(const std::vector<const master::EnemySkill*>& enemySkills);

    const master::Skill* getLeaderSkill() const;
    // It comes from the character: what the server tells of a fighter's skills leaves it out.
    void addLeaderSkill();
    // What runes and their sets add to the status.
    float getStatusRune(master::BattleStatusType type) const;
    // One entry for each complete set.
    std::vector<const master::RuneSetEffect*> getSetEffectList() const;
    bool isOtherUserCharacter() const { return ownerType != OWN; }

    void clearRune();
    // Into the slot of its position, which releases the rune there. Without a slot nothing happens.
    void setRune(std::shared_ptr<Rune> rune);
    void releaseRune(int position);
    // One of the player's own runes.
    void equipRune(int64_t userRuneId);

    // Images and letters of a rank grade.
    static std::string getRankSprite(master::Rank rank);
    static std::string getRankLargeSprite(master::Rank rank);
    static std::string getRankChar(master::Rank rank);
    static std::string getRankCharUpper(master::Rank rank);
    static std::string getFontByRank(master::Rank rank);
};

}  // namespace talvek::parameter::user
