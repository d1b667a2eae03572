#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "app/parameter/master/ChampionshipTables.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parts {

class ChampionshipGacha;

// What the box of each level holds, and what is left in the player's. The gacha's panel keeps it, and lends it to a popup.
class ChampionshipGachaContents : public BuilderPart {
public:
    static ChampionshipGachaContents* create(ChampionshipGacha* gacha) { return make<ChampionshipGachaContents>(gacha); }
    bool init(ChampionshipGacha* gacha);

    // On the running scene, with the player's own level.
    void openPopup();
    void selectRewardLevel(int level);
    // The box has changed: the next popup asks the server again.
    void forgetRemainingRewards() { _remainingRewards.clear(); }

private:
    using RewardRow = parameter::master::PvpEventBoxGachaReward;

    void requestRemainingRewards(std::function<void()> onGivenUp);
    void markClearedLevels();
    void showRewards(const parameter::master::PvpEventBoxGacha& level);
    void fillSlot(BuilderNode* slot, const RewardRow& reward, bool isCurrentLevel) const;
    // One of this file that is not in use.
    BuilderNode* getCCB(const std::string& file);

    // A popup may outlive it.
    WeakPtr<ChampionshipGacha> _gacha;
    // By level, from 1.
    std::vector<BuilderNode*> _tabs;
    BuilderNode* _selectedTab = nullptr;
    std::multimap<std::string, RefPtr<BuilderNode>> _layouts;
    // By the rewards' internal ids.
    std::map<int, int> _remainingRewards;
};

}  // namespace talvek::parts
