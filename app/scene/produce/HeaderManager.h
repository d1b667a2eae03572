#pragma once

#include <functional>

#include "app/parts/produce/header/ProduceHeader.h"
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
    parts::ProduceHeader* request(Mode mode);
    void appear();
    void hide();

private:
    HeaderManager() = default;
    friend class Singleton<HeaderManager>;
    RefPtr<parts::ProduceHeader> _header;
};

}  // namespace talvek::scene
