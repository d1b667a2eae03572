/*
 * Records which quest stages the player has cleared, and derives from that which features and
 * stories are open. Clears live in two lists: one record for each cleared stage with its best
 * time, and a counter for stages under a limit. clearQuestStage() keeps both up to date. The
 * release checks rest on isAreaCleared(), which compares the number of records with the number of
 * stages in the rules. Stories come from cleared stages or, once an event is over, from all stages
 * of its area; those already read are kept in a list of their own.
 */
#include "app/parameter/user/QuestProgress.h"

#include <tuple>

#include "app/parameter/QuestHelper.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "engine/file/FileUtils.h"
#include "lib/LocalStorage.h"

namespace talvek::parameter::user {

namespace {
template <class Record>
Record* findStage(const RecordList<Record>& records, const master::QuestStage* stage) {
    return findRecord(records, [=](const Record& record) { return record == *stage; });
}

// An event that hasn't begun isn't over either, so callers can't use a failed isActive() in place
// of this.
bool isOver(const master::Event& event) { return UnixTime::getInstance()->getUnixTime() > event.eventEndDatetime; }

void addStories(const master::QuestStage& stage, std::vector<QuestProgress::Story>& stories) {
    const auto add = [&](NovelPartType part) {
        stories.push_back(std::make_shared<QuestProgress::Story::element_type>(&stage, part));
    };
    // The checks run in the order in which the parts are told, and the list keeps that order.
    if (!stage.beforeNovelTitle.empty()) add(NovelPartType::BEFORE_BATTLE);
    if (!stage.afterNovelTitle.empty()) add(NovelPartType::AFTER_BATTLE);
    const bool isLast = !rules().findNextQuestStage(&stage);
    // The file is looked up only for a stage that has no next one, so other stages cost no file
    // access.
    if (isLast && FileUtils::fileExists(stage.getEpilogueNovelScriptPath())) add(NovelPartType::EPILOGUE);
}
}  // namespace

void QuestStage::read(const VariantMap& row) {
    readId(row);
    clearTime = master::rowInt64(row, "clearTime");
}

void QuestStageClearCount::read(const VariantMap& row) {
    readId(row);
    clearCount = master::rowInt(row, "clearCount");
}

bool QuestStageClearCount::isChallengable() const {
    const master::QuestStage* stage = rules().findQuestStage(questAreaId, difficultyType, stageId);
    // A limit of 0 means none, and a stage that the rules don't have isn't held back. With a limit
    // of 3, counts of 0 to 2 pass and 3 doesn't.
    return !stage || stage->clearableCount == 0 || clearCount < stage->clearableCount;
}

void QuestChallengeStage::read(const VariantMap& row) {
    challengeQuestId = master::rowInt(row, "challengeQuestId");
    difficultyType = master::rowInt(row, "difficultyType");
    clearedMaxChallengeQuestStageId = master::rowInt(row, "clearedMaxChallengeQuestStageId");
}

void ThemeEventStory::read(const VariantMap& row) {
    readId(row);
    eventId = master::rowInt(row, "eventId");
    novelPartType = master::rowEnum<NovelPartType>(row, "novelPartType");
}

void UserTutorial::read(const VariantMap& row) {
    userId = master::rowInt64(row, "userId");
    tutorialStatusType = master::rowInt(row, "tutorialStatusType");
    produceCharacterTutorialStatusType = master::rowInt(row, "produceCharacterTutorialStatusType");
    runeTutorialStatusType = master::rowInt(row, "runeTutorialStatusType");
    pvpBattleTutorialStatusType = master::rowInt(row, "pvpBattleTutorialStatusType");
    pvpDeckTutorialStatusType = master::rowInt(row, "pvpDeckTutorialStatusType");
    guildTutorialStatusType = master::rowInt(row, "guildTutorialStatusType");
}

// --- Clears.

QuestStage* QuestProgress::findQuestStage(const master::QuestStage* stage) const { return findStage(questStages, stage); }

// The records still belong to the list; the pointers are only borrowed.
std::vector<QuestStage*> QuestProgress::findQuestStagePtrList(int questAreaId) const {
    std::vector<QuestStage*> found;
    for (const auto& stage : questStages)
        if (stage->questAreaId == questAreaId) found.push_back(stage.get());
    return found;
}

std::vector<QuestStage*> QuestProgress::findQuestStagePtrList(int questAreaId, DifficultyType difficulty) const {
    std::vector<QuestStage*> found;
    for (const auto& stage : questStages)
        if (stage->questAreaId == questAreaId && stage->difficultyType == difficulty) found.push_back(stage.get());
    return found;
}

int QuestProgress::getNumberOfClearedStages(int questAreaId, DifficultyType difficulty) const {
    // Clearing a stage again adds no record, so the number of records is the number of different
    // stages.
    return int(findQuestStagePtrList(questAreaId, difficulty).size());
}

int QuestProgress::getNumberOfUnclearedStages(int questAreaId, DifficultyType difficulty) const {
    const auto stages = rules().findQuestStagePtrList(questAreaId, difficulty);
    // Falls below zero if there are records of stages that the rules don't list, which is why
    // isAreaCleared() tests for <= 0.
    return int(stages.size()) - getNumberOfClearedStages(questAreaId, difficulty);
}

int QuestProgress::getNumberOfUnclearedStages(const master::QuestArea* area, DifficultyType difficulty) const {
    return getNumberOfUnclearedStages(area->questAreaId, difficulty);
}

bool QuestProgress::isAreaCleared(int questAreaId) const {
    // Only the NORMAL difficulty counts. An area without such stages comes out as cleared, since 0
    // - 0 is 0; callers that mind have to test for that themselves.
    return getNumberOfUnclearedStages(questAreaId, DifficultyType::NORMAL) <= 0;
}

bool QuestProgress::clearQuestStage(const master::QuestStage* stage, int64_t clearTime) {
    const master::QuestArea* area = rules().findQuestArea(stage->questAreaId);
    QuestStage* record = findQuestStage(stage);
    const bool isFirst = !record;
    // An equal time is no new best. With 90 on record, a clear in 80 is stored and gives true,
    // while another in 90 gives false and changes nothing.
    const bool isBest = isFirst || clearTime < record->clearTime;
    if (isFirst)
        questStages.push_back(std::make_unique<QuestStage>(*stage, clearTime));
    else if (isBest)
        record->clearTime = clearTime;

    // Comes after the time is stored, so unlimited stages still get their record. A limit on the
    // area calls for counters too, because getNumberOfQuestAreaClearCount() adds up those of its
    // stages. An unknown area counts as having no limit.
    if (stage->clearableCount == 0 && (!area || area->dailyClearableCount == 0)) return isBest;
    QuestStageClearCount* count = findQuestStageClearCount(stage);
    if (!count) count = questStageClearCounts.emplace_back(std::make_unique<QuestStageClearCount>(*stage)).get();
    ++count->clearCount;
    return isBest;
}

const master::QuestArea* QuestProgress::findFirstTimeClearNormalArea() const {
    // Areas up to this id are done with. If it is 3, and 4 and 5 are both cleared with 4 first in
    // the table, this finds 4, and finds 5 only after resetFirstTimeClearNormalStage().
    const int told = QuestHelper::getLastClearedAreaId();
    return master::findFirst(rules().getQuestAreas(), [=](const master::QuestArea& area) {
        // At least one clear is asked for because isAreaCleared() also says yes to an area without
        // stages.
        return area.areaType == master::QuestArea::Type::NORMAL && area.questAreaId > told &&
               getNumberOfClearedStages(area.questAreaId, DifficultyType::NORMAL) > 0 && isAreaCleared(area.questAreaId);
    });
}

void QuestProgress::resetFirstTimeClearNormalStage() const {
    // Moves the mark to the area that the search gives now, so the next search goes on behind it.
    // If nothing is found, the mark stays.
    if (const master::QuestArea* const told = findFirstTimeClearNormalArea())
        QuestHelper::setLastClearedAreaId(told->questAreaId);
}

QuestStageClearCount* QuestProgress::findQuestStageClearCount(const master::QuestStage* stage) const {
    return findStage(questStageClearCounts, stage);
}

bool QuestProgress::isQuestClearableCountZero(const master::QuestStage* stage) const {
    const QuestStageClearCount* count = findQuestStageClearCount(stage);
    // Without a counter nothing has been used up, so the answer is false.
    return count && !count->isChallengable();
}

int QuestProgress::getNumberOfQuestAreaClearCount(int questAreaId) const {
    // The difficulties of the area are added together.
    int sum = 0;
    for (const auto& count : questStageClearCounts)
        if (count->questAreaId == questAreaId) sum += count->clearCount;
    return sum;
}

void QuestProgress::resetDailyQuestStageClearCount() {
    // The records stay and only their counts go to 0, so pointers from findQuestStageClearCount()
    // remain valid.
    for (const auto& count : questStageClearCounts) count->clearCount = 0;
}

QuestChallengeStage* QuestProgress::findQuestChallengeStage(const master::ChallengeQuest* quest) const {
    return findRecord(questChallengeStages, [=](const QuestChallengeStage& stage) {
        // The record keeps the difficulty as a plain number, hence the cast.
        return stage.challengeQuestId == quest->challengeQuestId && stage.difficultyType == int32_t(quest->difficultyType);
    });
}

void QuestProgress::advanceQuestChallenge(const master::ChallengeQuest* quest) {
    QuestChallengeStage* stage = findQuestChallengeStage(quest);
    if (!stage) {
        stage = questChallengeStages.emplace_back(std::make_unique<QuestChallengeStage>()).get();
        stage->challengeQuestId = quest->challengeQuestId;
        stage->difficultyType = int32_t(quest->difficultyType);
    }
    // The id is raised by one, not set to a given stage. So this has to be called once for a clear
    // of the next stage, and not when an earlier one is repeated.
    ++stage->clearedMaxChallengeQuestStageId;
}

bool QuestProgress::isReleasedPvp() const { return isAreaCleared(configInt(master::Config::Type::PVP_AREA)); }

bool QuestProgress::isReleasedGuild() const {
    // Who has begun the guild's tutorial keeps the guild.
    if (!userTutorials.empty() && userTutorials.front()->guildTutorialStatusType > 1) return true;
    return isAreaCleared(rules().getGuildConfigValue(master::GuildConfig::ConfigType::GUILD_AREA).asInt());
}

// --- Stories.

std::vector<const master::QuestArea*> QuestProgress::findStoryReleasedNormalQuestAreas() const {
    // A missing key reads as true, so boost areas stay out until false has been stored.
    const bool isBoostOpen = !LocalStorage::getInstance()->getBoolForKey(KEY_FIRST_TRSNSITION_TO_BOOST, true);
    return master::findAll(rules().getQuestAreas(), [&](const master::QuestArea& area) {
        if (area.areaType == master::QuestArea::Type::BOOST) return isBoostOpen;
        // A single clear at NORMAL is enough; the area needn't be finished.
        return area.areaType == master::QuestArea::Type::NORMAL &&
               getNumberOfClearedStages(area.questAreaId, DifficultyType::NORMAL) > 0;
    });
}

std::vector<const master::QuestArea*> QuestProgress::findStoryReleasedEventQuestAreas(int eventId) const {
    const master::Event* event = rules().findEventByEventId(eventId);
    if (!event) return {};
    // An event that is neither running nor over is still to come and shows no areas.
    if (!event->isActive() && !isOver(*event)) return {};
    std::vector<const master::QuestArea*> areas = rules().findQuestAreasByEventId(eventId);
    // While the event runs, an area needs a clear at some difficulty. Afterwards this filter is
    // skipped and all its areas are given.
    if (event->isActive()) {
        const auto isUntouched = [this](const auto* area) { return findQuestStagePtrList(area->questAreaId).empty(); };
        areas.erase(std::remove_if(areas.begin(), areas.end(), isUntouched), areas.end());
    }
    return areas;
}

std::vector<QuestProgress::Story> QuestProgress::findReleasedStories(const master::QuestArea* area) const {
    switch (area->areaType) {
        case master::QuestArea::Type::NORMAL: return findReleasedNormalQuestStageStories(area);
        case master::QuestArea::Type::EVENT: return findReleasedEventQuestStageStories(area);
        case master::QuestArea::Type::BOOST: return findReleasedStrengthBallQuestStageStories(area);
        default: return {};
    }
}

std::vector<QuestProgress::Story> QuestProgress::findReleasedNormalQuestStageStories(const master::QuestArea* area) const {
    std::vector<Story> stories;
    // Goes through the records of all difficulties in their stored order; one whose stage the
    // rules don't have is skipped.
    for (const QuestStage* cleared : findQuestStagePtrList(area->questAreaId)) {
        const auto* stage = rules().findQuestStage(cleared->questAreaId, cleared->difficultyType, cleared->stageId);
        if (stage) addStories(*stage, stories);
    }
    return stories;
}

std::vector<QuestProgress::Story> QuestProgress::findReleasedStrengthBallQuestStageStories(const master::QuestArea* area) const {
    const auto stages = rules().findQuestStagePtrList(area->questAreaId);
    if (stages.empty()) return {};
    // Needs no clear: the prologue hangs on the area's first stage, and the test above makes sure
    // that there is one.
    return {std::make_shared<Story::element_type>(stages.front(), NovelPartType::PROLOGUE)};
}

std::vector<QuestProgress::Story> QuestProgress::findReleasedEventQuestStageStories(const master::QuestArea* area) const {
    const master::Event* event = rules().findEventByEventId(area->eventId);
    if (!event) return {};
    // While the event runs, stories have to be earned by clearing stages. Once it is over, the
    // loop below takes every stage of the area, cleared or not.
    if (event->isActive()) return findReleasedNormalQuestStageStories(area);
    std::vector<Story> stories;
    if (!isOver(*event)) return stories;
    for (const master::QuestStage* stage : rules().findQuestStagePtrList(area->questAreaId)) addStories(*stage, stories);
    return stories;
}

void QuestProgress::addThemeEventStory(int eventId, const master::QuestStage* stage, NovelPartType part) {
    // There is no test for an entry that exists already. A second one doesn't change the answers
    // below, which only ask whether some entry matches.
    themeEventStories.push_back(std::make_unique<ThemeEventStory>(*stage, eventId, part));
}

void QuestProgress::readStory(const master::QuestStage* stage, NovelPartType part) {
    const master::QuestArea* area = rules().findQuestArea(stage->questAreaId);
    // The event id comes from the area, so without the area nothing is noted.
    if (area) addThemeEventStory(area->eventId, stage, part);
}

void QuestProgress::readPrologueStory(int eventId) {
    const auto areas = rules().findQuestAreasByEventId(eventId);
    if (areas.empty()) return;
    const auto stages = rules().findQuestStagePtrList(areas.front()->questAreaId, DifficultyType::NORMAL);
    // A prologue belongs to the whole event, but an entry needs a stage, so it is filed under the
    // first NORMAL stage of the event's first area. isReadThemeEventPrologue() looks only at the
    // event and the part, so the choice of stage doesn't matter to it.
    if (!stages.empty()) addThemeEventStory(eventId, stages.front(), NovelPartType::PROLOGUE);
}

bool QuestProgress::isReadThemeEventPrologue(int eventId) const {
    return findRecord(themeEventStories, [=](const ThemeEventStory& story) {
        return story.eventId == eventId && story.novelPartType == NovelPartType::PROLOGUE;
    });
}

bool QuestProgress::isReadableThemeEventNovel(const master::QuestStage* stage, NovelPartType part) const {
    // True once the part has been noted as read. The difficulty isn't compared, so a story read at
    // one difficulty counts for the others as well.
    return findRecord(themeEventStories, [=](const ThemeEventStory& story) {
        return story.questAreaId == stage->questAreaId && story.stageId == stage->stageId && story.novelPartType == part;
    });
}

std::string QuestProgress::getThemeEventBgmPath(int eventId) const {
    const master::ThemeEvent* event = rules().findThemeEventByEventId(eventId);
    // The event's own music is the fallback when no cleared stage changes it.
    std::string path = event ? event->getBgmPath() : "";
    // The hardest and latest area decides; within it the stage that was cleared last.
    const auto place = [](const QuestStage& stage) { return std::make_tuple(stage.difficultyType, stage.questAreaId); };
    const QuestStage* latest = nullptr;
    for (const auto& stage : questStages) {
        // The difficulty is compared first: difficulty 2 in area 10 beats difficulty 1 in area 12.
        // An equal place isn't skipped, so of two stages in the same area the later record wins.
        // clearQuestStage() appends a record at the first clear, and a better time doesn't move
        // it.
        if (latest && place(*stage) < place(*latest)) continue;
        const master::QuestArea* area = rules().findQuestArea(stage->questAreaId);
        // Tested before `latest` is set, so that a stage of another event can't outrank those of
        // this one.
        if (!area || area->eventId != eventId) continue;
        latest = stage.get();
        // `latest` moves on even if its stage changes no music; the path then keeps what was found
        // so far.
        if (const auto* change = rules().findThemeEventChangeBgm(eventId, latest)) path = change->bgmPath;
    }
    return path;
}

// --- Tutorials.

UserTutorial* QuestProgress::getUserTutorial(int64_t) const {
    // The user id that is passed in isn't looked at; the first entry is taken as the player's.
    return userTutorials.empty() ? nullptr : userTutorials.front().get();
}

void QuestProgress::setUserTutorial(const UserTutorial* tutorial) {
    // An existing entry is overwritten in place, so pointers from getUserTutorial() stay valid.
    // The argument is copied through the pointer and must not be null.
    if (userTutorials.empty())
        userTutorials.push_back(std::make_unique<UserTutorial>(*tutorial));
    else
        *userTutorials.front() = *tutorial;
}

// --- What quests open.

bool release_condition::rune() { return player().isAreaCleared(configInt(master::Config::Type::RUNE_AREA)); }

bool release_condition::questChallenge() {
    const int areaId = configInt(master::Config::Type::CHALLENGE_QUEST_AREA);
    // An id of 0 or less keeps the challenge closed. Without this test, isAreaCleared() would say
    // yes to an area that has no stages.
    return areaId > 0 && player().isAreaCleared(areaId);
}

}  // namespace talvek::parameter::user
