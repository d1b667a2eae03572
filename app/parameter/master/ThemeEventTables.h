#pragma once

#include "app/parameter/master/QuestTables.h"
#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

// An event with quest areas, a story, rewards for points and characters that earn more of them.
class ThemeEvent {
public:
    // The comic page shows the event's period.
    static constexpr int32_t TYPE_COMIC = 2;

    // Its times are those of the theme event.
    const Event* event = nullptr;
    int32_t themeEventType = 0;
    // Layouts; the last is for those who have cleared the event.
    std::vector<std::string> headerImagePaths;
    std::string itemImagePath;
    std::string questAreaCcbiPath;
    std::string novelPath;
    std::string themeEventImagePath;
    std::string questResultImagePath;
    // See `getBgmPath`.
    std::string bgmPath;

    void read(const VariantMap& row, const Data& data);

    bool isEnabledPlayQuest() const;
    std::string getBgmPath() const;
    bool hasThemeEventBonusCharacter() const;
    const ThemeEventCharacterEventBonus* findThemeEventCharacterEventBonus(int32_t characterId, int32_t awakenCount) const;
    // Whether the event adds a story to the character's runs.
    bool hasThemeEventCharacterScript(int32_t characterId) const;
};

// What a character adds to the points of an event.
class ThemeEventCharacterEventBonus {
public:
    const ThemeEvent* themeEvent = nullptr;
    int32_t characterId = 0;
    int32_t awakenCount = 0;
    // 0.1 is 10 percent.
    float eventBonus = 0;

    void read(const VariantMap& row, const Data& data);
};

// For so many points.
class ThemeEventReward {
public:
    const ThemeEvent* themeEvent = nullptr;
    int32_t displayId = 0;
    int64_t rewardGroupId = 0;
    int32_t conditionPoint = 0;

    void read(const VariantMap& row, const Data& data);
};

// Other music for an event, from a stage on.
class ThemeEventChangeBgm : public QuestStageID {
public:
    int32_t eventId = 0;
    std::string bgmPath;

    void read(const VariantMap& row, const Data& data);
};

// What a booster multiplies.
enum class BoosterType : int32_t { STRENGTH_BALL = 1, COIN };

// A time in which everybody has a booster.
class BoosterEvent {
public:
    const Event* event = nullptr;
    BoosterType boosterType{};
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;

    void read(const VariantMap& row, const Data& data);
};

// Theme events and booster events.
class ThemeEventTables {
public:
    const ThemeEvent* findThemeEventByEventId(int32_t eventId) const;
    std::vector<const ThemeEventReward*> getThemeEventRewardPtrList(int32_t eventId) const;
    // The next that more points would earn.
    const ThemeEventReward* findThemeEventNextReward(int32_t eventId, int32_t points) const;
    const ThemeEventChangeBgm* findThemeEventChangeBgm(int32_t eventId, const QuestStageID* stage) const;
    // Of an event; of a character in all events.
    std::vector<const ThemeEventCharacterEventBonus*> getThemeEventCharacterEventBonusPtrList(int32_t eventId) const;
    std::vector<const ThemeEventCharacterEventBonus*> getThemeEventCharacterEventBonusPtrList(int32_t characterId,
                                                                                              int32_t awakenCount) const;

    std::vector<const BoosterEvent*> findActiveBoosterEvents() const;
    std::vector<const BoosterEvent*> getBoosterEventListSortByStartTime() const;

protected:
    std::vector<ThemeEvent> _themeEvents;
    std::vector<ThemeEventCharacterEventBonus> _themeEventCharacterEventBonuses;
    std::vector<ThemeEventReward> _themeEventRewards;
    std::vector<ThemeEventChangeBgm> _themeEventChangeBgms;
    std::vector<BoosterEvent> _boosterEvents;
};

}  // namespace talvek::parameter::master
