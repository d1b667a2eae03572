/*
 * Offers the conversions an account can make and works out what one would change, without touching
 * the account. `findAll` joins groups to their rows by `conversionGroupId`; the other two methods
 * apply the coefficients to whatever points they are given at that time.
 */
#include "app/parameter/produce/PointConversion.h"

#include <algorithm>
#include <cmath>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"

namespace talvek::parameter {

namespace {

// `pointsOf` indexes an array by type, so any type outside the four must be kept out here.
bool isKindOfPoints(master::EffectStatusType type) {
    return std::find(std::begin(POINT_TYPES), std::end(POINT_TYPES), type) != std::end(POINT_TYPES);
}

}  // namespace

std::vector<PointConversion> PointConversion::findAll(int32_t produceId, const master::ExperimentPoint& points) {
    std::vector<PointConversion> found;
    for (const master::ProducePointConversionGroup& group : rules().getProducePointConversionGroups()) {
        const master::EffectStatusType source = group.sourceTrainingParameterType;
        if (group.produceId != produceId || !isKindOfPoints(source) || points.get(source) <= 0) continue;
        PointConversion& conversion = found.emplace_back();
        conversion.source = source;
        for (const master::ProducePointConversion& row : rules().getProducePointConversions()) {
            if (row.conversionGroupId == group.conversionGroupId && isKindOfPoints(row.convertedTrainingParameterType))
                conversion.targets.push_back({row.convertedTrainingParameterType, row.coefficient});
        }
    }
    return found;
}

std::vector<PointConversion::Change> PointConversion::getChanges(const master::ExperimentPoint& points) const {
    const int32_t given = points.get(source);
    std::vector<Change> changes;
    // 15 points at a coefficient of 0.5 give 8, while the source still loses all 15.
    for (const Target& target : targets) changes.push_back({target.type, int32_t(std::ceil(float(given) * target.coefficient))});
    changes.push_back({source, -given});
    return changes;
}

master::ExperimentPoint PointConversion::getTotalChange(const master::ExperimentPoint& points) const {
    master::ExperimentPoint total;
    // Added rather than assigned, because a kind may occur more than once, even as both source and
    // target.
    for (const Change& change : getChanges(points)) pointsOf(total, change.type) += change.amount;
    return total;
}

}  // namespace talvek::parameter
