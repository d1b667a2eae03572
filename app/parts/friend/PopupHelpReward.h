#pragma once

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// How often the player's leaders helped other players, and what that brought.
class PopupHelpReward : public PopupFrame {
public:
    struct HelperReward {
        int rewardCount = 0;
        int helpCount = 0;
    };

    bool init() override;
    void setParameter(const HelperReward& produce, const HelperReward& battle);
};

}  // namespace talvek::parts
