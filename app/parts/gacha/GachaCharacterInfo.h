#pragma once

#include "lib/cc/BuilderNode.h"

namespace talvek::parameter::master {
class Character;
}

namespace talvek::parts {

// The name plate of the character that a gacha shows off.
class GachaCharacterInfo : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "GachaCharacterInfo";
    void setCharacter(const parameter::master::Character* character);
};

}  // namespace talvek::parts
