#pragma once

#include "app/scene/SceneBase.h"

namespace talvek::scene {

// For developers: a list of all places of the stories, over the one that was touched last. The game never opens it.
class testNovelBg : public Base {
public:
    void onEnter() override;

private:
    bool _isBuilt = false;
};

}  // namespace talvek::scene
