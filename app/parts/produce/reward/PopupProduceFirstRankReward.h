#pragma once

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// At the end of a produce run: what the player gets for the first character of this rank in the course.
class PopupProduceFirstRankReward : public PopupFrame {
public:
    bool init() override;
    void setProduceId(int produceId);
    void setRewardGroupId(int64_t rewardGroupId);
    void setRank(int rank);
};

}  // namespace talvek::parts
