#pragma once

#include <functional>
#include <memory>

#include "app/parts/rune/RuneEnhance.h"
#include "app/scene/SceneBase.h"

namespace talvek::scene {

// Where a rune is enhanced, over the scene that shows it.
class RuneEnhance : public Base {
public:
    struct Argument : RefCounted {
        const parameter::user::Rune* rune = nullptr;
        std::shared_ptr<parts::RuneEnhanceState> state;
        // Leaves the scene.
        std::function<void()> closedCallback;
    };

    // `onReturned` is called when the player has left it again.
    static void pushScene(const parameter::user::Rune* rune, std::function<void()> onReturned,
                          std::shared_ptr<parts::RuneEnhanceState> state = std::make_shared<parts::RuneEnhanceState>());

    void onEnter() override;

private:
    bool _isBuilt = false;
};

}  // namespace talvek::scene
