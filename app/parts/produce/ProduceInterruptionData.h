#pragma once

#include "app/parameter/user/BattleCharacter.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// The summary of a saved run: who is raised, how strong, where and on which day, before the blurred place.
class ProduceInterruptionData : public BuilderPart {
public:
    // Once, from the run in memory.
    void setup();
    void setVisibleBlurSprite(bool visible);

private:
    // The graph's own copy, since the run may end while it is shown.
    parameter::user::BattleCharacter _character;
};

}  // namespace talvek::parts
