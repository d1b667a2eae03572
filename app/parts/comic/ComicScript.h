#pragma once

#include <cstdint>
#include <functional>

#include "app/parts/BuilderPart.h"

namespace talvek::parameter::user {
class Comic;
}
namespace talvek::scene {
class Comic;
}

namespace talvek::parts {

// The page behind a comic's last one: its cover, the reward for the first reading, and the ways on. It takes all touches.
class ComicScript : public BuilderPart {
public:
    // For `scene::Comic::pushScene`: one that leads back to the scene below, on to the next episode, or home.
    static ComicScript* showIn(scene::Comic* scene, int64_t rewardGroupId);

    // Group 0 is no reward.
    static ComicScript* create(const parameter::user::Comic* comic, int64_t rewardGroupId) {
        return make<ComicScript>(comic, rewardGroupId);
    }
    bool init(const parameter::user::Comic* comic, int64_t rewardGroupId);
    void setReturnButtonCallbackToHome();
    // The way back does not lead to a list of comics.
    void setFromNotComicSceneState();

    // After either the part removes itself. The next comic may be null.
    std::function<void(const parameter::user::Comic* next)> _onToNextButtonTouched;
    std::function<void()> _onToBeforeButtonTouched;

private:
    void showReward(int64_t rewardGroupId);
    void updateMainComic();
    void updateCharacterComic();
    void goOn();

    const parameter::user::Comic* _comic = nullptr;
};

// Home, at its page of comics. One page back, if a story that lies below keeps the player.
void changeToComicPage();

}  // namespace talvek::parts
