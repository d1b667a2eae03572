#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Variant.h"
#include "lib/Names.h"

namespace talvek::parameter::user {

// A banner of the home screen.
class HomeBanner {
public:
    int32_t bannerId = 0;
    int32_t displayId = 0;
    int32_t startDatetime = 0;

    explicit HomeBanner(const VariantMap& map);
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
