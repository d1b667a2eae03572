#pragma once

#include <functional>

#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// What a guild is known by: the picture of a character in a frame.
class GuildEmblem : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "GuildEmblem";
    // The icon's id is a character's.
    static constexpr int ICON_TYPE_CHARACTER = 1;

    static GuildEmblem* createFromCCB() {
        return dynamic_cast<GuildEmblem*>(createFromFile("ccbi/parts/gvg/PartsGuildEmblem.ccbi"));
    }
    void setIcon(int iconType, int iconId);
    int getIconType() const { return _iconType; }
    int getIconId() const { return _iconId; }
    std::function<void(GuildEmblem* emblem)> _tapCallback;

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    int _iconType = 0, _iconId = 0;
};

}  // namespace talvek::parts
