#include "app/scene/rune/RuneTop.h"

#include "app/AppData.h"
#include "app/parts/rune/RuneChoosers.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "lib/Assert.h"

namespace talvek::scene {

void RuneTop::pushScene(int64_t userBattleCharacterId, std::function<void()> onReturned,
                        std::unique_ptr<parts::RuneTopState> state) {
    auto* const argument = createArgument<Argument>();
    argument->userBattleCharacterId = userBattleCharacterId;
    argument->state = std::move(state);
    argument->closedCallback = [onReturned = std::move(onReturned)] {
        Manager::getInstance()->returnScene();
        call(onReturned);
    };
    Manager::getInstance()->pushScene("RuneTop", argument);
}

void RuneTop::onEnter() {
    Base::onEnter();
    if (std::exchange(_isBuilt, true)) return;
    // The installer's list is made of these.
    appData().addFileDataCache(parts::ThumbnailEditRune::LAYOUT_FILE_PATH);
    appData().addFileDataCache("ccbi/parts/thumbnail/ThumbnailRune.ccbi");
    auto* const arg = getArgument<Argument>();
    if (!ASSERTED(arg)) return;
    auto* const part = parts::RuneTop::create();
    part->closedCallback = arg->closedCallback;
    addChild(part);
    part->setup(arg->userBattleCharacterId, std::move(arg->state));
}

}  // namespace talvek::scene
