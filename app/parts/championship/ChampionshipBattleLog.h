#pragma once

#include <vector>

#include "app/parameter/user/ChampionshipLists.h"
#include "app/parts/championship/ChampionshipDecks.h"
#include "app/parts/pvp/PvpListPopup.h"

namespace talvek {
class TableViewEasyLambda;
}

namespace talvek::parts {

// A past championship battle: against whom, how it ended, how long ago.
class ChampionshipBattleLogCell : public BuilderPart {
public:
    static ChampionshipBattleLogCell* create() { return make<ChampionshipBattleLogCell>(); }
    bool init() override;

    std::function<void(int internalId)> onTap;
    void setLogInfo(const parameter::user::ChampionshipBattleLog* log);

private:
    int _internalId = 0;
};

// How both rounds of a past battle ended, and with whom the opponent fought them.
class ChampionshipBattleLogDetail : public PopupFrame {
public:
    static ChampionshipBattleLogDetail* create() { return make<ChampionshipBattleLogDetail>(); }
    bool init() override;

    // Nothing of it is pointed to afterwards.
    void setBattleLog(const parameter::user::ChampionshipBattleLog* log, bool attackTab);

private:
    std::array<championship::DeckThumbnails, championship::ROUNDS> _thumbnails{};
    int64_t _userId = 0;
};

// The player's last championship battles: those he began, and those against his defence. A row opens its rounds.
class ChampionshipBattleLog : public PvpListPopup {
public:
    using Log = parameter::user::ChampionshipBattleLog;

    static ChampionshipBattleLog* create() { return make<ChampionshipBattleLog>(); }
    bool init() override;

    // Before it opens.
    int eventId = 0;

    // Asks for both lists.
    void setLog(bool attackLogGetFlag);
    // Of the tab that is shown.
    void showDeck(const Log* log);

private:
    void didOpen() override { setLog(true); }
    std::vector<Log>& getLogs(bool isAttack) { return isAttack ? _attackLogs : _defenseLogs; }
    // Null for none.
    Log* findLog(int internalId, bool isAttack);
    SceneNode* tableCellAtIndex(int index, SceneNode* used);

    std::vector<Log> _attackLogs, _defenseLogs;
    TableViewEasyLambda* _table = nullptr;
    bool _isAttackShown = true;
};

}  // namespace talvek::parts
