#pragma once

#include <vector>

#include "app/parameter/user/ChampionshipLists.h"
#include "app/parts/BuilderPart.h"

namespace talvek {
class TableViewEasyLambda;
namespace parameter::master {
class Event;
}
}  // namespace talvek

namespace talvek::parts {

// A part whose layout shows how one player stands in the championship.
class ChampionshipStanding : public BuilderPart {
public:
    // Before the battle points are set.
    const parameter::master::Event* event = nullptr;

    void setUser(const std::string& name, int64_t userId, int level);
    void setBattlePoint(int battlePoint);
    void setRank(int rank) { layout()->setLabelText("_rankLabel", "%d위", rank); }
    // Null for nobody.
    void setProduceCharacter(const parameter::user::ProduceCharacter* leader);

protected:
    int64_t _userId = 0;
};

// A row of the ranking.
class ChampionshipRankingCell : public ChampionshipStanding {
public:
    static ChampionshipRankingCell* create() { return make<ChampionshipRankingCell>(); }
    bool init() override;

    std::function<void(Touch* touch, int64_t userId)> onTap;
};

// The player's own standing above two lists: the best, and those around him. It fills the screen; a row opens a profile.
class ChampionshipRanking : public ChampionshipStanding {
public:
    using UserInfo = parameter::user::ChampionshipRankingEntry;
    enum class Mode { Top, Near };
    static const Size CELL_SIZE;

    static ChampionshipRanking* create() { return make<ChampionshipRanking>(); }
    bool init() override;

    // The owner removes it.
    std::function<void()> onClose;

    void onTappedTopButton();
    void onTappedNearButton();
    // With the answer to a request for that list.
    void setUserList(Mode list, const VariantMap& answer);

    void onEnter() override;
    void update(float seconds) override;

private:
    void setMode(Mode mode);
    void requestTopList();
    // For a request that is given up: the other list comes in place of an empty one, and without that the screen closes.
    std::function<void()> leaver(Mode list);
    const std::vector<UserInfo>& getShownList() const { return _mode == Mode::Top ? _topList : _nearList; }
    void showList();
    // Brings the player's row to the lower edge, as far as the list allows.
    void setOffsetY();
    SceneNode* tableCellAtIndex(int index, SceneNode* used);

    std::vector<UserInfo> _topList, _nearList;
    TableViewEasyLambda* _table = nullptr;
    Mode _mode = Mode::Near;
    float _secondsToRefresh = 0;
    int _shownSeconds = -1;
    // The top list is first fetched in advance, and nobody is told if that fails.
    bool _isFirstLoad = true;
};

}  // namespace talvek::parts
