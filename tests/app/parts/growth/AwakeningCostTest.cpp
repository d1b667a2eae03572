#include "app/parts/growth/AwakeningCost.h"

#include <gtest/gtest.h>

using talvek::parts::AwakeningCost;

TEST(AwakeningCost, OwnItemsGoFirstAndGeneralJewelsLast) {
    // In the order of `AwakeningCost::Kind`; a step costs ten fragments.
    const struct {
        AwakeningCost::Counts held;
        int steps;
        AwakeningCost::Counts used;
        bool isAffordable;
    } cases[] = {
        {{9, 99, 1, 99}, 1, {0, 0, 1, 0}, true},
        {{9, 99, 1, 15}, 3, {0, 5, 1, 15}, true},
        {{1, 4, 0, 5}, 1, {1, 0, 0, 0}, true},
        {{1, 0, 1, 9}, 3, {2, 0, 1, 0}, false},
    };
    for (const auto& each : cases) {
        const AwakeningCost cost(each.held, each.steps, 10);
        for (int kind = 0; kind < AwakeningCost::KIND_COUNT; ++kind)
            EXPECT_EQ(cost.used(AwakeningCost::Kind(kind)), each.used[kind]) << &each - cases << ", " << kind;
        EXPECT_EQ(cost.isAffordable(), each.isAffordable) << &each - cases;
    }
}
