#pragma once

#include "app/parameter/master/EventTables.h"

namespace talvek::parameter::user {

// The points of one kind that the player has in an event.
class PointEvent {
public:
    const master::PointEventPointType* type = nullptr;
    int32_t point = 0;
};

}  // namespace talvek::parameter::user
