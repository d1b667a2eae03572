#include "app/scene/rune/RuneEnhance.h"

#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "lib/Assert.h"

namespace talvek::scene {

void RuneEnhance::pushScene(const parameter::user::Rune* rune, std::function<void()> onReturned,
                            std::shared_ptr<parts::RuneEnhanceState> state) {
    auto* const argument = createArgument<Argument>();
    argument->rune = rune;
    argument->state = std::move(state);
    argument->closedCallback = [onReturned = std::move(onReturned)] {
        Manager::getInstance()->returnScene();
        call(onReturned);
    };
    Manager::getInstance()->pushScene("RuneEnhance", argument);
}

void RuneEnhance::onEnter() {
    Base::onEnter();
    if (std::exchange(_isBuilt, true)) return;
    const auto* const arg = getArgument<Argument>();
    if (!ASSERTED(arg)) return;
    auto* const part = parts::RuneEnhance::create();
    part->closedCallback = arg->closedCallback;
    addChild(part);
    part->setup(arg->rune, arg->state);
}

}  // namespace talvek::scene
