#pragma once

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// A reward with what has to be done for it, and a mark when it has been done.
class CellCommonRewardItem : public BuilderPart {
public:
    static CellCommonRewardItem* create() { return make<CellCommonRewardItem>(); }
    bool init() override;
    void setRewardParam(const std::string& condition, int64_t rewardGroupId, bool isCleared);
    // Name and thumbnail, for rows that have the same two members.
    static void showReward(BuilderNode* row, int64_t rewardGroupId);
};

}  // namespace talvek::parts
