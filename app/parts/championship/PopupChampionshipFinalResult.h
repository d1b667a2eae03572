#pragma once

#include "app/parameter/user/PvpRecords.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// How a championship ended for the player: his rank, place, points and title, and what they earned.
class PopupChampionshipFinalResult : public PopupFrame {
public:
    bool init() override;
    void setReward(const parameter::user::ChampionshipReward* result);
};

}  // namespace talvek::parts
