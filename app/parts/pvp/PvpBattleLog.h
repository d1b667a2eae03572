#pragma once

#include <vector>

#include "app/parameter/user/PvpRecords.h"
#include "app/parts/pvp/PvpListPopup.h"
#include "engine/widget/Widget.h"

namespace talvek::parts {

// A past battle: against whom, how it ended, how long ago.
class PvpBattleLogCell : public Widget {
public:
    static PvpBattleLogCell* create() { return make<PvpBattleLogCell>(); }
    bool init() override;

    // It is copied.
    void setLogInfo(const parameter::user::BattleLog* log);
    int64_t getInternalId() const { return _log.internalId; }

    static std::string getElapsedText(int64_t seconds);

private:
    BuilderNode* _layout = nullptr;
    parameter::user::BattleLog _log;
};

// The player's last arena battles: those he began, which `user::Pvp` keeps, and those against his defence, which are asked for
// anew by each popup. A row opens the opponent's deck.
class PvpBattleLog : public PvpListPopup {
public:
    using BattleLog = parameter::user::BattleLog;

    static PvpBattleLog* create() { return make<PvpBattleLog>(); }
    bool init() override;

    void setAttackLog();
    void setDefenseLog();
    void showDeck(const BattleLog* log, bool isAttack);

private:
    void didOpen() override;
    void showTab(bool isAttack);
    void setTouchEvent();
    // Of the list that is shown. Null for none.
    PvpBattleLogCell* rowAt(const Vec2& location) const;
    BattleLog* findLog(int64_t internalId, bool isAttack);

    // Null until the popup has opened.
    CustomListView *_attackList = nullptr, *_defenseList = nullptr;
    std::vector<BattleLog> _defenseLogs;
    WeakPtr<PvpBattleLogCell> _touchedRow;
    bool _isAttackShown = true;
    bool _isMoved = false;
    bool _isDefenseRequested = false;
};

}  // namespace talvek::parts
