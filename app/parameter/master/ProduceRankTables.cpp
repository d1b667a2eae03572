/*
 * Reads and searches the tables around a produced character's rank: the ladder of ranks, advice,
 * observations, rewards, recommended levels and generic lines. A rank is a number on the ladder,
 * while a grade is the coarser Rank value that several ranks can share, and ProduceTotalRank links
 * the two. Some lookups take the number and others the grade, so the two must not be mixed up.
 */
#include "app/parameter/master/ProduceRankTables.h"

#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void ProduceGenericComment::read(const VariantMap& row, const Data&) {
    characterId = rowInt(row, "characterId");
    comments = rowTextList(row, "comment");
}

void ProduceTotalRank::read(const VariantMap& row, const Data&) {
    rank = rowInt(row, "rank");
    rankInitialId = rowEnum<Rank>(row, "rankInitialId");
    displayId = rowInt(row, "displayId");
    minAssessmentPoint = rowInt(row, "minAssessmentPoint");
}

void ProduceRankAdvice::read(const VariantMap& row, const Data&) {
    rankInitialId = rowEnum<Rank>(row, "rankInitialId");
    internalId = rowInt(row, "internalId");
    advice = rowText(row, "advice");
}

void ProduceObservation::read(const VariantMap& row, const Data& data) {
    no = rowInt(row, "no");
    // The type number is resolved to a Style here, so the styles have to be in data before the
    // observations are read.
    style = data.findStyleByType(rowInt(row, "styleType"));
    minAssessmentPoint = rowInt(row, "minAssessmentPoint");
    strength = rowInt(row, "strength");
    agility = rowInt(row, "agility");
    dexterity = rowInt(row, "dexterity");
    spirit = rowInt(row, "spirit");
}

void ProduceRankFirstTimeReward::read(const VariantMap& row, const Data&) {
    produceId = rowInt(row, "produceId");
    rank = rowInt(row, "rank");
    rewardGroupId = rowInt64(row, "rewardGroupId");
}

void ProduceRecommendLevel::read(const VariantMap& row, const Data&) {
    rank = rowInt(row, "rank");
    nextTargetRankInitialId = rowEnum<Rank>(row, "nextTargetRankInitialId");
    recommendLevel = rowInt(row, "recommendLevel");
}

// Uses the type as an index into the comments of the group: type 2 is the third line.
std::string ProduceRankTables::findProduceGenericCommentText(int32_t characterGroupId, ProduceGenericComment::Type type) const {
    const auto* row = findFirst(_produceGenericComments,
                                [=](const ProduceGenericComment& comment) { return comment.characterId == characterGroupId; });
    // The cast to an unsigned type lets one comparison cover both ends, as a negative type becomes
    // a huge index and ends in the fixed text.
    const size_t line = size_t(type);
    return row && line < row->comments.size() ? row->comments[line] : "무효 범용 대사";
}

const ProduceTotalRank* ProduceRankTables::findProduceTotalRank(int32_t rank) const {
    return findFirst(_produceTotalRanks, [=](const ProduceTotalRank& row) { return row.rank == rank; });
}

// Several ranks can have the grade, and the one with the fewest assessment points is where the
// grade begins. Null if no rank has it.
const ProduceTotalRank* ProduceRankTables::getLowestProduceTotalRankByRankInitialId(Rank grade) const {
    return findLowest(_produceTotalRanks, &ProduceTotalRank::minAssessmentPoint,
                      [=](const ProduceTotalRank& row) { return row.rankInitialId == grade; });
}

const ProduceTotalRank* ProduceRankTables::getLowestProduceTotalRank() const {
    return findLowest(_produceTotalRanks, &ProduceTotalRank::minAssessmentPoint, [](const ProduceTotalRank&) { return true; });
}

std::vector<const ProduceRankAdvice*> ProduceRankTables::findProduceRankAdvicesByRank(Rank grade) const {
    return findAll(_produceRankAdvices, [=](const ProduceRankAdvice& advice) { return advice.rankInitialId == grade; });
}

std::vector<const ProduceObservation*> ProduceRankTables::getProduceObservationPtrListByStyleType(const Style* style) const {
    // Styles are compared by address, so the argument has to be the object that data gave out. The
    // null test keeps a null argument from matching the rows whose style was not found.
    return findAll(_produceObservations, [=](const ProduceObservation& row) { return row.style && row.style == style; });
}

std::vector<const ProduceRankFirstTimeReward*> ProduceRankTables::getProduceRankFirstTimeRewardPtrList(int32_t produceId) const {
    return findAll(_produceRankFirstTimeRewards,
                   [=](const ProduceRankFirstTimeReward& reward) { return reward.produceId == produceId; });
}

// Gives a single reward, not a list. Course and rank both have to match, since courses can reward
// the same rank differently.
const ProduceRankFirstTimeReward* ProduceRankTables::findProduceRankFirstTimeRewardPtrList(int32_t produceId,
                                                                                           int32_t rank) const {
    return findFirst(_produceRankFirstTimeRewards, [=](const ProduceRankFirstTimeReward& reward) {
        return reward.produceId == produceId && reward.rank == rank;
    });
}

// Takes the highest row that starts at or below the rank and whose target grade still lies ahead.
// Say rank 7 has grade C, and the rows are rank 1 for C, rank 5 for B and rank 9 for A: the first
// is out because C is already reached, the third because 9 is above 7, so the row of rank 5 is
// chosen.
const ProduceRecommendLevel* ProduceRankTables::findProduceRecommendLevel(int32_t rank) const {
    const ProduceTotalRank* reached = findProduceTotalRank(rank);
    // For a rank that is not on the ladder the grade is NONE, below all others, so that in effect
    // the rank number alone decides.
    const Rank grade = reached ? reached->rankInitialId : Rank::NONE;
    // The comparison of grades relies on Rank being declared from the lowest up.
    return findHighest(_produceRecommendLevels, &ProduceRecommendLevel::rank,
                       [=](const ProduceRecommendLevel& row) { return row.rank <= rank && grade < row.nextTargetRankInitialId; });
}

}  // namespace talvek::parameter::master
