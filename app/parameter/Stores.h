#pragma once

// The two stores that everybody asks: `player().coin`, `rules().findCharacterById(id)`. What they give is declared in
// user/Data.h and master/Data.h beside this file. Where another name hides the short one, write `parameter::player()`.
namespace talvek::parameter {

namespace user {
class Data;
}
namespace master {
class Data;
}

// All that the server keeps of the signed-in player.
user::Data& player();
// The tables by which the game is played.
const master::Data& rules();
// The same for the download, which alone fills them.
master::Data& rulesToBuild();

}  // namespace talvek::parameter

namespace talvek {
using parameter::player;
using parameter::rules;
using parameter::rulesToBuild;
}  // namespace talvek
