#pragma once

#include "app/scene/Arguments.h"
#include "app/scene/SceneBase.h"

namespace talvek {
class BuilderNode;
namespace parameter::master {
class Character;
class ThemeEvent;
}  // namespace parameter::master
namespace parts {
class CharacterModel;
class TabFriend;
}  // namespace parts
}  // namespace talvek

namespace talvek::scene {

// One character that is raised: its model and four tabs. Given the character as it was before it grew, it marks what rose.
class ProduceCharacterDetail : public Base {
public:
    using Argument = ProduceCharacterDetailArgument;

    // Any player's character; others' are asked of the server. An own one that the player lacks opens nothing.
    static void pushScene(int characterId, int64_t userId);
    // As it would be when it is new.
    static void pushScene(const parameter::master::Character* character);
    // REST
};

}  // namespace talvek::scene
