#pragma once

#include "app/parameter/user/PvpRecords.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// The title that the player reached in the arena last week, and what it earned.
class PopupPvpReward : public PopupFrame {
public:
    static PopupPvpReward* create() { return make<PopupPvpReward>(); }
    bool init() override;
    void setPvpReward(const parameter::user::PvpReward* reward);
};

}  // namespace talvek::parts
