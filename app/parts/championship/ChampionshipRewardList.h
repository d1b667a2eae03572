#pragma once

#include <string>
#include <vector>

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parameter::master {
class PvpEventRankingReward;
}

namespace talvek::parts {

// What each final place of a championship earns. It opens at the row of the player's place.
class ChampionshipRewardList : public PopupFrame {
public:
    static ChampionshipRewardList* create(int eventId, int place) { return make<ChampionshipRewardList>(eventId, place); }
    bool init(int eventId, int place);

private:
    using Row = parameter::master::PvpEventRankingReward;

    void addTable();
    void fillCell(BuilderNode& cell, const Row& row) const;
    bool isCurrent(const Row& row) const;

    std::vector<const Row*> _rows;
    int _place = 0;
};

// A title is a layout or a picture. It takes the place of what the holder had; "" is none.
void showPlayerTitle(SceneNode* holder, const std::string& path);

}  // namespace talvek::parts
