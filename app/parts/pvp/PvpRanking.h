#pragma once

#include <vector>

#include "app/parameter/user/PvpRecords.h"
#include "app/parts/pvp/PvpListPopup.h"
#include "engine/widget/TableView.h"

namespace talvek::parts {

// A player with his place.
class PvpRankingCell : public BuilderPart {
public:
    static PvpRankingCell* create() { return make<PvpRankingCell>(); }
    bool init() override { return BuilderPart::init("ccbi/parts/pvp/PvpRankingCell.ccbi"); }

    // It is copied.
    void setPlayerInfo(const parameter::user::PvpUserInfo* info);
    int64_t getUserId() const { return _info.userId; }

private:
    parameter::user::PvpUserInfo _info;
};

// The arena's ranking of this week, with the time until it is counted anew, and that of last week. `user::Pvp` keeps both lists.
// A row opens the player's deck.
class PvpRanking : public PvpListPopup, public TableDelegate {
public:
    static PvpRanking* create() { return make<PvpRanking>(); }
    bool init() override;

    // Shows the tab's list, and asks for it while it is empty.
    void updateData();

    void update(float seconds) override;
    void onEnter() override;
    void onExit() override;
    void tableCellTouched(TableView* table, TableCell* cell) override;

private:
    void didOpen() override;
    void initTableView();
    const std::vector<parameter::user::PvpUserInfo>& shownList() const;
    TableCell* tableCellAtIndex(TableView* table, int index);
    void showCountdown(int64_t seconds);

    TableView* _tableView = nullptr;
    bool _isThisWeek = true;
    bool _isRequesting = false;
    // Seconds until a countdown that is over may ask again.
    float _pause = 0;
    int64_t _shownSeconds = -1;
};

}  // namespace talvek::parts
