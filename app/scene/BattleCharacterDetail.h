#pragma once

#include "app/scene/Arguments.h"
#include "app/scene/SceneBase.h"

namespace talvek {
class BuilderNode;
class ScrollPageView;
namespace parameter::master {
class ThemeEvent;
}
namespace parts {
class BattleCharacterParameterGraphTable;
class BattleCharacterStatus;
class ButtonYellow;
class CharacterModel;
class PagerDot;
class TutorialMask;
}  // namespace parts
}  // namespace talvek

namespace talvek::scene {

// One fighter in full: its model, and pages with its runes and statuses, its skills, and those who trained with it.
class BattleCharacterDetail : public Base {
public:
    using Argument = BattleCharacterDetailArgument;

    // Any player's fighter; others' are asked of the server.
    static void pushScene(int64_t userBattleCharacterId, int64_t userId);
    // REST
};

}  // namespace talvek::scene
