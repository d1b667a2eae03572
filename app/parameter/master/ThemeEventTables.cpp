/*
 * Links theme events, their rewards and their character bonuses to events while rows are read, and
 * answers questions about them by event id. Rewards and bonuses hold a pointer to their theme
 * event, which in turn points to its event, so events must be loaded first, then theme events,
 * then the rest. The stored theme events must stay in place after that, or those pointers would
 * dangle. `ThemeEvent` methods go back to the shared rules for bonuses and scripts, while booster
 * events stand apart with their own times.
 */
#include "app/parameter/master/ThemeEventTables.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "lib/UnixTime.h"

namespace talvek::parameter::master {

namespace {
// Rewards and bonuses of an event that the tables lack belong to none.
template <class Record>
bool isOfEvent(const Record& record, int32_t eventId) {
    // Both links can be null when a lookup during reading found nothing, so each is tested before
    // the next is followed.
    return record.themeEvent && record.themeEvent->event && record.themeEvent->event->eventId == eventId;
}
}  // namespace

void ThemeEvent::read(const VariantMap& row, const Data& data) {
    // If the event is unknown this stays null, and `findThemeEventByEventId` then passes over the
    // row. The methods below test it for the same reason.
    event = data.findEventByEventId(rowInt(row, "eventId"));
    themeEventType = rowInt(row, "themeEventType");
    headerImagePaths = rowTextList(row, "headerImagePath");
    itemImagePath = rowText(row, "itemImagePath");
    questAreaCcbiPath = rowText(row, "questAreaCcbiPath");
    novelPath = rowText(row, "novelPath");
    themeEventImagePath = rowText(row, "themeEventImagePath");
    questResultImagePath = rowText(row, "questResultImagePath");
    bgmPath = rowText(row, "bgmPath");
}

void ThemeEventCharacterEventBonus::read(const VariantMap& row, const Data& data) {
    // Resolved through the theme event, not the plain event, so a bonus for an event without a
    // theme event keeps a null link and `isOfEvent` rejects it.
    themeEvent = data.findThemeEventByEventId(rowInt(row, "eventId"));
    characterId = rowInt(row, "characterId");
    awakenCount = rowInt(row, "awakenCount");
    eventBonus = rowFloat(row, "eventBonus");
}

void ThemeEventReward::read(const VariantMap& row, const Data& data) {
    themeEvent = data.findThemeEventByEventId(rowInt(row, "eventId"));
    displayId = rowInt(row, "displayId");
    rewardGroupId = rowInt64(row, "rewardGroupId");
    conditionPoint = rowInt(row, "conditionPoint");
}

void ThemeEventChangeBgm::read(const VariantMap& row, const Data&) {
    // Fills the stage part inherited from `QuestStageID`, which `findThemeEventChangeBgm`
    // compares.
    readId(row);
    // Kept as a plain number, so unlike rewards and bonuses these rows do not depend on events
    // being loaded before them.
    eventId = rowInt(row, "eventId");
    bgmPath = rowText(row, "bgmPath");
}

void BoosterEvent::read(const VariantMap& row, const Data& data) {
    event = data.findEventByEventId(rowInt(row, "eventId"));
    boosterType = rowEnum<BoosterType>(row, "boosterType");
    // The booster's own period, which `findActiveBoosterEvents` checks without asking the linked
    // event.
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
}

bool ThemeEvent::isEnabledPlayQuest() const { return event && event->isActive(); }
// An event without music of its own falls back to a fixed track, so callers should use this rather
// than the field.
std::string ThemeEvent::getBgmPath() const { return bgmPath.empty() ? "sound/bgm/bgm_mypage_01" : bgmPath; }

bool ThemeEvent::hasThemeEventBonusCharacter() const {
    return event && !rules().getThemeEventCharacterEventBonusPtrList(event->eventId).empty();
}

// The rules narrow the bonuses by character and awaken count over all events, and the loop then
// picks the first that belongs to this event. The count must match exactly: a row for 2 is not
// found with 3.
const ThemeEventCharacterEventBonus* ThemeEvent::findThemeEventCharacterEventBonus(int32_t characterId,
                                                                                   int32_t awakenCount) const {
    for (const auto* bonus : rules().getThemeEventCharacterEventBonusPtrList(characterId, awakenCount))
        if (event && isOfEvent(*bonus, event->eventId)) return bonus;
    return nullptr;
}

bool ThemeEvent::hasThemeEventCharacterScript(int32_t characterId) const {
    return event && !rules().findProduceCharacterScriptListByEventId(characterId, event->eventId).empty();
}

// Rewards and bonuses call this while they are read, so it has to work before the remaining tables
// are filled.
const ThemeEvent* ThemeEventTables::findThemeEventByEventId(int32_t eventId) const {
    return findFirst(_themeEvents, [=](const ThemeEvent& row) { return row.event && row.event->eventId == eventId; });
}

std::vector<const ThemeEventReward*> ThemeEventTables::getThemeEventRewardPtrList(int32_t eventId) const {
    return findAll(_themeEventRewards, [=](const ThemeEventReward& reward) { return isOfEvent(reward, eventId); });
}

// The comparison is strict, so a reward whose points are just reached no longer counts as next.
// With rewards at 100, 200 and 300, 200 points lead to the one at 300, and at 300 points no reward
// qualifies.
const ThemeEventReward* ThemeEventTables::findThemeEventNextReward(int32_t eventId, int32_t points) const {
    return findLowest(_themeEventRewards, &ThemeEventReward::conditionPoint, [=](const ThemeEventReward& reward) {
        return isOfEvent(reward, eventId) && reward.conditionPoint > points;
    });
}

// `stage` must not be null, as it is dereferenced once a row's event id matches.
const ThemeEventChangeBgm* ThemeEventTables::findThemeEventChangeBgm(int32_t eventId, const QuestStageID* stage) const {
    return findFirst(_themeEventChangeBgms,
                     [=](const ThemeEventChangeBgm& change) { return change.eventId == eventId && change == *stage; });
}

std::vector<const ThemeEventCharacterEventBonus*> ThemeEventTables::getThemeEventCharacterEventBonusPtrList(
    int32_t eventId) const {
    return findAll(_themeEventCharacterEventBonuses,
                   [=](const ThemeEventCharacterEventBonus& bonus) { return isOfEvent(bonus, eventId); });
}

// Does not look at the event, so bonuses of several events can come back together;
// `ThemeEvent::findThemeEventCharacterEventBonus` filters them further.
std::vector<const ThemeEventCharacterEventBonus*> ThemeEventTables::getThemeEventCharacterEventBonusPtrList(
    int32_t characterId, int32_t awakenCount) const {
    return findAll(_themeEventCharacterEventBonuses, [=](const ThemeEventCharacterEventBonus& bonus) {
        return bonus.characterId == characterId && bonus.awakenCount == awakenCount;
    });
}

// Checked against the clock at each call, so a result that is kept can go out of date.
std::vector<const BoosterEvent*> ThemeEventTables::findActiveBoosterEvents() const {
    return findAll(_boosterEvents, [](const BoosterEvent& booster) {
        return UnixTime::getInstance()->isValidTerm(booster.startDatetime, booster.endDatetime);
    });
}

// Takes every booster, whether past, running or to come. Only the list of pointers is sorted; the
// table keeps its order.
std::vector<const BoosterEvent*> ThemeEventTables::getBoosterEventListSortByStartTime() const {
    auto boosters = findAll(_boosterEvents, [](const BoosterEvent&) { return true; });
    // Stable, so boosters that start at the same time keep their order from the list.
    std::stable_sort(boosters.begin(), boosters.end(),
                     [](const auto* first, const auto* second) { return first->startDatetime < second->startDatetime; });
    return boosters;
}

}  // namespace talvek::parameter::master
