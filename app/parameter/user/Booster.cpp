/*
 * Works out how long a booster runs when events of the same type overlap it. Starting one adds
 * event time to its end, and asking for its own time takes the rest of that event time out again,
 * so both loops must agree on which events count.
 */
#include "app/parameter/user/Booster.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "lib/Assert.h"
#include "lib/UnixTime.h"

namespace talvek::parameter::user {

namespace {
constexpr int64_t SECONDS_PER_HOUR = 3600;
}

void Booster::fixBoostTime() {
    const int64_t now = UnixTime::getInstance()->getUnixTime();
    // `effectValue` counts hours. Without an item the own time is 0, though an event that is
    // already running still adds its rest.
    int64_t end = now + (item ? item->effectValue * SECONDS_PER_HOUR : 0);
    // An event that it runs into prolongs it, and so it may run into the next one.
    for (const master::BoosterEvent* event : rules().getBoosterEventListSortByStartTime()) {
        if (event->boosterType != boosterType || event->endDatetime <= now) continue;
        // A one-hour item started at 0, with an event from 1800 to 5400, ends at 3600 + 3600 =
        // 7200.
        if (event->startDatetime <= now)
            end += event->endDatetime - now;
        else if (event->startDatetime <= end)
            end += event->endDatetime - event->startDatetime;
    }
    startDatetime = now;
    endDatetime = end;
}

int64_t Booster::getFixedBoostTime() const {
    const int64_t now = UnixTime::getInstance()->getUnixTime();
    int64_t remaining = endDatetime - now;
    for (const master::BoosterEvent* event : rules().getBoosterEventListSortByStartTime()) {
        // Events that were over by `startDatetime` never went into the end, so they must not be
        // taken off. With an end of 7200 and an event from 1800 to 5400, time 1800 gives 5400 -
        // 3600 and time 3600 gives 3600 - 1800: the own time stands still at 1800 during the
        // event.
        if (event->boosterType != boosterType || event->endDatetime <= startDatetime || event->endDatetime < now) continue;
        if (event->startDatetime <= now)
            remaining -= event->endDatetime - now;
        else if (event->startDatetime <= endDatetime)
            remaining -= event->endDatetime - event->startDatetime;
    }
    return remaining;
}

const master::Item* Booster::getTargetItem(master::BoosterType type) {
    switch (type) {
        case master::BoosterType::STRENGTH_BALL: return rules().findItemById(master::Item::STRENGTH_BALL_ID);
        case master::BoosterType::COIN: return rules().findItemById(master::Item::COIN_ID);
    }
    return nullptr;
}

master::BoosterType Booster::convertPurposeTypeToBoosterType(master::Item::PurposeType purpose) {
    if (purpose == master::Item::PurposeType::COIN_BOOSTER) return master::BoosterType::COIN;
    (void)ASSERTED(purpose == master::Item::PurposeType::STRENGTH_BALL_BOOSTER);
    return master::BoosterType::STRENGTH_BALL;
}

}  // namespace talvek::parameter::user
