#pragma once

#include <functional>

#include "app/parameter/master/Records.h"
#include "app/parameter/user/SortAlgorithm.h"
#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace talvek::parts {

// What the thumbnail of a produce character shows in lists.
struct ProduceCharacterLook {
    const parameter::user::ProduceCharacter* character = nullptr;
    // The value beside the picture is the one by which the list is sorted.
    parameter::user::EventCharacterSortOrder value{};
    bool isSelected = false;
    bool isLeader = false;
    // Null without one.
    const parameter::master::ThemeEventCharacterEventBonus* eventBonus = nullptr;

    // Fills a thumbnail of a layout, its class "ThumbnailEventCharacter". The thumbnails' room sets this at launch.
    using Show = std::function<void(SceneNode* thumbnail, const ProduceCharacterLook& look, std::function<void()> onTap,
                                    std::function<void()> onLongTap)>;
    static Show s_show;
};

}  // namespace talvek::parts
