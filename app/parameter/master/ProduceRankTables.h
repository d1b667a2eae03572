#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

// The grades, from the lowest up.
enum class Rank : int32_t { NONE, G, F, E, D, C, B, A, S, SS };

// Lines of a character group for any occasion.
class ProduceGenericComment {
public:
    // Which line, from 0: stories name it.
    enum class Type : int32_t {};

    // That of the group.
    int32_t characterId = 0;
    std::vector<std::string> comments;

    void read(const VariantMap& row, const Data& data);
};

// A step of the ladder on which produced characters stand. Several ranks share a grade.
class ProduceTotalRank {
public:
    int32_t rank = 0;
    Rank rankInitialId{};
    int32_t displayId = 0;
    int32_t minAssessmentPoint = 0;

    void read(const VariantMap& row, const Data& data);
};

class ProduceRankAdvice {
public:
    Rank rankInitialId{};
    int32_t internalId = 0;
    std::string advice;

    void read(const VariantMap& row, const Data& data);
};

// What the judge looks for in a character of a style.
class ProduceObservation {
public:
    int32_t no = 0;
    const Style* style = nullptr;
    int32_t minAssessmentPoint = 0;
    int32_t strength = 0;
    int32_t agility = 0;
    int32_t dexterity = 0;
    int32_t spirit = 0;

    void read(const VariantMap& row, const Data& data);
};

// For the first character of a course that reaches the rank.
class ProduceRankFirstTimeReward {
public:
    int32_t produceId = 0;
    int32_t rank = 0;
    int64_t rewardGroupId = 0;

    void read(const VariantMap& row, const Data& data);
};

// The level at which the next grade comes into reach.
class ProduceRecommendLevel {
public:
    // The lowest rank that this is for.
    int32_t rank = 0;
    Rank nextTargetRankInitialId{};
    int32_t recommendLevel = 0;

    void read(const VariantMap& row, const Data& data);
};

// Ranks, comments and rewards of a produce run.
class ProduceRankTables {
public:
    // A fixed text where there is no such line.
    std::string findProduceGenericCommentText(int32_t characterGroupId, ProduceGenericComment::Type type) const;

    const std::vector<ProduceTotalRank>& getProduceTotalRanks() const { return _produceTotalRanks; }
    const ProduceTotalRank* findProduceTotalRank(int32_t rank) const;
    // By assessment points, of a grade or of all.
    const ProduceTotalRank* getLowestProduceTotalRankByRankInitialId(Rank grade) const;
    const ProduceTotalRank* getLowestProduceTotalRank() const;

    std::vector<const ProduceRankAdvice*> findProduceRankAdvicesByRank(Rank grade) const;
    std::vector<const ProduceObservation*> getProduceObservationPtrListByStyleType(const Style* style) const;
    std::vector<const ProduceRankFirstTimeReward*> getProduceRankFirstTimeRewardPtrList(int32_t produceId) const;
    const ProduceRankFirstTimeReward* findProduceRankFirstTimeRewardPtrList(int32_t produceId, int32_t rank) const;
    // For somebody whose best rank this is.
    const ProduceRecommendLevel* findProduceRecommendLevel(int32_t rank) const;

protected:
    std::vector<ProduceGenericComment> _produceGenericComments;
    std::vector<ProduceTotalRank> _produceTotalRanks;
    std::vector<ProduceRankAdvice> _produceRankAdvices;
    std::vector<ProduceObservation> _produceObservations;
    std::vector<ProduceRankFirstTimeReward> _produceRankFirstTimeRewards;
    std::vector<ProduceRecommendLevel> _produceRecommendLevels;
};

}  // namespace talvek::parameter::master
