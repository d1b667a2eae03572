#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

enum class LoginBonusType : int32_t { SHORT_TERM = 1, MONTHLY = 2, COMMON = 4 };

class LoginBonus {
public:
    int32_t loginBonusId = 0;
    int32_t displayId = 0;
    LoginBonusType loginBonusType{};
    std::string title;
    std::string titleImagePath;
    std::string description;
    std::string conditionValue;
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;

    void read(const VariantMap& row, const Data& data);
};

// One day of a login bonus.
class LoginBonusReward {
public:
    int32_t loginBonusId = 0;
    // Number of the day.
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

// Which banner an event shows, and when.
class EventBanner {
public:
    int32_t eventId = 0;
    int32_t internalId = 0;
    int32_t bannerId = 0;
    int64_t startDatetime = 0;
    // 0: without end.
    int64_t endDatetime = 0;

    void read(const VariantMap& row, const Data& data);
};

// An episode.
class Comic {
public:
    static constexpr int32_t TYPE_STORY = 1;
    static constexpr int32_t TYPE_CHARACTER = 2;

    int32_t comicId = 0;
    int32_t comicType = 0;
    std::string title;
    // Only story comics have this and a number.
    std::string titleImagePath;
    std::string bgmPath;
    int32_t storyNo = 0;
    int32_t pageCount = 0;
    std::string url;
    int64_t rewardGroupId = 0;
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;

    void read(const VariantMap& row, const Data& data);
    // The name of the series.
    std::string getComicTitle() const;
};

// What goods of the shop give step by step.
class StepBonus {
public:
    int32_t stepBonusId = 0;
    int32_t stepBonusType = 0;
    std::string title;

    void read(const VariantMap& row, const Data& data);
    // In the order of the steps.
    std::vector<const StepBonusReward*> getStepBonusRewards() const;
};

class StepBonusReward {
public:
    int32_t stepBonusId = 0;
    int32_t displayId = 0;
    int64_t conditionValue = 0;
    int64_t rewardGroupId = 0;
    std::string description;

    void read(const VariantMap& row, const Data& data);
    // The last row of the group first.
    std::vector<const Reward*> getRewards() const;
};

// Login bonuses, step bonuses, banners and comics.
class BonusTables {
public:
    const LoginBonus* findLoginBonus(int32_t loginBonusId) const;
    std::vector<const LoginBonus*> findLoginBonusPtrListByType(LoginBonusType type) const;
    const LoginBonusReward* findLoginBonusReward(int32_t loginBonusId, int32_t displayId) const;
    std::vector<const LoginBonusReward*> findLoginBonusRewards(int32_t loginBonusId) const;

    const Banner* findBanner(int32_t bannerId) const;
    std::vector<const EventBanner*> findEventBannersByEventId(int32_t eventId) const;
    // The one to show now.
    const EventBanner* findActiveEventBannerByEventId(int32_t eventId) const;
    const EventBanner* findEventBannerByBannerId(int32_t bannerId) const;

    const Comic* findComic(int32_t comicId) const;
    const Comic* findNextComic(const Comic* comic) const;

    const StepBonus* findStepBonus(int32_t stepBonusId) const;
    // In the order of the steps.
    std::vector<const StepBonusReward*> findStepBonusRewardsWithSort(int32_t stepBonusId) const;
    const std::vector<Comic>& getComics() const { return _comics; }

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
