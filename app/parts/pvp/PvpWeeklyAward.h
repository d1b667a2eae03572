#pragma once

#include <vector>

#include "app/parts/pvp/PvpListPopup.h"
#include "engine/widget/Widget.h"

namespace talvek::parameter::master {
class PvpTitle;
class Reward;
}  // namespace talvek::parameter::master

namespace talvek::parts {

// A title of the arena: what it takes, and what it earns at the end of the week.
class PvpWeeklyAwardCell : public Widget {
public:
    using PvpTitle = parameter::master::PvpTitle;

    static PvpWeeklyAwardCell* create() { return make<PvpWeeklyAwardCell>(); }
    bool init() override;

    void setup(const PvpTitle* title, const std::vector<parameter::master::Reward>* rewardList);
    // Whether it is this title's row, which is marked then.
    bool requiredCondition(const PvpTitle* title);

private:
    BuilderNode* _layout = nullptr;
    int _titleId = 0;
};

// This week's rewards, a row for each title, scrolled to the player's own.
class PvpWeeklyAward : public PvpListPopup {
public:
    static PvpWeeklyAward* create() { return make<PvpWeeklyAward>(); }
    bool init() override { return initList(PopupType::Large, "ccbi/parts/pvp/PvpWeeklyAward.ccbi", "이번 주 보상"); }

    void setCondition(const parameter::master::PvpTitle* title);

private:
    void didOpen() override;

    CustomListView* _listView = nullptr;
    std::vector<PvpWeeklyAwardCell*> _rows;
};

}  // namespace talvek::parts
