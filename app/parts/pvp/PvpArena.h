#pragma once

#include <vector>

#include "app/parameter/user/BattleCharacter.h"
#include "app/parts/popup/base/PopupBase.h"

namespace engine {
class Control;
class ListView;
}  // namespace engine

namespace talvek {

class CustomListView;

namespace parameter::master {
class PvpEnemyGroup;
}

namespace parts {

class ThumbnailBattleCharacter;

// A group of rivals: its leader, what a win earns, and what keeps the player from fighting it now.
class PvpArenaEnemyCell : public BuilderPart {
public:
    using PvpEnemyGroup = parameter::master::PvpEnemyGroup;

    static PvpArenaEnemyCell* create() { return make<PvpArenaEnemyCell>(); }
    bool init() override;

    std::function<void(PvpArenaEnemyCell* cell)> _tapCallback;
    void setRival(const PvpEnemyGroup* group);
    const PvpEnemyGroup* getRival() const { return _group; }
    void updateRematchTime(float);

private:
    void showRewards();

    const PvpEnemyGroup* _group = nullptr;
    parameter::user::BattleCharacter _leader;
    ThumbnailBattleCharacter* _thumbnail = nullptr;
    Control* _battleButton = nullptr;
    // Until an area is cleared.
    bool _isLocked = false;
    // Of the wait, as it is shown; -1 for none.
    int64_t _shownMinutes = -1;
};

// The rivals of the skill test, to choose one from.
class PvpArena : public PopupBase {
public:
    using PvpEnemyGroup = parameter::master::PvpEnemyGroup;

    static PvpArena* create() { return make<PvpArena>(); }
    bool init() override;

    // Only for a group that can be fought now.
    std::function<void(const PvpEnemyGroup* group, int strength)> _selectCallback;
    void setRivalList(const std::vector<const PvpEnemyGroup*>& rivalList);

    // Null in an empty list.
    PvpArenaEnemyCell* getFirstRival() const { return _cells.empty() ? nullptr : _cells.front(); }
    SceneNode* getListViewLayer() const { return layout()->getVariable("listView"); }
    void hideReturnButton();
    void addBlankWidget(ListView* listView) const;
    void onTappedCloseButton() { close(); }

    void update(float seconds) override;

private:
    void select(const PvpEnemyGroup* group);

    CustomListView* _listView = nullptr;
    std::vector<PvpArenaEnemyCell*> _cells;
};

}  // namespace parts
}  // namespace talvek
