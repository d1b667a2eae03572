#pragma once

#include <vector>

#include "app/parameter/produce/Points.h"

namespace talvek::parameter {

// One way to spend full weather gauges: all points of one kind become points of others.
class PointConversion {
public:
    struct Target {
        master::EffectStatusType type;
        float coefficient;
    };
    struct Change {
        master::EffectStatusType type;
        int32_t amount;
    };

    master::EffectStatusType source{};
    std::vector<Target> targets;

    // Those of the course that have something to convert, in the order of their table.
    static std::vector<PointConversion> findAll(int32_t produceId, const master::ExperimentPoint& points);

    // What each target gains, rounded up, and last what the source loses.
    std::vector<Change> getChanges(const master::ExperimentPoint& points) const;
    master::ExperimentPoint getTotalChange(const master::ExperimentPoint& points) const;
};

}  // namespace talvek::parameter
