#pragma once

#include "app/parameter/user/PvpRecords.h"
#include "app/parts/popup/base/PlannedPopup.h"

namespace talvek::parts {

// Planned: how a championship ended for the player.
class PopupChampionshipFinalResult : public PlannedPopup {
public:
    void setReward(const parameter::user::ChampionshipReward*) {}
};

}  // namespace talvek::parts
