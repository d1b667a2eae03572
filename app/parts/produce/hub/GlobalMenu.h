#pragma once

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

class NovelFooter;

// The buttons of a story, bound to how the run plays its stories and to its log.
class GlobalMenu : public BuilderPart {
public:
    bool init() override;

    // The same for any footer. The owner's parent is paused while the log is open.
    static void bind(NovelFooter* footer, SceneNode* owner);
};

// The name of a place.
class ChangePlaceName : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "ChangePlaceName";
};

}  // namespace talvek::parts
