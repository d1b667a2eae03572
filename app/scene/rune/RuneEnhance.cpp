/*
 * Pushes the page for enhancing a rune as a scene over the present one, builds its part on the
 * first entry, and on later entries refreshes that part or leaves.
 */
#include "app/scene/rune/RuneEnhance.h"

#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "lib/Assert.h"

namespace talvek::scene {

void RuneEnhance::pushScene(const parameter::user::Rune* rune, std::shared_ptr<parts::RuneEnhanceState> state) {
    auto* const argument = createArgument<Argument>();
    argument->rune = rune;
    argument->state = std::move(state);
    argument->closedCallback = [] { Manager::getInstance()->returnScene(); };
    Manager::getInstance()->pushScene("RuneEnhance", argument);
}

void RuneEnhance::onEnter() {
    Base::onEnter();
    if (_part) return comeBack();
    const auto* const arg = getArgument<Argument>();
    if (!ASSERTED(arg)) return;
    _part = parts::RuneEnhance::create();
    _part->closedCallback = arg->closedCallback;
    addChild(_part);
    _part->setup(arg->rune, arg->state);
}

// Without its rune the page has nothing to show. Leaving waits for the next frame, since this runs
// inside onEnter().
void RuneEnhance::comeBack() { _part->isRuneThere() ? _part->updateView() : returnNextFrame(); }

}  // namespace talvek::scene
