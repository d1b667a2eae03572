/*
 * Builds one row for each weekly reward whose title is known, then marks the row of the player's
 * current title and scrolls to it. The rows are made in didOpen, and setCondition must come after
 * them because it searches _rows and uses the position found there for the list view.
 */
#include "app/parts/pvp/PvpWeeklyAward.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/Pvp.h"
#include "app/parts/pvp/PvpEmblem.h"
#include "app/parts/thumbnail/ThumbnailReward.h"
#include "engine/base/Text.h"
#include "engine/scene/Engine.h"
#include "lib/cc/CustomListView.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace master = parameter::master;
using parameter::user::UserState;

namespace {

constexpr size_t REWARD_SLOTS = 3;
constexpr float FIRST_SCROLL_SECONDS = 0.9f;

}  // namespace

bool PvpWeeklyAwardCell::init() {
    _layout = BuilderNode::createFromFile("ccbi/parts/pvp/PvpWeeklyAwardCell.ccbi");
    if (!Widget::init() || !_layout) return false;
    setContentSize(_layout->getContentSize());
    addChild(_layout);
    // All reward places start hidden, and setup shows as many as there are rewards.
    showMembers(_layout, false, {"currentRankText", "t0", "t1", "t2"});
    return true;
}

void PvpWeeklyAwardCell::setup(const PvpTitle* title, const std::vector<master::Reward>* rewardList) {
    _titleId = title->pvpTitleId;
    SceneNode* const emblemParent = _layout->getVariable("_nodeEmblemParent");
    // A repeated setup would otherwise lay a second emblem over the first.
    emblemParent->removeAllChildren();
    if (auto* const emblem = PvpEmblemSmall::createFromFile(title->pvpTitleCcbiPathS.c_str())) {
        emblemParent->addChild(emblem);
        emblem->setRarity(title->starCount);
    }
    _layout->setLabelText("name", title->pvpTitleName);
    _layout->setLabelText("rate", UserState::getPvpRateString(title->pvpRateMin));
    // A title with a pvpRankMin below 1 hides its rank line, although the text is still set.
    showMembers(_layout, title->pvpRankMin >= 1, {"rankNode"});
    _layout->setLabelText("rank", UserState::getPvpRankString(title->pvpRankMin));

    ASSERTED(rewardList->size() <= 3);
    // With two rewards t0 and t1 are filled and t2 stays hidden; a fourth reward would have no
    // place and is left out.
    for (size_t slot = 0; slot < std::min(rewardList->size(), REWARD_SLOTS); ++slot) {
        auto* const thumbnail = _layout->getVariableAs<ThumbnailReward*>(format("t%zu", slot).c_str());
        thumbnail->setVisible(true);
        thumbnail->setParameter(&(*rewardList)[slot]);
    }
}

bool PvpWeeklyAwardCell::requiredCondition(const PvpTitle* title) {
    // A null title matches no row, so the mark is hidden.
    const bool isCurrent = title && title->pvpTitleId == _titleId;
    showMembers(_layout, isCurrent, {"currentRankText"});
    return isCurrent;
}

void PvpWeeklyAward::didOpen() {
    _listView = addListView();
    for (const auto& weekly : parameter::user::Pvp::getInstance()->weeklyRewards) {
        const master::PvpTitle* const title = rules().findPvpTitle(weekly->pvpTitleId);
        auto* const row = title ? PvpWeeklyAwardCell::create() : nullptr;
        // An unknown title is skipped in both the list view and _rows, which keeps their indexes
        // equal.
        if (!row) continue;
        row->setup(title, &weekly->rewards);
        _listView->pushBackCustomItem(row);
        _rows.push_back(row);
    }
    const UserState& state = player().state;
    setCondition(rules().findPvpTitleCurrent(state.pvpRate, state.pvpRank));
}

void PvpWeeklyAward::setCondition(const master::PvpTitle* title) {
    // The loop below looks at row 0 before it compares any size.
    if (_rows.empty()) return;
    // The search ends at the matching row or, without a match, at the last one. With five rows and
    // the third matching, index stops at 2; with no match it stops at 4.
    size_t index = 0;
    while (!_rows[index]->requiredCondition(title) && index + 1 < _rows.size()) ++index;
    // This is shared by all popups of this class: only the first scroll since the program started
    // is animated, later ones pass 0 seconds.
    static bool hasScrolled = false;
    const bool isFirst = !std::exchange(hasScrolled, true);
    _listView->scrollToItem(int(index), isFirst ? FIRST_SCROLL_SECONDS : 0);
    // Building the rows took a while, which is not to be taken from the way.
    if (isFirst) Engine::getInstance()->setNextDeltaTimeZero(true);
}

}  // namespace talvek::parts
