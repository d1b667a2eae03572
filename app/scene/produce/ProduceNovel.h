#pragma once

#include "app/scene/Arguments.h"
#include "app/scene/SceneBase.h"

namespace talvek::parts {
class ProduceNovel;
}

namespace talvek::scene {

// One story of a run, under the run's header. Whoever opened it goes on when its rewards have been told.
class ProduceNovel : public Base {
public:
    using Argument = ProduceNovelArgument;

    // For a transition that covers the story, also before the scene has entered.
    void pauseNovel();
    void resumeNovel();

    void onEnter() override;
    void onEnterTransitionDidFinish() override;

private:
    void addPlayer(const Argument& argument);
    void endStory();
    void changeScene();

    parts::ProduceNovel* _player = nullptr;
    bool _isNovelPaused = false;
};

}  // namespace talvek::scene
