#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

class ProduceBattleTurn {
public:
    int32_t produceId = 0;
    int32_t routeId = 0;
    // LINK battleType | ProduceBattleType | "battleType"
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

class ProduceEnemyLeaderCharacter {
public:
    int32_t produceId = 0;
    // LINK battleType | ProduceBattleType | "battleType"
    int32_t routeId = 0;
    // LINK enemyDifficultyType | DifficultyType | "enemyDifficultyType"
    int32_t leaderCharacterId = 0;
    int32_t npcCount = 0;
    float rate = 0;
    bool bossFlag = false;

    void read(const VariantMap& row, const Data& data);
};

class ProduceEnemySupportCharacter {
public:
    int32_t leaderCharacterId = 0;
    // LINK supportCharacterIds | vector<int32> | "supportCharacterId%d" for %d = 1 to 4

    void read(const VariantMap& row, const Data& data);
};

class ProduceEnemyConfig {
public:
    int32_t produceId = 0;
    // LINK battleType | ProduceBattleType | "battleType"
    int32_t routeId = 0;
    // LINK enemyDifficultyType | DifficultyType | "enemyDifficultyType"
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

class ProduceEnemyDifficultyBadge {
public:
    int32_t produceId = 0;
    // LINK battleType | ProduceBattleType | "battleType"
    int32_t routeId = 0;
    std::string difficulty1BadgeImagePath;
    std::string difficulty2BadgeImagePath;
    std::string difficulty3BadgeImagePath;
    std::string descriptionImagePath;

    void read(const VariantMap& row, const Data& data);
};

class ProduceBattleStatusRank {
public:
    // LINK battleStatusType | BattleStatusType | "battleStatusType"
    int32_t battleStatusRank = 0;
    // LINK rankInitialId | Rank | "rankInitialId"
    float minValue = 0;
    int32_t assessmentPoint = 0;

    void read(const VariantMap& row, const Data& data);
};

class ProduceExtraBattleAppearance {
public:
    int32_t produceId = 0;
    int32_t internalId = 0;
    int32_t priority = 0;
    int32_t appearanceTargetType = 0;
    int32_t appearanceTargetCondition = 0;
    int32_t applyCount = 0;
    int32_t applyAppearanceRate = 0;
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;

    void read(const VariantMap& row, const Data& data);
};

// The battles of a produce run and their enemies.
class ProduceBattleTables {
public:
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
