/*
 * Fills a popup with two lists of rank rewards, one for a single course and one for login bonuses,
 * and shows one at a time in a shared table. The setters only build rows; showTab picks the list,
 * sets the buttons and reloads the table, which then asks rows() and fillCell for its cells.
 * onEnter makes the first showTab call, so both setters belong between init and onEnter. Rows set
 * later need another showTab to be loaded.
 */
#include "app/parts/produce/reward/PopupProduceFirstRankRewardList.h"

#include <algorithm>

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/reward/CellCommonRewardItem.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "lib/Korean.h"
#include "lib/StringUtil.h"
#include "lib/cc/Members.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

using parameter::master::LoginBonus;
using parameter::master::LoginBonusType;
using parameter::master::Rank;

namespace {

constexpr float CELL_WIDTH = 285, CELL_HEIGHT = 77, CELL_HEIGHT_WITH_HEADER = 155;
// Both are measured up from the cell's bottom, so a header adds its 78 of height (155 - 77) above
// the reward, which keeps its place.
constexpr float HEADER_Y = 130, REWARD_Y = 15;
enum Tag { HEADER, REWARD };

Rank gradeOf(int rank) {
    const auto* const row = rules().findProduceTotalRank(rank);
    return row ? row->rankInitialId : Rank::NONE;
}

// A login bonus for those who have reached a rank.
struct Bonus {
    int rank;
    bool isCompleted;
    int days;
    std::vector<const parameter::master::LoginBonusReward*> rewards;
};

std::vector<Bonus> findBonuses(const std::map<int, int>& progress) {
    std::vector<Bonus> bonuses;
    for (const LoginBonus* bonus : rules().findLoginBonusPtrListByType(LoginBonusType::COMMON)) {
        const auto found = progress.find(bonus->loginBonusId);
        const int days = found != progress.end() ? found->second : 0;
        // The first number of the condition is taken as the rank: "7,3" gives 7, and a value
        // without numbers gives 0.
        const std::vector<int> condition = StringUtil::splitToInt(bonus->conditionValue, ',');
        auto rewards = rules().findLoginBonusRewards(bonus->loginBonusId);
        // Without an entry in progress a bonus is not completed, even if it has no rewards and 0
        // >= 0 would hold.
        const bool isCompleted = found != progress.end() && days >= int(rewards.size());
        bonuses.push_back({condition.empty() ? 0 : condition[0], isCompleted, days, std::move(rewards)});
    }
    // false sorts before true, so open bonuses come first and completed ones last, each part by
    // rising rank. A completed bonus of rank 3 thus follows an open one of rank 5.
    std::stable_sort(bonuses.begin(), bonuses.end(), [](const Bonus& a, const Bonus& b) {
        return std::pair(a.isCompleted, a.rank) < std::pair(b.isCompleted, b.rank);
    });
    return bonuses;
}

}  // namespace

bool PopupProduceFirstRankRewardList::init() {
    if (!PopupFrame::init(PopupType::Wide, ButtonNum::Close, "ccbi/parts/popup/PopupProduceFirstRankRewardList.ccbi"))
        return false;
    setTitle("보상 일람");
    setHandler("_commonButton", [this] { showTab(false); });
    setHandler("_placeButton", [this] { showTab(true); });
    SceneNode* const area = content()->getVariable("_scrollViewNode");
    if (!ASSERTED(area)) return false;
    _tableView = TableViewEasyLambda::create(
        area->getContentSize(), [this] { return int(rows().size()); },
        [this](int index) { return Size(CELL_WIDTH, rows()[index].header.empty() ? CELL_HEIGHT : CELL_HEIGHT_WITH_HEADER); },
        [this](int index, SceneNode* used) { return fillCell(index, used); });
    _tableView->setVerticalFillOrder(TableView::FillOrder::TopDown);
    area->addChild(_tableView);
    return true;
}

void PopupProduceFirstRankRewardList::onEnter() {
    PopupFrame::onEnter();
    showTab(_isPlaceTab);
}

void PopupProduceFirstRankRewardList::setProduceId(int produceId, int bestRank) {
    const auto* const produce = rules().findProduceByProduceId(produceId);
    auto rewards = rules().getProduceRankFirstTimeRewardPtrList(produceId);
    // Ranks not yet reached come first, then the reached ones, each part rising: with a best rank
    // of 5, rewards for 2, 4, 6 and 8 are listed as 6, 8, 2, 4.
    const auto key = [bestRank](const auto* row) { return std::pair(bestRank >= row->rank, row->rank); };
    std::stable_sort(rewards.begin(), rewards.end(), [key](const auto* a, const auto* b) { return key(a) < key(b); });
    _placeRows.clear();
    for (const auto* reward : rewards) {
        const std::string header =
            _placeRows.empty() ? format("2d/home/produce/rewardList_achieve_header_place_%02d.png", produceId) : "";
        const std::string condition = sentence("%s로 랭크%s를 달성", produce ? produce->produceTitle.c_str() : "",
                                               gui::util::getRankStringByRank(gradeOf(reward->rank)));
        _placeRows.push_back({header, condition, reward->rewardGroupId, bestRank >= reward->rank});
    }
}

void PopupProduceFirstRankRewardList::setCommonLoginBonus(const std::map<int, int>& progress) {
    _commonRows.clear();
    for (const Bonus& bonus : findBonuses(progress)) {
        std::string header = format("2d/home/produce/rewardList_achieve_header_rank_%s.png",
                                    gui::util::getRankLowerStringByRank(gradeOf(bonus.rank)));
        for (const auto* reward : bonus.rewards) {
            _commonRows.push_back({std::move(header), format("%d일째 로그인", reward->displayId), reward->rewardGroupId,
                                   bonus.days >= reward->displayId});
            // Only the group's first row gets the header. Clearing also gives the string a known
            // value again after the move.
            header.clear();
        }
    }
}

void PopupProduceFirstRankRewardList::showTab(bool isPlaceTab) {
    _isPlaceTab = isPlaceTab;
    for (const char* member : {"_commonButton", "_placeButton"}) {
        auto* const button = dynamic_cast<Control*>(findMember(member));
        // The button of the tab on show is disabled and the other one enabled. The comparison
        // needs std::string, as two const char* would compare addresses.
        if (button) button->setEnabled(isPlaceTab == (member == std::string("_commonButton")));
    }
    const bool isEmpty = isPlaceTab && _placeRows.empty();
    showMembers(content(), isEmpty, {"_rewardEmptyLabel"});
    _tableView->setVisible(!isEmpty);
    _tableView->reloadData();
}

// A used cell may still hold the look of another row, so its header is dropped and made anew,
// while the reward part is kept and given new values.
SceneNode* PopupProduceFirstRankRewardList::fillCell(int index, SceneNode* used) const {
    const Row& row = rows()[index];
    SceneNode* const cell = used ? used : SceneNode::create();
    cell->removeChildByTag(HEADER);
    if (!row.header.empty()) {
        Sprite* const header = Sprite::create(row.header);
        header->setAnchor({0, 0.5f});
        header->setPosition(0, HEADER_Y);
        cell->addChild(header, 0, HEADER);
    }
    // A new cell has no such child; dynamic_cast passes the null on, and the reward part is made
    // once.
    auto* reward = dynamic_cast<CellCommonRewardItem*>(cell->getChildByTag(REWARD));
    if (!reward) {
        reward = CellCommonRewardItem::create();
        reward->setAnchor({0.5f, 0});
        reward->setPosition(_tableView->getContentSize().width / 2 - 3, REWARD_Y);
        cell->addChild(reward, 0, REWARD);
    }
    reward->setRewardParam(row.condition, row.rewardGroupId, row.isAchieved);
    return cell;
}

}  // namespace talvek::parts
