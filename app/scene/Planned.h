#pragma once

#include "app/scene/SceneBase.h"

namespace talvek::scene {

// Stands for a scene that is still to be written: shows its name and a way back.
class Planned : public Base {
public:
    bool init(const std::string& title);
    bool onBackKeyEventRecieved() override;

private:
    void leave();
};

}  // namespace talvek::scene
