/*
 * Pushes the page for a fighter's runes as a scene over the present one, builds its part on the
 * first entry, and on later entries refreshes that part or leaves.
 */
#include "app/scene/rune/RuneTop.h"

#include "app/AppData.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/rune/RuneChoosers.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "lib/Assert.h"

namespace talvek::scene {

void RuneTop::pushScene(int64_t userBattleCharacterId, std::unique_ptr<parts::RuneTopState> state) {
    auto* const argument = createArgument<Argument>();
    argument->userBattleCharacterId = userBattleCharacterId;
    argument->state = std::move(state);
    argument->closedCallback = [] { Manager::getInstance()->returnScene(); };
    Manager::getInstance()->pushScene("RuneTop", argument);
}

void RuneTop::onEnter() {
    Base::onEnter();
    if (_part) return comeBack();
    // The installer's list is made of these.
    appData().addFileDataCache(parts::ThumbnailEditRune::LAYOUT_FILE_PATH);
    appData().addFileDataCache("ccbi/parts/thumbnail/ThumbnailRune.ccbi");
    auto* const arg = getArgument<Argument>();
    if (!ASSERTED(arg)) return;
    _part = parts::RuneTop::create();
    _part->closedCallback = arg->closedCallback;
    addChild(_part);
    // The state is moved out of the argument, so this can be done once; a later entry finds _part
    // set and turns to comeBack().
    _part->setup(arg->userBattleCharacterId, std::move(arg->state));
}

void RuneTop::comeBack() {
    // The fighter is looked up anew by his id, because a pointer kept from the first entry could
    // be stale by now.
    const bool isThere = player().findBattleCharacterById(_part->getUserBattleCharacterId());
    isThere ? _part->updateView() : returnNextFrame();
}

}  // namespace talvek::scene
