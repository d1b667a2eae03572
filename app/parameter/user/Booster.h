#pragma once

#include "app/parameter/master/ItemTables.h"

namespace talvek::parameter::master {
enum class BoosterType : int32_t;
}

namespace talvek::parameter::user {

// Raises what battles bring in of one item, for a time. Events do the same for everybody, so they prolong it.
class Booster {
public:
    master::BoosterType boosterType{};
    const master::Item* item = nullptr;
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;

    // Starts it now, for as long as the item says.
    void fixBoostTime();
    // Seconds that it still runs by itself, without those of events.
    int64_t getFixedBoostTime() const;

    // What the type raises; null for an unknown one.
    static const master::Item* getTargetItem(master::BoosterType type);
    static master::BoosterType convertPurposeTypeToBoosterType(master::Item::PurposeType purpose);
};

}  // namespace talvek::parameter::user
