#pragma once

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// The balloon that tells what the energy of runs and quests is for.
class EnergyTips : public BuilderPart {
public:
    bool init() override;
};

// The same for the arena's.
class ArenaTips : public BuilderPart {
public:
    bool init() override;
};

}  // namespace talvek::parts
