#pragma once

#include <string>
#include <vector>

#include "app/parameter/user/BattleCharacter.h"
#include "engine/base/RefCounted.h"

namespace talvek::scene {

// Where the list of fighters leads back to, in place of the scene below.
struct BattleCharacterListArgument : RefCounted {
    std::string returnSceneName;
    RefPtr<RefCounted> returnArgument;
};

// For "BattleCharacterListStranger": another player's fighters. Without a scene's name it returns to the scene below.
struct BattleCharacterListStrangerArgument : BattleCharacterListArgument {
    int64_t ownerUserId = 0;
    std::vector<parameter::user::BattleCharacter> characters;
    bool showChat = false;
};

}  // namespace talvek::scene
