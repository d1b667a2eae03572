#pragma once

#include "app/scene/Arguments.h"
#include "app/scene/SceneBase.h"

namespace talvek::scene {

// Plays one story over the whole screen, at the speed that the player chose last. Whoever opened it goes on from its end.
class Novel : public Base {
public:
    using Argument = NovelArgument;

    void onEnter() override;

private:
    void startStory(const Argument& argument);
    void end();

    bool _isBuilt = false;
};

}  // namespace talvek::scene
