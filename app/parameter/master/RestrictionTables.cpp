/*
 * Reads the rows that change a stage's energy cost or bar characters from it, and answers which of
 * them apply. A restriction is found by stage and time, its group id leads on to the conditions,
 * and checkBattleCharacter holds a character against one condition at a time. The rows refer to
 * each other by number and not by pointer, so these tables can be read in any order. The
 * time-bound lookups depend on the clock, so the same call may answer differently later.
 */
#include "app/parameter/master/RestrictionTables.h"

#include "app/parameter/master/Data.h"
#include "app/parameter/user/BattleCharacter.h"
#include "lib/StringUtil.h"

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
    // Difficulty and stage are narrowed to 16 bits, so their ids have to stay within 0 to 65535. A
    // 0 is kept as it is, because the lookup takes it as a wildcard.
    difficultyType = uint16_t(rowInt(row, "difficultyType"));
    questStageId = uint16_t(rowInt(row, "questStageId"));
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

// The character must not be null, but its master, group, element or style may be missing. A
// missing property is compared as 0, so a permission without 0 in its list restricts such a
// character, and a ban without 0 lets it pass.
bool BattleCharacterRestrictionCondition::checkBattleCharacter(const user::BattleCharacter* character) const {
    const std::vector<int> values = StringUtil::splitToInt(conditionValues, ',');
    // A permission restricts whoever a ban lets pass.
    const auto restrictedFor = [&](auto property) {
        // With the values 3 and 5, a ban gives true != false for 3, which is restricted, and false
        // != false for 4, which passes. A permission turns both round. When there are no values, a
        // ban restricts nobody and a permission everybody.
        return (std::find(values.begin(), values.end(), int(property)) != values.end()) != permitFlag;
    };
    const Character* master = character->master;
    const CharacterGroup* group = master ? master->characterGroup : nullptr;
    switch (restrictionConditionType) {
        case TYPE_MAN: {
            // Only the first number counts: 1 asks for a set flag, anything else for an unset one,
            // and a character without a group counts as unset. With 1 and a permission, a flagged
            // character gives (true == true) != true and passes, while an unflagged one is
            // restricted.
            const bool wanted = !values.empty() && values.front() == 1;
            return ((group && group->manFlag) == wanted) != permitFlag;
        }
        case TYPE_ELEMENT: return restrictedFor(master && master->element ? master->element->elementType : Element::Type());
        case TYPE_STYLE: return restrictedFor(master && master->style ? master->style->styleType : StyleType());
        case TYPE_CHARACTER_GROUP: return restrictedFor(group ? group->characterGroupId : 0);
        case TYPE_CHARACTER: return restrictedFor(master ? master->characterId : 0);
        // The list of values plays no part here.
        case TYPE_RUNES:
            // One slot is enough: an empty one where runes are asked for, a filled one where they are forbidden.
            return std::any_of(character->runeSlots.begin(), character->runeSlots.end(),
                               [&](const auto& rune) { return bool(rune) != permitFlag; });
        default: return true;
    }
}

// Takes the stage before the difficulty, while findQuestBattleCharacterRestriction takes the
// difficulty first. All of them are int32_t, so swapped arguments still compile.
const QuestStageConsumeEnergy* RestrictionTables::findEnableQuestStageConsumeEnergy(int32_t questAreaId, int32_t questStageId,
                                                                                    int32_t difficultyType) const {
    return findNewestInForce(_questStageConsumeEnergies, [=](const QuestStageConsumeEnergy& cost) {
        // All three have to match exactly: 0 is no wildcard here, unlike in the restrictions.
        return cost.questAreaId == questAreaId && cost.questStageId == questStageId && cost.difficultyType == difficultyType;
    });
}

const ChallengeQuestStageConsumeEnergy* RestrictionTables::findEnableChallengeQuestStageConsumeEnergy(
    int32_t challengeQuestStageId, int32_t difficultyType) const {
    return findNewestInForce(_challengeQuestStageConsumeEnergies, [=](const ChallengeQuestStageConsumeEnergy& cost) {
        return cost.challengeQuestStageId == challengeQuestStageId && cost.difficultyType == difficultyType;
    });
}

const QuestBattleCharacterRestriction* RestrictionTables::findQuestBattleCharacterRestriction(int32_t questAreaId,
                                                                                              int32_t difficultyType,
                                                                                              int32_t questStageId) const {
    const auto fitting = findAll(_questBattleCharacterRestrictions, [=](const QuestBattleCharacterRestriction& row) {
        // The area has no wildcard. The clock is asked last, only for rows whose ids already fit.
        return row.questAreaId == questAreaId && (row.difficultyType == 0 || row.difficultyType == difficultyType) &&
               (row.questStageId == 0 || row.questStageId == questStageId) &&
               UnixTime::getInstance()->isValidTerm(row.startDatetime, row.endDatetime);
    });
    // Position decides, not precision. If a row for every stage of an area comes after a row for
    // stage 3 alone, stage 3 gets the general one, so exceptions belong below the general rows.
    return fitting.empty() ? nullptr : fitting.back();
}

const QuestBattleCharacterRestriction* RestrictionTables::findQuestBattleCharacterRestriction(const QuestStage* stage) const {
    return findQuestBattleCharacterRestriction(stage->questAreaId, int32_t(stage->difficultyType), stage->stageId);
}

std::vector<const BattleCharacterRestrictionCondition*> RestrictionTables::getBattleCharacterRestrictionConditionPtrList(
    int32_t restrictionConditionGroupId) const {
    return findAll(_battleCharacterRestrictionConditions, [=](const BattleCharacterRestrictionCondition& condition) {
        return condition.restrictionConditionGroupId == restrictionConditionGroupId;
    });
}

}  // namespace talvek::parameter::master
