#pragma once

#include <string>

#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parameter::user {
class ProduceCharacter;
}

namespace talvek::parts {

class ThumbnailEventCharacter;

// Another player of the arena, in a row of the log or the ranking.
class PvpUserCell : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "PvpUserCell";

    // The leader may be null. The caller keeps it.
    void setup(const parameter::user::ProduceCharacter* leader, int level, const std::string& name, int rating);

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    ThumbnailEventCharacter* _thumbnail = nullptr;
};

}  // namespace talvek::parts
