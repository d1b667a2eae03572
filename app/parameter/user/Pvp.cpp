/*
 * Holds the arena's rankings and logs in one shared instance, and works out from the rules and the
 * clock when battles are possible. The lookups search the instance's own lists, while the timing
 * functions are static and read the player, the rules and the configuration instead.
 * canBattleRival() builds on getRematchTime(), so both agree on when a group is ready.
 */
#include "app/parameter/user/Pvp.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "lib/Singleton.h"
#include "lib/UnixTime.h"

namespace talvek::parameter::user {

namespace {
constexpr size_t MAX_BATTLE_LOGS = 10;
constexpr int HOURS_PER_DAY = 24;
constexpr int DAYS_PER_WEEK = 7;
constexpr int64_t SECONDS_PER_DAY = 86400;

Singleton<Pvp> instance;

template <class Record, class Value, class Wanted>
Record* findBy(std::vector<Record>& records, Value Record::*key, Wanted wanted) {
    const auto found = std::find_if(records.begin(), records.end(), [=](const Record& record) { return record.*key == wanted; });
    return found != records.end() ? &*found : nullptr;
}

}  // namespace

void PvpWinCount::read(const VariantMap& row) {
    pvpEnemyGroupId = master::rowInt(row, "pvpEnemyGroupId");
    lastWinDatetime = master::rowInt64(row, "lastWinDatetime");
    winCount = master::rowInt(row, "winCount");
}

void PvpRate::read(const VariantMap& row) { pvpRate = master::rowInt(row, "pvpRate"); }

Pvp* Pvp::getInstance() { return instance.get(); }
void Pvp::destroyInstance() { instance.destroy(); }

PvpUserInfo* Pvp::getCurrentRankedUser(int64_t userId) { return findBy(currentRankedUsers, &PvpUserInfo::userId, userId); }
PvpUserInfo* Pvp::getPreviousRankedUser(int64_t userId) { return findBy(previousRankedUsers, &PvpUserInfo::userId, userId); }
BattleLog* Pvp::getBattleLog(int64_t internalId) { return findBy(battleLogs, &BattleLog::internalId, internalId); }

void Pvp::addAttackLog(BattleLog log) {
    // Room is made before the insert: of 10 logs the last is cut, and the new one in front makes
    // it 10 again. Pointers from getBattleLog() don't survive this.
    if (battleLogs.size() >= MAX_BATTLE_LOGS) battleLogs.resize(MAX_BATTLE_LOGS - 1);
    battleLogs.insert(battleLogs.begin(), std::move(log));
}

int64_t Pvp::getRematchTime(const master::PvpEnemyGroup* group) {
    const PvpWinCount* wins = player().findPvpWinCount(group->pvpEnemyGroupId);
    if (!wins) return 0;
    // A wait that is over would be negative without the clamp and fail the test for 0 in
    // canBattleRival().
    return std::max<int64_t>(0, UnixTime::getInstance()->getRemainingSecondsFrom(wins->lastWinDatetime + group->latency));
}

bool Pvp::canBattleRival() {
    const auto& groups = rules().getPvpEnemyGroups();
    return std::any_of(groups.begin(), groups.end(), [](const master::PvpEnemyGroup& group) {
        return getRematchTime(&group) == 0 && player().isReleasedPvpEnemyGroup(&group);
    });
}

int64_t Pvp::getRemainingTimeUntilReopening() {
    const int closingHour = configInt(master::Config::Type::PVP_PAUSE_START_HOUR);
    const int closingDay = configInt(master::Config::Type::PVP_PAUSE_WEEKDAY);
    // Closing on day 6 at 22 for 10 hours gives 32, so it opens on day 7 at 8.
    const int end = closingHour + configInt(master::Config::Type::PVP_PAUSE_HOURS);
    // May be a day of the next week.
    const int openingDay = closingDay + end / HOURS_PER_DAY;
    const int openingHour = end % HOURS_PER_DAY;

    tm now = UnixTime::getInstance()->getGmTime(false);
    const int hour = now.tm_hour;
    int day = now.tm_wday;
    // Sunday is 0 in `tm_wday`. If the pause runs into the next week, it is counted as 7 here, so
    // that it comes after Saturday, 6.
    if (openingDay >= DAYS_PER_WEEK && day < closingDay) day += DAYS_PER_WEEK;

    // Whole hours: the one in which it opens still counts as closed.
    const bool afterClosing = day > closingDay || (day == closingDay && hour >= closingHour);
    const bool beforeOpening = day < openingDay || (day == openingDay && hour <= openingHour);
    if (!afterClosing || !beforeOpening) return 0;

    now.tm_hour = openingHour;
    now.tm_min = now.tm_sec = 0;
    // Both days are on the same count, so the difference is the days still to go: 7 - 6 is one on
    // Saturday, 7 - 7 none on Sunday.
    const int64_t opening = UnixTime::getTimeGm(&now) + (openingDay - day) * SECONDS_PER_DAY;
    return UnixTime::getInstance()->getRemainingSecondsFrom(opening);
}

}  // namespace talvek::parameter::user
