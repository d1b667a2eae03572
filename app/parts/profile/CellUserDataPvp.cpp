/*
 * Shows a player's results in one kind of contest, or the empty label as long as no win is
 * recorded.
 */
#include "app/parts/profile/CellUserDataPvp.h"

#include "app/parameter/user/UserState.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using parameter::user::UserState;

namespace {
// Zero becomes a dash, so a streak of 0 reads "- 승".
std::string toStringData(int value) { return value ? std::to_string(value) : "-"; }
}  // namespace

bool CellUserDataPvp::init() { return BuilderPart::init("ccbi/parts/cell/CellUserDataPvP.ccbi"); }

void CellUserDataPvp::setData(const PvpResult& result) const {
    layout()->setLabelText("_title", std::string(result.event ? "천도인 데이터" : "투기장 데이터"));
    // Wins alone decide this. Without one the method returns early and the four figures keep their
    // former texts, hidden with their container.
    const bool hasFought = result.totalWinCount != 0;
    showMembers(layout(), hasFought, {"_dataContainer"});
    showMembers(layout(), !hasFought, {"_dataEmptyLabel"});
    if (!hasFought) return;
    layout()->setLabelText("_labelMaxRank", UserState::getPvpRankString(result.maxRank));
    layout()->setLabelText("_labelLastWeekRank", UserState::getPvpRankString(result.lastRank));
    layout()->setLabelText("_labelMaxWinningStreak", toStringData(result.maxWinStreakCount) + " 승");
    layout()->setLabelText("_labelTotalWin", toStringData(result.totalWinCount) + " 승");
}

}  // namespace talvek::parts
