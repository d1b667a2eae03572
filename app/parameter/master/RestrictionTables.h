#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::user {
class BattleCharacter;
}

namespace talvek::parameter::master {

// What a challenge stage costs for a time.
class ChallengeQuestStageConsumeEnergy {
public:
    int32_t challengeQuestStageId = 0;
    int32_t difficultyType = 0;
    int32_t questEnergy = 0;
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;

    void read(const VariantMap& row, const Data& data);
};

// What a quest stage costs for a time.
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

// Who may fight in a stage, for a time.
class QuestBattleCharacterRestriction {
public:
    int32_t restrictionId = 0;
    int32_t questAreaId = 0;
    // 0 for every difficulty, and for every stage.
    uint16_t difficultyType = 0;
    uint16_t questStageId = 0;
    int32_t restrictionConditionGroupId = 0;
    // The explanation, and the layout that marks a thumbnail.
    std::string popText;
    std::string thumbnailCcbiPath;
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;

    void read(const VariantMap& row, const Data& data);
};

// Holds one property of a character against a list. Whoever fails one condition of the group may not fight.
class BattleCharacterRestrictionCondition {
public:
    // The properties; any other restricts everyone.
    static constexpr int32_t TYPE_MAN = 1;
    static constexpr int32_t TYPE_ELEMENT = 2;
    static constexpr int32_t TYPE_STYLE = 3;
    static constexpr int32_t TYPE_CHARACTER_GROUP = 4;
    static constexpr int32_t TYPE_CHARACTER = 5;
    static constexpr int32_t TYPE_RUNES = 6;

    int32_t restrictionConditionGroupId = 0;
    int32_t internalId = 0;
    int32_t restrictionConditionType = 0;
    // Whole numbers with commas between.
    std::string conditionValues;
    // Whether only these values may fight; else they may not.
    bool permitFlag = false;

    void read(const VariantMap& row, const Data& data);
    // True for a character that may not fight.
    bool checkBattleCharacter(const user::BattleCharacter* character) const;
};

// Energy costs of stages, and who may fight in them.
class RestrictionTables {
public:
    // The cost in force now, or null when the stage's own applies.
    const QuestStageConsumeEnergy* findEnableQuestStageConsumeEnergy(int32_t questAreaId, int32_t questStageId,
                                                                     int32_t difficultyType) const;
    const ChallengeQuestStageConsumeEnergy* findEnableChallengeQuestStageConsumeEnergy(int32_t challengeQuestStageId,
                                                                                       int32_t difficultyType) const;

    // The restriction in force now: the last of the table that fits.
    const QuestBattleCharacterRestriction* findQuestBattleCharacterRestriction(int32_t questAreaId, int32_t difficultyType,
                                                                               int32_t questStageId) const;
    const QuestBattleCharacterRestriction* findQuestBattleCharacterRestriction(const QuestStage* stage) const;
    std::vector<const BattleCharacterRestrictionCondition*> getBattleCharacterRestrictionConditionPtrList(
        int32_t restrictionConditionGroupId) const;

protected:
    std::vector<ChallengeQuestStageConsumeEnergy> _challengeQuestStageConsumeEnergies;
    std::vector<QuestStageConsumeEnergy> _questStageConsumeEnergies;
    std::vector<QuestBattleCharacterRestriction> _questBattleCharacterRestrictions;
    std::vector<BattleCharacterRestrictionCondition> _battleCharacterRestrictionConditions;
};

}  // namespace talvek::parameter::master
