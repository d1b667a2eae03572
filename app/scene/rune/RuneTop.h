#pragma once

#include <functional>
#include <memory>

#include "app/parts/rune/RuneTop.h"
#include "app/scene/SceneBase.h"

namespace talvek::scene {

// Where the runes of a fighter are edited, over the scene that shows the fighter. That one looks at him again when it comes
// back.
class RuneTop : public Base {
public:
    struct Argument : RefCounted {
        int64_t userBattleCharacterId = 0;
        // The scene takes it.
        std::unique_ptr<parts::RuneTopState> state;
        // Leaves the scene.
        std::function<void()> closedCallback;
    };

    static void pushScene(int64_t userBattleCharacterId,
                          std::unique_ptr<parts::RuneTopState> state = std::make_unique<parts::RuneTopState>());

    void onEnter() override;

private:
    // From a page that lay above: there the fighter may have changed, or gone.
    void comeBack();

    parts::RuneTop* _part = nullptr;
};

}  // namespace talvek::scene
