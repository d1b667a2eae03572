#pragma once

#include <functional>
#include <memory>

#include "app/parts/rune/RuneEnhance.h"
#include "app/scene/SceneBase.h"

namespace talvek::scene {

// Where a rune is enhanced, over the scene that shows it. That one looks at it again when it comes back.
class RuneEnhance : public Base {
public:
    struct Argument : RefCounted {
        const parameter::user::Rune* rune = nullptr;
        std::shared_ptr<parts::RuneEnhanceState> state;
        // Leaves the scene.
        std::function<void()> closedCallback;
    };

    static void pushScene(const parameter::user::Rune* rune,
                          std::shared_ptr<parts::RuneEnhanceState> state = std::make_shared<parts::RuneEnhanceState>());

    void onEnter() override;

private:
    // From a page that lay above: there the rune may have changed, or been sold.
    void comeBack();

    parts::RuneEnhance* _part = nullptr;
};

}  // namespace talvek::scene
