/*
 * Turns the purchases already made into the number still allowed and counts it down with later
 * ones; `goods` has to be set before either method runs.
 */
#include "app/parameter/user/PointEventPurchaseCount.h"

namespace talvek::parameter::user {

namespace {
constexpr int32_t LIMIT_ONCE = 7;
}

void PointEventPurchaseCount::setRemainingCount(int purchases) {
    const int32_t type = goods->purchaseLimitType;
    // Stays at 1 however much is bought, as subCount() skips this type.
    if (type == master::PointEventGoods::NO_LIMIT)
        remainingCount = 1;
    else if (type == LIMIT_ONCE)
        remainingCount = 1 - purchases;
    else if (type > master::PointEventGoods::NO_LIMIT && type < LIMIT_ONCE)
        remainingCount = goods->purchaseLimitValue - purchases;
}

void PointEventPurchaseCount::subCount() {
    if (goods->purchaseLimitType != master::PointEventGoods::NO_LIMIT) --remainingCount;
}

}  // namespace talvek::parameter::user
