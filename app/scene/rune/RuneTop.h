#pragma once

#include <functional>
#include <memory>

#include "app/parts/rune/RuneTop.h"
#include "app/scene/SceneBase.h"

namespace talvek::scene {

// Where the runes of a fighter are edited, over the scene that shows the fighter.
class RuneTop : public Base {
public:
    struct Argument : RefCounted {
        int64_t userBattleCharacterId = 0;
        // The scene takes it.
        std::unique_ptr<parts::RuneTopState> state;
        // Leaves the scene.
        std::function<void()> closedCallback;
    };

    // `onReturned` is called when the player has left it again.
    static void pushScene(int64_t userBattleCharacterId, std::function<void()> onReturned,
                          std::unique_ptr<parts::RuneTopState> state = std::make_unique<parts::RuneTopState>());

    void onEnter() override;

private:
    bool _isBuilt = false;
};

}  // namespace talvek::scene
