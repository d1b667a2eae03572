#pragma once

#include "app/parameter/master/ProduceRankTables.h"
#include "app/parameter/master/QuestTables.h"
#include "app/parameter/master/Records.h"
#include "app/parameter/master/StatusTables.h"

namespace talvek::parameter::master {

// The rounds of a produce run's tournament; EXTRA comes beside them.
enum class ProduceBattleType : int32_t {
    NONE,
    FIRST_ROUND,
    SECOND_ROUND,
    THIRD_ROUND,
    FOURTH_ROUND,
    FOURTH_ROUND_LATER,
    FINAL,
    EXTRA
};

// A battle of a course's route.
class ProduceBattleTurn {
public:
    int32_t produceId = 0;
    int32_t routeId = 0;
    ProduceBattleType battleType{};
    int32_t turn = 0;
    int32_t beforeBattleScriptId = 0;
    int32_t winningBattleScriptId = 0;
    int32_t losingBattleScriptId = 0;
    bool importantBattleFlag = false;
    std::string bgm;
    std::string homeBattleTitleFilePath;
    std::string battleStartFilePath;
    std::string backgroundFilePath;

    void read(const VariantMap& row, const Data& data);
};

// Somebody who may lead the enemies of a battle.
class ProduceEnemyLeaderCharacter {
public:
    int32_t produceId = 0;
    ProduceBattleType battleType{};
    int32_t routeId = 0;
    DifficultyType enemyDifficultyType{};
    int32_t leaderCharacterId = 0;
    int32_t npcCount = 0;
    // Weight in the draw.
    float rate = 0;
    bool bossFlag = false;

    void read(const VariantMap& row, const Data& data);
};

// Who comes with an enemy leader.
class ProduceEnemySupportCharacter {
public:
    int32_t leaderCharacterId = 0;
    std::vector<int32_t> supportCharacterIds;

    void read(const VariantMap& row, const Data& data);
};

// How strong the enemies of a battle are, and what they are worth.
class ProduceEnemyConfig {
public:
    int32_t produceId = 0;
    ProduceBattleType battleType{};
    int32_t routeId = 0;
    DifficultyType enemyDifficultyType{};
    int32_t totalEnemyCount = 0;
    int32_t enemyLevel = 0;
    int32_t enemySkillLevel = 0;
    int32_t baseExperiencePoint = 0;
    int32_t minExperiencePoint = 0;
    int32_t baseScoutEvaluation = 0;
    int32_t minScoutEvaluation = 0;
    std::string experienceFontPath;

    void read(const VariantMap& row, const Data& data);
};

// The pictures beside the difficulties that the player chooses from.
class ProduceEnemyDifficultyBadge {
public:
    int32_t produceId = 0;
    ProduceBattleType battleType{};
    int32_t routeId = 0;
    std::string difficulty1BadgeImagePath;
    std::string difficulty2BadgeImagePath;
    std::string difficulty3BadgeImagePath;
    std::string descriptionImagePath;

    void read(const VariantMap& row, const Data& data);
};

// The grade of a battle status from a value on.
class ProduceBattleStatusRank {
public:
    BattleStatusType battleStatusType{};
    int32_t battleStatusRank = 0;
    Rank rankInitialId{};
    float minValue = 0;
    int32_t assessmentPoint = 0;

    void read(const VariantMap& row, const Data& data);
};

// When a run gets an extra battle.
class ProduceExtraBattleAppearance {
public:
    // What of the main character has to equal `appearanceTargetCondition`.
    enum TargetType : int32_t { ANYONE, CHARACTER, CHARACTER_GROUP, STYLE, ELEMENT };

    int32_t produceId = 0;
    int32_t internalId = 0;
    int32_t priority = 0;
    int32_t appearanceTargetType = 0;
    int32_t appearanceTargetCondition = 0;
    // Only for so many runs a day; 0 for all.
    int32_t applyCount = 0;
    // Percent.
    int32_t applyAppearanceRate = 0;
    int64_t startDatetime = 0;
    // 0: without end.
    int64_t endDatetime = 0;

    void read(const VariantMap& row, const Data& data);
    bool isValidTime() const;
};

// The battles of a produce run and their enemies.
class ProduceBattleTables {
public:
    std::vector<const ProduceBattleTurn*> getProduceBattleTurnList(int32_t produceId, int32_t routeId) const;

    const ProduceEnemyLeaderCharacter* findProduceEnemyLeaderCharacterByKey(int32_t produceId, ProduceBattleType battleType,
                                                                            int32_t routeId, DifficultyType difficulty,
                                                                            int32_t leaderCharacterId) const;
    std::vector<const ProduceEnemyLeaderCharacter*> findProduceEnemyLeaderCharacterListForLottery(
        int32_t produceId, ProduceBattleType battleType, int32_t routeId, DifficultyType difficulty) const;
    std::vector<const ProduceEnemySupportCharacter*> findProduceEnemySupportCharacterPtrListByKey(
        int32_t leaderCharacterId) const;
    const ProduceEnemyConfig* findProduceEnemyConfigByKey(int32_t produceId, ProduceBattleType battleType, int32_t routeId,
                                                          DifficultyType difficulty) const;
    const ProduceEnemyConfig* findProduceEnemyConfigByProduceEnemyLeaderCharacter(
        const ProduceEnemyLeaderCharacter* leader) const;
    const ProduceEnemyDifficultyBadge* findProduceEnemyDifficultyBadge(int32_t produceId, ProduceBattleType battleType,
                                                                       int32_t routeId) const;

    const std::vector<ProduceBattleStatusRank>& getProduceBattleStatusRanks() const { return _produceBattleStatusRanks; }
    // By the grade's number, or the highest that a value reaches.
    const ProduceBattleStatusRank* findProduceBattleStatusRank(BattleStatusType type, int32_t rank) const;
    const ProduceBattleStatusRank* findProduceBattleStatusRank(BattleStatusType type, float value) const;

    // Those in force now, the highest priority first.
    std::vector<const ProduceExtraBattleAppearance*> getEnableProduceExtraBattleAppearanceList(int32_t produceId) const;

protected:
    std::vector<ProduceBattleTurn> _produceBattleTurns;
    std::vector<ProduceEnemyLeaderCharacter> _produceEnemyLeaderCharacters;
    std::vector<ProduceEnemySupportCharacter> _produceEnemySupportCharacters;
    std::vector<ProduceEnemyConfig> _produceEnemyConfigs;
    std::vector<ProduceEnemyDifficultyBadge> _produceEnemyDifficultyBadges;
    std::vector<ProduceBattleStatusRank> _produceBattleStatusRanks;
    std::vector<ProduceExtraBattleAppearance> _produceExtraBattleAppearances;
};

}  // namespace talvek::parameter::master
