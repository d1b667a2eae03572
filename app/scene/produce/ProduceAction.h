#pragma once

#include "app/scene/SceneBase.h"

namespace talvek::scene {

// A picture in the place of a turn's action, for developers: a touch leads to the end of the section. No run comes here.
class ProduceAction : public Base {
public:
    void onEnter() override;
};

}  // namespace talvek::scene
