#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

class ThemeEvent {
public:
    // LINK event | const `Event`* | "eventId"
    int32_t themeEventType = 0;
    std::vector<std::string> headerImagePaths;
    std::string itemImagePath;
    std::string questAreaCcbiPath;
    std::string novelPath;
    std::string themeEventImagePath;
    std::string questResultImagePath;
    std::string bgmPath;

    void read(const VariantMap& row, const Data& data);
};

class ThemeEventCharacterEventBonus {
public:
    // LINK themeEvent | const `ThemeEvent`* | "eventId"
    int32_t characterId = 0;
    int32_t awakenCount = 0;
    float eventBonus = 0;

    void read(const VariantMap& row, const Data& data);
};

class ThemeEventReward {
public:
    // LINK themeEvent | const `ThemeEvent`* | "eventId"
    int32_t displayId = 0;
    int64_t rewardGroupId = 0;
    int32_t conditionPoint = 0;

    void read(const VariantMap& row, const Data& data);
};

class ThemeEventChangeBgm {
public:
    // LINK stage | `QuestStageID` | "questAreaId", "questStageId", "difficultyType"
    int32_t eventId = 0;
    std::string bgmPath;

    void read(const VariantMap& row, const Data& data);
};

class BoosterEvent {
public:
    // LINK event | const `Event`* | "eventId"
    // LINK boosterType | enum `BoosterType` (int32) | "boosterType"
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;

    void read(const VariantMap& row, const Data& data);
};

// Theme events and booster events.
class ThemeEventTables {
public:
protected:
    std::vector<ThemeEvent> _themeEvents;
    std::vector<ThemeEventCharacterEventBonus> _themeEventCharacterEventBonuses;
    std::vector<ThemeEventReward> _themeEventRewards;
    std::vector<ThemeEventChangeBgm> _themeEventChangeBgms;
    std::vector<BoosterEvent> _boosterEvents;
};

}  // namespace talvek::parameter::master
