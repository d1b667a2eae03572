#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

class ProduceGenericComment {
public:
    int32_t characterId = 0;
    std::vector<std::string> comments;

    void read(const VariantMap& row, const Data& data);
};

class ProduceTotalRank {
public:
    int32_t rank = 0;
    // LINK rankInitialId | Rank | "rankInitialId"
    int32_t displayId = 0;
    int32_t minAssessmentPoint = 0;

    void read(const VariantMap& row, const Data& data);
};

class ProduceRankAdvice {
public:
    // LINK rankInitialId | Rank | "rankInitialId"
    int32_t internalId = 0;
    std::string advice;

    void read(const VariantMap& row, const Data& data);
};

class ProduceObservation {
public:
    int32_t no = 0;
    // LINK style | const `Style`* | "styleType"
    int32_t minAssessmentPoint = 0;
    int32_t strength = 0;
    int32_t agility = 0;
    int32_t dexterity = 0;
    int32_t spirit = 0;

    void read(const VariantMap& row, const Data& data);
};

class ProduceRankFirstTimeReward {
public:
    int32_t produceId = 0;
    int32_t rank = 0;
    int64_t rewardGroupId = 0;

    void read(const VariantMap& row, const Data& data);
};

class ProduceRecommendLevel {
public:
    int32_t rank = 0;
    // LINK nextTargetRankInitialId | Rank | "nextTargetRankInitialId"
    int32_t recommendLevel = 0;

    void read(const VariantMap& row, const Data& data);
};

// Ranks, comments and rewards of a produce run.
class ProduceRankTables {
public:
protected:
    std::vector<ProduceGenericComment> _produceGenericComments;
    std::vector<ProduceTotalRank> _produceTotalRanks;
    std::vector<ProduceRankAdvice> _produceRankAdvices;
    std::vector<ProduceObservation> _produceObservations;
    std::vector<ProduceRankFirstTimeReward> _produceRankFirstTimeRewards;
    std::vector<ProduceRecommendLevel> _produceRecommendLevels;
};

}  // namespace talvek::parameter::master
