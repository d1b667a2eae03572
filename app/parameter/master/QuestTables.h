#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter {

enum class DifficultyType : uint16_t { NORMAL = 1, HARD, SUPER_HARD };

}  // namespace talvek::parameter

namespace talvek::parameter::master {

// Names a quest stage; all records of one stage begin with it. The player's storage keeps its bytes, so the layout stays.
class QuestStageID {
public:
    int32_t questAreaId = 0;
    // From 1 within the area and difficulty.
    uint16_t stageId = 0;
    DifficultyType difficultyType{};

    bool operator==(const QuestStageID& other) const {
        return questAreaId == other.questAreaId && stageId == other.stageId && difficultyType == other.difficultyType;
    }

protected:
    void readId(const VariantMap& row);
};
static_assert(sizeof(QuestStageID) == 8);

// What a party in the area must keep to: `UNIQUE_CHARACTER` takes each character only once.
enum class BattleRestrictionType : int32_t { NONE = 1, UNIQUE_CHARACTER };

class QuestArea {
public:
    enum class Type : int32_t { NORMAL = 1, EXTRA = 2, EVENT = 4, BOOST = 5 };

    // The last two digits are the number that the player sees.
    int32_t questAreaId = 0;
    std::string areaName;
    Type areaType{};
    BattleRestrictionType battleRestrictionType{};
    std::string bgPath;
    std::string imagePath;
    std::string areaMapBgPath;
    std::string areaIconPath;
    std::string lockImagePath;
    // See `getReleaseAnimationCcbiPath`.
    std::string releaseAnimationCcbiPath;
    int32_t eventId = 0;
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;
    int32_t dailyClearableCount = 0;

    void read(const VariantMap& row, const Data& data);

    bool isActive() const;
    // Whether some stage of it can be cleared only once.
    bool isOnceClearableArea() const;
    // The model behind a wave, by one of the codes in a stage's `waveIndices` and the stage's `bgNo`.
    std::string getBgPath(int32_t waveCode, int32_t bgNo) const;
    std::string getStoryViewerIconPath() const;
    // The layouts that open the area, part 1 and 2.
    std::string getReleaseAnimationCcbiPath(int32_t part) const;
    // For extra areas.
    std::string getRewardInformationImagePath() const;
};

class QuestStage : public QuestStageID {
public:
    // A code for each wave, with commas between; see `QuestArea::getBgPath`.
    std::string waveIndices;
    int32_t bgNo = 0;
    int32_t slotCount = 0;
    // See `getConsumeEnergy`.
    int32_t questEnergy = 0;
    int32_t bossElementType = 0;
    // Empty where no story is told.
    std::string beforeNovelTitle;
    std::string afterNovelTitle;
    std::string battleBgmPath;
    std::string bossBattleBgmPath;
    std::string postCcbiPath;
    bool continueFlag = false;
    // Empty for most: see `getName`.
    std::string stageName;
    int32_t clearableCount = 0;

    void read(const VariantMap& row, const Data& data);

    std::string getName(const QuestArea& area) const;
    // The stories around the battle, and those around the whole area.
    std::string getPreNovelScriptPath() const;
    std::string getPostNovelScriptPath() const;
    std::string getPrologueNovelScriptPath() const;
    std::string getEpilogueNovelScriptPath() const;
    bool hasScript() const;
    // What a play costs now.
    int32_t getConsumeEnergy() const;
};

// What opens an area.
class QuestAreaReleaseCondition {
public:
    static constexpr int32_t TYPE_NONE = 1;
    // All stages of the normal difficulty in the areas of `conditionValues` are cleared.
    static constexpr int32_t TYPE_AREAS_CLEARED = 2;

    int32_t questAreaId = 0;
    int32_t releaseConditionType = 0;
    std::vector<int32_t> conditionValues;

    void read(const VariantMap& row, const Data& data);
};

// Quest areas and stages.
class QuestTables {
public:
    const std::vector<QuestArea>& getQuestAreas() const { return _questAreas; }
    const QuestArea* findQuestArea(int32_t questAreaId) const;
    // The next area of the story, or of the same event.
    const QuestArea* findNextQuestArea(const QuestArea* area) const;
    const QuestAreaReleaseCondition* findQuestAreaReleaseCondition(const QuestArea* area) const;
    std::vector<const QuestArea*> findQuestAreas(QuestArea::Type type) const;
    std::vector<const QuestArea*> findQuestAreasByEventId(int32_t eventId) const;
    std::vector<const QuestArea*> findActiveQuestAreasByEventId(int32_t eventId) const;

    const std::vector<QuestStage>& getQuestStages() const { return _questStages; }
    const QuestStage* findQuestStage(int32_t questAreaId, DifficultyType difficulty, int32_t questStageId) const;
    // Within the area and difficulty.
    const QuestStage* findNextQuestStage(const QuestStage* stage) const;
    const QuestStage* findPreviousQuestStage(const QuestStage* stage) const;
    std::vector<const QuestStage*> findQuestStagePtrList(int32_t questAreaId) const;
    std::vector<const QuestStage*> findQuestStagePtrList(int32_t questAreaId, DifficultyType difficulty) const;
    std::vector<const QuestStage*> getQuestStageList(int32_t questAreaId, DifficultyType difficulty) const {
        return findQuestStagePtrList(questAreaId, difficulty);
    }

protected:
    std::vector<QuestArea> _questAreas;
    std::vector<QuestStage> _questStages;
    std::vector<QuestAreaReleaseCondition> _questAreaReleaseConditions;
};

}  // namespace talvek::parameter::master
