/*
 * Shows the stored energy as a number and as the width of a bar.
 */
#include "app/parts/common/StaminaGuage.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "engine/action/Actions.h"

namespace talvek::parts {

namespace {

const parameter::user::UserState& state() { return player().state; }

// The bar stays between empty and full even if the energy exceeds the maximum; a maximum of 0
// gives an empty bar.
float share(int energy) {
    const int max = state().maxFirstEnergy;
    return max > 0 ? float(std::clamp(energy, 0, max)) / float(max) : 0;
}

}  // namespace

void StaminaGuage::setup() {
    showNumber(state().firstEnergy);
    if (SceneNode* const bar = getVariable("_energySprite1")) bar->setScaleX(share(state().firstEnergy));
}

// The stored energy must not contain add yet. With 30 of 120 and 60 added, the number is 90 at
// once while the bar grows from 0.25 to 0.75 in a second.
void StaminaGuage::animate(int add) {
    if (add <= 0) return;
    setup();
    showNumber(state().firstEnergy + add);
    if (SceneNode* const bar = getVariable("_energySprite1"))
        bar->runAction(ScaleTo::create(1, share(state().firstEnergy + add), 1));
}

void StaminaGuage::showNumber(int energy) {
    setLabelText("_eneryLabel1", "%d", energy);
    setLabelText("_maxEnergyLabel1", "%d", state().maxFirstEnergy);
}

}  // namespace talvek::parts
