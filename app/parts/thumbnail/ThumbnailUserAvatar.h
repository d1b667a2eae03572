#pragma once

#include <cstdint>

#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// The face by which other players know somebody. A tap opens the profile.
class ThumbnailUserAvatar : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "ThumbnailUserAvatar";

    // The player's own face, and that of nobody, can't be pressed.
    void setUserId(int64_t userId);
    // A master character's.
    void setBattleCharacterId(int characterId);

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    int64_t _userId = 0;
};

}  // namespace talvek::parts
