/*
 * Decides from the rule tables and the player's records which areas and stages are open, and keeps
 * notes on the device of what has already been shown. The release checks call each other: an area
 * at a difficulty asks for its first stage, and a first NORMAL stage asks for the area as a whole.
 * The notes live in LocalStorage, where the key for the last cleared area also tells a device with
 * notes from a new one.
 */
#include "app/parameter/QuestHelper.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "lib/Assert.h"
#include "lib/LocalStorage.h"
#include "lib/StringUtil.h"

namespace talvek::parameter {

namespace {
constexpr auto KEY_AWAKEN_REWARD_COUNT = "QuestHelper::KEY_LAST_QUEST_AREA_AWAKEN_REWARD_COUNT_";
constexpr auto KEY_LAST_RELEASED_AREA = "QuestHelper::KEY_LAST_RELEASED_ANIMATION";
constexpr auto KEY_LAST_CLEARED_AREA = "QuestHelper::KEY_LAST_CLEARED_AREA";
constexpr auto KEY_LAST_RELEASED_EVENT_AREAS = "QuestHelper::KEY_LAST_RELEASED_EVENT_AREA_ANIMATION";
// Differs from the 0 that the getters give for a missing note, so that a stored 0 can be told from
// none.
constexpr int NOT_NOTED = -1;

const master::QuestArea* findLastActiveArea(int eventId) {
    const auto areas = rules().findActiveQuestAreasByEventId(eventId);
    return areas.empty() ? nullptr : areas.back();
}

std::string awakenRewardKey(const master::QuestArea* area) { return KEY_AWAKEN_REWARD_COUNT + std::to_string(area->questAreaId); }

int eventOfArea(int questAreaId) {
    const master::QuestArea* area = rules().findQuestArea(questAreaId);
    return area ? area->eventId : 0;
}
}  // namespace

bool QuestHelper::isQuestAreaReleased(const master::QuestArea* area) {
    if (!area->isActive()) return false;
    if (area->areaType == master::QuestArea::Type::BOOST)
        return player().isAreaCleared(configInt(master::Config::Type::BOOST_QUEST_AREA));
    const master::QuestAreaReleaseCondition* condition = rules().findQuestAreaReleaseCondition(area);
    // An area without a condition is open. So is one with an unknown type, after the assertion,
    // and one whose list of areas is empty, as `all_of` is true for nothing.
    if (!condition || condition->releaseConditionType == master::QuestAreaReleaseCondition::TYPE_NONE) return true;
    if (!ASSERTED(condition->releaseConditionType == master::QuestAreaReleaseCondition::TYPE_AREAS_CLEARED)) return true;
    return std::all_of(condition->conditionValues.begin(), condition->conditionValues.end(),
                       [](int questAreaId) { return player().isAreaCleared(questAreaId); });
}

bool QuestHelper::isQuestAreaReleased(const master::QuestArea* area, DifficultyType difficulty) {
    const master::QuestStage* first = rules().findQuestStage(area->questAreaId, difficulty, 1);
    return first && isQuestStageReleased(first);
}

bool QuestHelper::isQuestStageReleased(const master::QuestStage* stage) {
    const master::QuestArea* area = rules().findQuestArea(stage->questAreaId);
    if (!area) return false;
    // Past the first stage the player needs a record of the stage before. In BOOST areas these
    // stages are open without it.
    if (stage->stageId != 1) {
        const master::QuestStage* previous = rules().findPreviousQuestStage(stage);
        return area->areaType == master::QuestArea::Type::BOOST || (previous && player().findQuestStage(previous));
    }
    // Only a first stage comes here. The difficulties open in a chain: HARD once no NORMAL stage
    // of the area is uncleared, SUPER_HARD once no HARD one is.
    switch (stage->difficultyType) {
        case DifficultyType::NORMAL: return isQuestAreaReleased(area);
        case DifficultyType::HARD: return player().getNumberOfUnclearedStages(area, DifficultyType::NORMAL) <= 0;
        case DifficultyType::SUPER_HARD: return player().getNumberOfUnclearedStages(area, DifficultyType::HARD) <= 0;
    }
    return false;
}

bool QuestHelper::isAreaCleared(const master::QuestArea* area, DifficultyType difficulty) {
    return player().getNumberOfUnclearedStages(area, difficulty) <= 0;
}

bool QuestHelper::isLastAreaChallengable(int eventId) {
    const master::QuestArea* area = findLastActiveArea(eventId);
    return area && isQuestAreaReleased(area, DifficultyType::NORMAL);
}

bool QuestHelper::isLastAreaCleared(int eventId) {
    const master::QuestArea* area = findLastActiveArea(eventId);
    return area && isAreaCleared(area, DifficultyType::NORMAL);
}

bool QuestHelper::isQuestRewardAwakenNew(const master::QuestArea* area) {
    if (!isQuestAreaReleased(area)) return false;
    const std::string key = awakenRewardKey(area);
    const int seen = LocalStorage::getInstance()->getIntegerForKey(key.c_str(), 0);
    const int total = int(rules().findQuestAreaAwakenRewards(area, DifficultyType::NORMAL).size() +
                          rules().findQuestAreaAwakenRewards(area, DifficultyType::HARD).size());
    // The update below stores the count of all rewards, not just those for awakening. With 3 for
    // awakening among 5 it stores 5; the next check lowers that to 3, so that a fourth added later
    // is news.
    if (seen > total) LocalStorage::getInstance()->setIntegerForKey(key.c_str(), total);
    return seen < total;
}

bool QuestHelper::isQuestRewardAwakenNewByType(master::QuestArea::Type type) {
    const auto areas = rules().findQuestAreas(type);
    return std::any_of(areas.begin(), areas.end(), isQuestRewardAwakenNew);
}

void QuestHelper::updateQuestAwakenRewardNew(const master::QuestArea* area) {
    const std::string key = awakenRewardKey(area);
    // All rewards, so at least those for awakening.
    const int total = int(rules().findQuestAreaRewards(area, DifficultyType::NORMAL).size() +
                          rules().findQuestAreaRewards(area, DifficultyType::HARD).size());
    if (LocalStorage::getInstance()->getIntegerForKey(key.c_str(), 0) != total)
        LocalStorage::getInstance()->setIntegerForKey(key.c_str(), total);
}

int QuestHelper::getLastReleasedAreaId() { return LocalStorage::getInstance()->getIntegerForKey(KEY_LAST_RELEASED_AREA, 0); }

void QuestHelper::setLastReleasedAreaId(int questAreaId) {
    LocalStorage::getInstance()->setIntegerForKey(KEY_LAST_RELEASED_AREA, questAreaId);
}

int QuestHelper::getLastClearedAreaId() { return LocalStorage::getInstance()->getIntegerForKey(KEY_LAST_CLEARED_AREA, 0); }

void QuestHelper::setLastClearedAreaId(int questAreaId) {
    LocalStorage::getInstance()->setIntegerForKey(KEY_LAST_CLEARED_AREA, questAreaId);
}

std::vector<int> QuestHelper::getLastReleasedEventAreaIds() {
    return StringUtil::splitToInt(LocalStorage::getInstance()->getStringForKey(KEY_LAST_RELEASED_EVENT_AREAS, ""), ',');
}

void QuestHelper::setLastReleasedEventAreaIds(const std::vector<int>& questAreaIds) {
    // `front` below needs an element; with nothing new the note stays as it is.
    if (questAreaIds.empty()) return;
    std::vector<int> shown = getLastReleasedEventAreaIds();
    // One event at a time: with 11 and 12 stored, 13 of the same event gives 11,12,13, while 21 of
    // another event leaves just 21. The first id stands for the whole list.
    if (!shown.empty() && eventOfArea(shown.front()) != eventOfArea(questAreaIds.front())) shown.clear();
    shown.insert(shown.end(), questAreaIds.begin(), questAreaIds.end());
    LocalStorage::getInstance()->setStringForKey(KEY_LAST_RELEASED_EVENT_AREAS, StringUtil::toString(shown, ','));
}

void QuestHelper::compareToldAreas() {
    LocalStorage& notes = *LocalStorage::getInstance();
    // Must be read before the notes are written, since `setLastClearedAreaId` below creates this
    // key.
    const bool isFirst = notes.getIntegerForKey(KEY_LAST_CLEARED_AREA, NOT_NOTED) == NOT_NOTED;
    const std::vector<int> toldOfEvent = getLastReleasedEventAreaIds();
    std::vector<int> ofEvent;
    int ofStory = 0;
    for (const master::QuestArea& area : rules().getQuestAreas()) {
        if (!isQuestAreaReleased(&area)) continue;
        const int id = area.questAreaId;
        // On a first run every open event area counts as told. Later only those stay that were
        // told before and are still open; new ones are left out and so remain news.
        const bool isTold = isFirst || std::count(toldOfEvent.begin(), toldOfEvent.end(), id);
        if (area.areaType == master::QuestArea::Type::EVENT && isTold) ofEvent.push_back(id);
        if (area.areaType == master::QuestArea::Type::NORMAL) ofStory = std::max(ofStory, id);
    }
    notes.setStringForKey(KEY_LAST_RELEASED_EVENT_AREAS, StringUtil::toString(ofEvent, ','));
    if (!isFirst) return;
    setLastReleasedAreaId(ofStory);
    // The 0 marks this device as noted: the next call finds the key and leaves the notes on the
    // story alone. The loop then resets first clears until none is found.
    setLastClearedAreaId(0);
    while (player().findFirstTimeClearNormalArea()) player().resetFirstTimeClearNormalStage();
}

}  // namespace talvek::parameter
