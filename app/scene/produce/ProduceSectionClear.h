#pragma once

#include "app/scene/SceneBase.h"

namespace talvek::scene {

// The end of a section: the main character cheers on the training ground, behind the scores.
class ProduceSectionClear : public Base {
public:
    void onEnter() override;

private:
    void addMainCharacter();

    bool _isBuilt = false;
};

}  // namespace talvek::scene
