#pragma once

#include <string>
#include <vector>

#include "app/parameter/user/HomeRecords.h"

// Which of the operators' marks the home screen shows.
namespace talvek::scene::home {

// The first in the order of display among those for this button that the player hasn't read; null without any.
const parameter::user::HomeButtonBadge* chooseButtonBadge(const std::vector<parameter::user::HomeButtonBadge>& badges,
                                                          int buttonType, int readId);

struct GachaAppeal {
    // On the gacha's tab; empty for none.
    std::string imagePath;
    // What the gacha's page shows first; 0 for nothing special.
    int focusId = 0;
    // Without those that are no longer offered.
    std::vector<int> viewedIds;
};

// Advertises the first gacha that the player hasn't seen, unless another unseen one is in focus already.
GachaAppeal chooseGachaAppeal(const std::vector<parameter::user::GachaFooterInfo>& offered, const std::vector<int>& viewedIds,
                              int focusId);

}  // namespace talvek::scene::home
