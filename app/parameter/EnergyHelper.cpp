/*
 * Works out the present energies from the time at which they will be full. Both go through one
 * calculation, with their own maximum and seconds per point. The full time of the first energy
 * also drives a notification on the device, and the time last scheduled is remembered so that
 * repeated calls do not set it again.
 */
#include "app/parameter/EnergyHelper.h"

#include <algorithm>
#include <cmath>
#include <ctime>
#include <limits>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "engine/file/UserDefaults.h"
#include "lib/Korean.h"
#include "lib/UnixTime.h"
#include "lib/platform/Notification.h"

namespace talvek::parameter {

namespace {
constexpr int FULL_ENERGY_NOTIFICATION_ID = 4;
constexpr int64_t NOTIFICATION_DELAY = 5;
constexpr int64_t NOT_SCHEDULED = std::numeric_limits<int64_t>::max();

// The time for which the notification is scheduled.
int64_t scheduledTime = NOT_SCHEDULED;

int currentEnergy(int stored, int max, int64_t fullDatetime, int secondsPerPoint) {
    const int64_t left = UnixTime::getInstance()->getRemainingSecondsFrom(fullDatetime);
    // More than full stays.
    if (left <= 0 || stored >= max) return std::max(stored, max);
    if (secondsPerPoint <= 0) return stored;
    // With a maximum of 50, 300 seconds per point and 650 seconds left, 2.17 points round up to 3
    // missing, which gives 47. A point that is only partly recovered does not count yet.
    const float missing = std::ceil(float(left) / float(secondsPerPoint));
    // The comparison is made on floats, so that a huge wait gives 0 without reaching the cast to
    // int.
    return missing < float(max) ? max - int(missing) : 0;
}
}  // namespace

int EnergyHelper::getCurrentFirstEnegry() {
    const user::UserState& state = player().state;
    return currentEnergy(state.firstEnergy, state.maxFirstEnergy, state.firstEnergyMaxRecoveryDatetime,
                         configInt(master::Config::Type::FIRST_ENERGY_INTERVAL));
}

int EnergyHelper::getCurrentSecondEnegry() {
    const user::UserState& state = player().state;
    return currentEnergy(state.secondEnergy, configInt(master::Config::Type::MAX_SECOND_ENERGY),
                         state.secondEnergyMaxRecoveryDatetime, configInt(master::Config::Type::SECOND_ENERGY_INTERVAL));
}

void EnergyHelper::setFirstEnergyLocalNotification() {
    const user::UserState& state = player().state;
    const int64_t fullTime = state.firstEnergyMaxRecoveryDatetime;
    const bool isOn = UserDefaults::getInstance()->getBoolForKey(Notification::KEY_ENABLED, true);
    if (!isOn || state.firstEnergy >= state.maxFirstEnergy) {
        // Forgetting the time lets the same full time be scheduled again once notifications are
        // back on.
        scheduledTime = NOT_SCHEDULED;
        Notification::Local::cancelSchedule(FULL_ENERGY_NOTIFICATION_ID, 1);
        return;
    }
    const int64_t wait = UnixTime::getInstance()->getRemainingSecondsFrom(fullTime);
    if (fullTime == scheduledTime || wait <= 0) return;
    scheduledTime = fullTime;
    // Successive notifications share one id, so the former one goes before the new one is added.
    Notification::Local::cancelSchedule(FULL_ENERGY_NOTIFICATION_ID, 1);
    const master::Item* energy = rules().findItemById(master::Item::FIRST_ENERGY_ID);
    // The span left is added to the device clock, so a difference between that clock and UnixTime
    // does not shift the notification.
    Notification::Local::addSchedule(sentence("%s를 전부 회복했습니다.", energy ? energy->name.c_str() : ""),
                                     std::time(nullptr) + wait + NOTIFICATION_DELAY, FULL_ENERGY_NOTIFICATION_ID, false);
}

}  // namespace talvek::parameter
