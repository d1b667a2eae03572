#pragma once

#include "app/parameter/master/EventTables.h"

namespace talvek::parameter::user {

// How often the player can still exchange points for something.
class PointEventPurchaseCount {
public:
    const master::PointEventGoods* goods = nullptr;
    int32_t remainingCount = 0;

    void setRemainingCount(int purchases);
    void subCount();
};

}  // namespace talvek::parameter::user
