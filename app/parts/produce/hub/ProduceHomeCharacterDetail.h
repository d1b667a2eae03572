#pragma once

#include "lib/cc/BuilderNode.h"

namespace talvek::parameter::user {
class BattleCharacter;
}

namespace talvek::parts {

// The main character's skills and statuses on the hub. A tap on a skill explains it.
class ProduceHomeCharacterDetail : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "ProduceHomeCharacterDetail";

    // It keeps a copy: the run ends while the hub is still shown.
    void setup(const parameter::user::BattleCharacter* character);
    void setSkills();
    void setGraph();

private:
    std::shared_ptr<const parameter::user::BattleCharacter> _character;
};

}  // namespace talvek::parts
