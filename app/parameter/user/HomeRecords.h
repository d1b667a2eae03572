#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Variant.h"
#include "lib/Names.h"

namespace talvek::parameter::user {

// The id of the course that the home screen shows first.
constexpr auto KEY_PRODUCE_ID = "KEY_PRODUCE_ID";

// A banner of the home screen.
class HomeBanner {
public:
    int32_t bannerId = 0;
    int32_t displayId = 0;
    int32_t startDatetime = 0;

    // When the player last saw the home screen: banners that began later are new.
    static constexpr auto KEY_LAST_HOME_VISIT_TIME = "AppData::KEY_LAST_HOME_VISIT_TIME";

    explicit HomeBanner(const VariantMap& map);
};

// A mark that the operators put on one of the home screen's buttons.
struct HomeButtonBadge {
    int32_t homeButtonBadgeId = 0;
    int32_t homeButtonType = 0;
    int32_t displayId = 0;
    // It goes once the player has pressed the button.
    bool readManageFlag = false;
    // A picture or a layout.
    std::string resourcePath;
};

// A gacha that the home screen's tab advertises until the player has seen it.
struct GachaFooterInfo {
    int32_t rareGachaId = 0;
    std::string imagePath;
};

// What a new player gets for finishing so many runs.
struct ProduceBeginnerEvent {
    int32_t bannerId = 0;
    int32_t count = 0;
    int32_t giftId = 0;
    int32_t giftType = 0;
    // 0 without such an event.
    int32_t lapsCount = 0;
};

// An announcement that the home screen shows once.
class HomePopup {
public:
    int32_t homePopupId = 0;
    int32_t displayId = 0;
    int32_t popupType = 0;
    std::string title;
    std::string contentsPath;
    // The screen that its button leads to, and what it is given.
    int32_t transitionType = 0;
    std::string transitionValue;
    std::string buttonString;

    explicit HomePopup(const VariantMap& map);
};

}  // namespace talvek::parameter::user
