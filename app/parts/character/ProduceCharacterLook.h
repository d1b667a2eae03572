#pragma once

#include <functional>

#include "app/parameter/master/Records.h"
#include "app/parameter/user/SortAlgorithm.h"
#include "lib/Names.h"

namespace talvek::parts {

class ThumbnailEventCharacter;

// What the thumbnail of a produce character shows in lists.
struct ProduceCharacterLook {
    const parameter::user::ProduceCharacter* character = nullptr;
    // The value beside the picture is the one by which the list is sorted.
    parameter::user::EventCharacterSortOrder value{};
    bool isSelected = false;
    bool isLeader = false;
    // Null without one.
    const parameter::master::ThemeEventCharacterEventBonus* eventBonus = nullptr;

    // Fills the thumbnail.
    void showOn(ThumbnailEventCharacter* thumbnail) const;
    // With what taps do. Without `onLongTap` a long tap opens the details.
    void showOn(ThumbnailEventCharacter* thumbnail, std::function<void()> onTap, std::function<void()> onLongTap = nullptr) const;
};

}  // namespace talvek::parts
