#pragma once

#include <functional>

#include "engine/scene/SceneNode.h"
#include "lib/Names.h"
#include "lib/Singleton.h"

namespace talvek::scene {

// Keeps the header of a produce run while its scenes follow each other. Each scene adds the header to itself.
class HeaderManager {
public:
    enum Mode { NONE, PRODUCE };

    static HeaderManager* getInstance();
    // The run is over.
    static void release();

    // The same node each time.
    SceneNode* request(Mode mode);
    void appear();
    void hide();

    // Makes the produce header. Its room sets this at launch.
    static std::function<SceneNode*()> s_createProduceHeader;

private:
    HeaderManager() = default;
    friend class Singleton<HeaderManager>;
    RefPtr<SceneNode> _header;
};

}  // namespace talvek::scene
