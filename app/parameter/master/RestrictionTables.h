#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

class ChallengeQuestStageConsumeEnergy {
public:
    int32_t challengeQuestStageId = 0;
    int32_t difficultyType = 0;
    int32_t questEnergy = 0;
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;

    void read(const VariantMap& row, const Data& data);
};

class QuestStageConsumeEnergy {
public:
    int32_t questAreaId = 0;
    int32_t difficultyType = 0;
    int32_t questStageId = 0;
    int32_t questEnergy = 0;
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;

    void read(const VariantMap& row, const Data& data);
};

class QuestBattleCharacterRestriction {
public:
    int32_t restrictionId = 0;
    int32_t questAreaId = 0;
    // LINK difficultyType | uint16 | "difficultyType"
    // LINK questStageId | uint16 | "questStageId"
    int32_t restrictionConditionGroupId = 0;
    std::string popText;
    std::string thumbnailCcbiPath;
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;

    void read(const VariantMap& row, const Data& data);
};

class BattleCharacterRestrictionCondition {
public:
    int32_t restrictionConditionGroupId = 0;
    int32_t internalId = 0;
    int32_t restrictionConditionType = 0;
    std::string conditionValues;
    bool permitFlag = false;

    void read(const VariantMap& row, const Data& data);
};

// Energy costs of stages, and who may fight in them.
class RestrictionTables {
public:
protected:
    std::vector<ChallengeQuestStageConsumeEnergy> _challengeQuestStageConsumeEnergies;
    std::vector<QuestStageConsumeEnergy> _questStageConsumeEnergies;
    std::vector<QuestBattleCharacterRestriction> _questBattleCharacterRestrictions;
    std::vector<BattleCharacterRestrictionCondition> _battleCharacterRestrictionConditions;
};

}  // namespace talvek::parameter::master
