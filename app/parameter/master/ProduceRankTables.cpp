#include "app/parameter/master/ProduceRankTables.h"

#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void ProduceGenericComment::read(const VariantMap& row, const Data&) {
    characterId = rowInt(row, "characterId");
    comments = rowTextList(row, "comment");
}

void ProduceTotalRank::read(const VariantMap& row, const Data&) {
    rank = rowInt(row, "rank");
    displayId = rowInt(row, "displayId");
    minAssessmentPoint = rowInt(row, "minAssessmentPoint");
}

void ProduceRankAdvice::read(const VariantMap& row, const Data&) {
    internalId = rowInt(row, "internalId");
    advice = rowText(row, "advice");
}

void ProduceObservation::read(const VariantMap& row, const Data&) {
    no = rowInt(row, "no");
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
    recommendLevel = rowInt(row, "recommendLevel");
}

}  // namespace talvek::parameter::master
