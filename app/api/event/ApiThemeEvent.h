#pragma once

#include <functional>

#include "app/parameter/user/QuestProgress.h"
#include "lib/Api/ApiHttp.h"

namespace talvek::parameter::master {
class ThemeEventReward;
}

namespace talvek::api {

// Opens a story of a theme event for an item.
class EventThemeStoryRelease : public ApiHttp {
public:
    static EventThemeStoryRelease* create() { return make<EventThemeStoryRelease>(); }
    void request(const parameter::master::QuestStage* stage, parameter::user::NovelPartType part, int eventId, int itemId,
                 const std::function<void()>& onFinished);
    void requestPrologue(int eventId, int itemId, const std::function<void()>& onFinished);
};

// A challenge of a theme event, and what it pays.
struct ThemeEventChallenge {
    int displayId = 0;
    std::string conditionDescription;
    int64_t rewardGroupId = 0;
    bool received = false;
};

// The player's points and rewards. The caller sets the callbacks.
class EventThemeTop : public ApiHttp {
public:
    struct Answer {
        int themeEventType = 0;
        int totalPoint = 0;
        std::vector<int> receivedRewardIds;
        bool hasChallenges = false;
        std::string challengeTitle;
        std::vector<ThemeEventChallenge> challengeRewards;
    };

    static EventThemeTop* create() { return make<EventThemeTop>(); }
    // In place of `_onSuccess`.
    void onTop(std::function<void(const Answer&)> callback);
    void request(int eventId) { ask("/event/theme/top", VariantMap{{"eventId", eventId}}); }
};

// Has a reward for points sent into the gift box. The caller sets the callbacks.
class EventThemeRewardGet : public ApiHttp {
public:
    static EventThemeRewardGet* create() { return make<EventThemeRewardGet>(); }
    void request(const parameter::master::ThemeEventReward* reward);
};

}  // namespace talvek::api
