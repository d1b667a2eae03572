#pragma once

#include "lib/cc/BuilderNode.h"

namespace talvek::parameter::master {
class Character;
}

namespace talvek::parts {

// A smaller name plate with the character's card.
class CharacterInfoDisplay : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "CharacterInfoDisplay";

    void setCharacter(const parameter::master::Character* character);
    const parameter::master::Character* getCharacter() const { return _character; }

private:
    const parameter::master::Character* _character = nullptr;
};

}  // namespace talvek::parts
