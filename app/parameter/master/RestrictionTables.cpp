#include "app/parameter/master/RestrictionTables.h"

#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void ChallengeQuestStageConsumeEnergy::read(const VariantMap& row, const Data&) {
    challengeQuestStageId = rowInt(row, "challengeQuestStageId");
    difficultyType = rowInt(row, "difficultyType");
    questEnergy = rowInt(row, "questEnergy");
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
}

void QuestStageConsumeEnergy::read(const VariantMap& row, const Data&) {
    questAreaId = rowInt(row, "questAreaId");
    difficultyType = rowInt(row, "difficultyType");
    questStageId = rowInt(row, "questStageId");
    questEnergy = rowInt(row, "questEnergy");
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
}

void QuestBattleCharacterRestriction::read(const VariantMap& row, const Data&) {
    restrictionId = rowInt(row, "restrictionId");
    questAreaId = rowInt(row, "questAreaId");
    restrictionConditionGroupId = rowInt(row, "restrictionConditionGroupId");
    popText = rowText(row, "popText");
    thumbnailCcbiPath = rowText(row, "thumbnailCcbiPath");
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
}

void BattleCharacterRestrictionCondition::read(const VariantMap& row, const Data&) {
    restrictionConditionGroupId = rowInt(row, "restrictionConditionGroupId");
    internalId = rowInt(row, "internalId");
    restrictionConditionType = rowInt(row, "restrictionConditionType");
    conditionValues = rowText(row, "conditionValues");
    permitFlag = rowBool(row, "permitFlag");
}

}  // namespace talvek::parameter::master
