#pragma once

#include <utility>

#include "app/parameter/master/QuestTables.h"
#include "app/parameter/user/RecordList.h"

namespace talvek::parameter::user {

// A stage that the player has cleared.
class QuestStage : public master::QuestStageID {
public:
    int64_t clearTime = 0;

    QuestStage() = default;
    QuestStage(const QuestStageID& stage, int64_t time) : QuestStageID(stage), clearTime(time) {}
    void read(const VariantMap& row);
};

// Today's clears of a stage that has a limit.
class QuestStageClearCount : public master::QuestStageID {
public:
    int32_t clearCount = 0;

    QuestStageClearCount() = default;
    explicit QuestStageClearCount(const QuestStageID& stage) : QuestStageID(stage) {}
    void read(const VariantMap& row);
    bool isChallengable() const;
};

class QuestChallengeStage {
public:
    int32_t challengeQuestId = 0;
    int32_t difficultyType = 0;
    int32_t clearedMaxChallengeQuestStageId = 0;

    void read(const VariantMap& row);
};

// Which story of a stage; the epilogue ends its area.
enum class NovelPartType : int32_t { PROLOGUE = 1, BEFORE_BATTLE, AFTER_BATTLE, EPILOGUE };

// A story of a theme event that the player has read.
class ThemeEventStory : public master::QuestStageID {
public:
    int32_t eventId = 0;
    NovelPartType novelPartType{};

    ThemeEventStory() = default;
    ThemeEventStory(const QuestStageID& stage, int32_t event, NovelPartType part)
        : QuestStageID(stage), eventId(event), novelPartType(part) {}
    void read(const VariantMap& row);
};

// The server's numbers for how far each tutorial is.
class UserTutorial {
public:
    int64_t userId = 0;
    int32_t tutorialStatusType = 0;
    int32_t produceCharacterTutorialStatusType = 1;
    int32_t runeTutorialStatusType = 1;
    int32_t pvpBattleTutorialStatusType = 1;
    int32_t pvpDeckTutorialStatusType = 1;
    int32_t guildTutorialStatusType = 1;

    void read(const VariantMap& row);
};

// Quests cleared, stories read, tutorials done, and what they open.
class QuestProgress {
public:
    // Whether the story that opens the strength ball quests is still to be shown.
    static constexpr auto KEY_FIRST_TRSNSITION_TO_BOOST = "PopupQuestStageSelect::KEY_FIRST_TRSNSITION_TO_BOOST";
    // A story to read again.
    using Story = std::shared_ptr<std::pair<const master::QuestStage*, NovelPartType>>;

    RecordList<QuestStage> questStages;
    RecordList<QuestStageClearCount> questStageClearCounts;
    RecordList<QuestChallengeStage> questChallengeStages;
    RecordList<ThemeEventStory> themeEventStories;
    // Only the first one counts.
    RecordList<UserTutorial> userTutorials;

    QuestStage* findQuestStage(const master::QuestStage* stage) const;
    std::vector<QuestStage*> findQuestStagePtrList(int questAreaId) const;
    std::vector<QuestStage*> findQuestStagePtrList(int questAreaId, DifficultyType difficulty) const;
    int getNumberOfClearedStages(int questAreaId, DifficultyType difficulty) const;
    int getNumberOfUnclearedStages(int questAreaId, DifficultyType difficulty) const;
    int getNumberOfUnclearedStages(const master::QuestArea* area, DifficultyType difficulty) const;
    // Whether all stages of the normal difficulty are cleared. What a quest opens, it opens then.
    bool isAreaCleared(int questAreaId) const;
    // Whether the time is the player's best.
    bool clearQuestStage(const master::QuestStage* stage, int64_t clearTime);
    // The first area of the story that is cleared without the map having told what it opened; null when all is told.
    const master::QuestArea* findFirstTimeClearNormalArea() const;
    // The map has told it.
    void resetFirstTimeClearNormalStage() const;

    QuestStageClearCount* findQuestStageClearCount(const master::QuestStage* stage) const;
    // Whether the stage can't be played any more today.
    bool isQuestClearableCountZero(const master::QuestStage* stage) const;
    int getNumberOfQuestAreaClearCount(int questAreaId) const;
    void resetDailyQuestStageClearCount();

    QuestChallengeStage* findQuestChallengeStage(const master::ChallengeQuest* quest) const;
    void advanceQuestChallenge(const master::ChallengeQuest* quest);

    bool isReleasedPvp() const;
    bool isReleasedGuild() const;

    // Areas with stories to read again.
    std::vector<const master::QuestArea*> findStoryReleasedNormalQuestAreas() const;
    std::vector<const master::QuestArea*> findStoryReleasedEventQuestAreas(int eventId) const;
    // Their stories.
    std::vector<Story> findReleasedStories(const master::QuestArea* area) const;
    std::vector<Story> findReleasedNormalQuestStageStories(const master::QuestArea* area) const;
    std::vector<Story> findReleasedStrengthBallQuestStageStories(const master::QuestArea* area) const;
    std::vector<Story> findReleasedEventQuestStageStories(const master::QuestArea* area) const;

    void readStory(const master::QuestStage* stage, NovelPartType part);
    void readPrologueStory(int eventId);
    bool isReadThemeEventPrologue(int eventId) const;
    // In any difficulty.
    bool isReadableThemeEventNovel(const master::QuestStage* stage, NovelPartType part) const;
    // The music of an event changes as its quests are cleared.
    std::string getThemeEventBgmPath(int eventId) const;

    // Null before the first download. Whoever changes the record hands it back.
    UserTutorial* getUserTutorial(int64_t userId) const;
    void setUserTutorial(const UserTutorial* tutorial);

private:
    void addThemeEventStory(int eventId, const master::QuestStage* stage, NovelPartType part);
};

// Whether the player has come far enough for a feature.
namespace release_condition {
bool rune();
bool questChallenge();
}  // namespace release_condition

}  // namespace talvek::parameter::user
