#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

class LoginBonus {
public:
    int32_t loginBonusId = 0;
    int32_t displayId = 0;
    // LINK loginBonusType | `LoginBonusType` (int32) | "loginBonusType"
    std::string title;
    std::string titleImagePath;
    std::string description;
    std::string conditionValue;
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;

    void read(const VariantMap& row, const Data& data);
};

class LoginBonusReward {
public:
    int32_t loginBonusId = 0;
    int32_t displayId = 0;
    int32_t characterId = 0;
    int64_t rewardGroupId = 0;
    std::string imagePath;
    int32_t loginBonusFrameType = 0;

    void read(const VariantMap& row, const Data& data);
};

class Banner {
public:
    int32_t bannerId = 0;
    int32_t bannerType = 0;
    int32_t bannerDisplayType = 0;
    std::string bannerImagePath;
    std::string detailPath;

    void read(const VariantMap& row, const Data& data);
};

class EventBanner {
public:
    int32_t eventId = 0;
    int32_t internalId = 0;
    int32_t bannerId = 0;
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;

    void read(const VariantMap& row, const Data& data);
};

class Comic {
public:
    int32_t comicId = 0;
    int32_t comicType = 0;
    std::string title;
    std::string titleImagePath;
    std::string bgmPath;
    int32_t storyNo = 0;
    int32_t pageCount = 0;
    std::string url;
    int64_t rewardGroupId = 0;
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;

    void read(const VariantMap& row, const Data& data);
};

class StepBonus {
public:
    int32_t stepBonusId = 0;
    int32_t stepBonusType = 0;
    std::string title;
    // LINK stepBonusRewards | list of pointers to `StepBonusReward` | none

    void read(const VariantMap& row, const Data& data);
};

class StepBonusReward {
public:
    int32_t stepBonusId = 0;
    int32_t displayId = 0;
    int64_t conditionValue = 0;
    int64_t rewardGroupId = 0;
    std::string description;
    // LINK rewards | list of pointers to `Reward` | none

    void read(const VariantMap& row, const Data& data);
};

// Login bonuses, step bonuses, banners and comics.
class BonusTables {
public:
protected:
    std::vector<LoginBonus> _loginBonuses;
    std::vector<LoginBonusReward> _loginBonusRewards;
    std::vector<Banner> _banners;
    std::vector<EventBanner> _eventBanners;
    std::vector<Comic> _comics;
    std::vector<StepBonus> _stepBonuses;
    std::vector<StepBonusReward> _stepBonusRewards;
};

}  // namespace talvek::parameter::master
