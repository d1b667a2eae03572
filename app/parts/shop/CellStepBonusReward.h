#pragma once

#include "app/parts/BuilderPart.h"

namespace talvek::parameter::master {
class StepBonusReward;
}

namespace talvek::parts {

// One step of a step-up package: what it takes, what it gives, and whether the player has reached it.
class CellStepBonusReward : public BuilderPart {
public:
    static CellStepBonusReward* create() { return make<CellStepBonusReward>(); }
    bool init() override { return BuilderPart::init("ccbi/parts/shop/CellStepBonusReward.ccbi"); }
    void setParameter(const parameter::master::StepBonusReward* step, bool isReserved);
};

}  // namespace talvek::parts
