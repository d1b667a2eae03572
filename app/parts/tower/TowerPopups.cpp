/*
 * Shows three lists in popups that share one table setup: guild members who reached a floor, the
 * ranking and the rewards. The table asks for the row count and for rows while initList() runs, so
 * a popup stores its data before calling it. The ranking is the exception: it opens empty and
 * reloads when the server's reply arrives. Rows that leave the view are used again for others, so
 * fillRow() has to set everything that can differ from row to row.
 */
#include "app/parts/tower/TowerPopups.h"

#include "app/api/tower/ApiQuestChallenge.h"
#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/ProduceCharacter.h"
#include "app/parts/cell/TapListener.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "app/parts/thumbnail/ThumbnailReward.h"
#include "app/parts/thumbnail/ThumbnailUserAvatar.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "lib/TimeText.h"
#include "lib/cc/Members.h"
#include "lib/cc/ScrollBar.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

namespace tower = parameter::tower;

namespace {

constexpr float ROW_WIDTH = 320, MEMBER_ROW_HEIGHT = 60, ROW_HEIGHT = 80;
// Ranks 1 to 3 show their icon alone; from 4 on the number is written as well.
constexpr int MEDAL_RANKS = 3;
// The layout has item1 to item3. Further rewards of an entry are not shown.
constexpr size_t REWARD_SLOTS = 3;
constexpr float NOTICE_SIZE = 14;

}  // namespace

// Ends with a reload, which calls getRowCount() and may call fillRow(); what those read must be in
// place before.
bool TowerListPopup::initList(PopupType type, const std::string& title, const char* rowLayout, float rowHeight) {
    if (!PopupFrame::init(type, ButtonNum::One)) return false;
    setTitle(title);
    setButton(ButtonType::Center, ButtonSprite::Close);
    setButtonColor(ButtonType::Center, ButtonColor::Negative);

    const Size view = listArea()->getContentSize();
    const auto nodeAt = [this, view, rowLayout](int index, SceneNode* used) {
        auto* row = static_cast<BuilderNode*>(used);
        // Without a used node a new one is built and set up once. A used one goes straight to
        // fillRow(), so listeners added in setupRow() do not pile up.
        if (!row) {
            row = BuilderNode::createFromFile(format("ccbi/parts/quest/Zankyo/%s.ccbi", rowLayout).c_str());
            row->setPositionX(view.width / 2);
            setupRow(row);
        }
        fillRow(row, index);
        return row;
    };
    _table = TableViewEasyLambda::create(
        view, [this] { return getRowCount(); }, [rowHeight](int) { return Size(ROW_WIDTH, rowHeight); }, nodeAt);
    // Set before the first reload, so that index 0 lands at the top.
    _table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    listArea()->addChild(_table);
    ScrollBar::create(_table);
    reload();
    return true;
}

void TowerListPopup::reload() {
    _table->reloadData();
    // The smallest offset depends on the height of the content, so it is asked for only after the
    // data has been reloaded.
    _table->setContentOffset(_table->minContainerOffset());
}

// --- Guild members.

bool PopupTowerMembers::init(int floor, const Friends& members) {
    // Copied, because rows are filled during scrolling, when the caller's list may be gone.
    _members = members;
    return initList(PopupType::Medium, format("%d층 달성 길드 멤버", floor), "PartsQuestChallengeGMemberCell", MEMBER_ROW_HEIGHT);
}

void PopupTowerMembers::fillRow(BuilderNode* row, int index) {
    const tower::FriendInfo& member = _members[index];
    row->setLabelText("name", member.name);
    row->setLabelText("level", "Lv.%d", member.level);
    row->getVariableAs<ThumbnailUserAvatar*>("thumb")->setBattleCharacterId(member.avatarId);
    const auto* const role = rules().findGuildRole(member.roleId);
    // The role may be unknown or have no image. The badge is then hidden, which also clears the
    // one a reused row had.
    const bool hasBadge = role && !role->imagePath.empty();
    showMembers(row, hasBadge, {"role"});
    if (hasBadge) row->setSpriteTexture("role", role->imagePath);
}

// --- The ranking.

bool PopupTowerRanking::init(const parameter::master::ChallengeQuest& quest) {
    if (!initList(PopupType::Wide, "100층 클리어 랭킹", "PartsQuestChallengeRankingCell", ROW_HEIGHT)) return false;
    auto* const request = api::QuestChallenge::create();
    // The reply arrives later and its handler uses this popup, hence whileAlive. Both handlers are
    // set before the request is sent.
    request->onRanking(whileAlive(this, [this](std::vector<tower::RankingEntry> entries) { show(std::move(entries)); }));
    request->_onGivenUp = closer();
    request->getRanking(quest.challengeQuestId, quest.difficultyType);
    return true;
}

void PopupTowerRanking::show(std::vector<tower::RankingEntry> entries) {
    _rankingEntries = std::move(entries);
    // An empty ranking needs no reload, as the table has no rows yet; a notice is put in the
    // middle of the list area instead.
    if (!_rankingEntries.empty()) return reload();
    Label* const notice = Label::create("데이터가 없습니다.", "fonts/TBPGothic-H.ttf", NOTICE_SIZE);
    notice->setTextColor(Color4B::BLACK);
    notice->setPosition(Vec2(listArea()->getContentSize()) / 2);
    listArea()->addChild(notice);
}

void PopupTowerRanking::setupRow(BuilderNode* row) {
    // The row takes the taps on its card too.
    row->getVariableAs<ThumbnailEventCharacter*>("thumbnail")->_isTouchEnabled = false;
    addTapListener(row->getVariable("touch"), [this, row](Touch*) {
        // The row is reused for other entries, so the index is read from its tag at the time of
        // the tap instead of being captured. Entries without a leader do not react.
        if (const auto& leader = _rankingEntries[row->getTag()].leader) PopupUtil::showProfile(leader->userId);
    });
}

void PopupTowerRanking::fillRow(BuilderNode* row, int index) {
    const tower::RankingEntry& entry = _rankingEntries[index];
    const int rank = index + 1;
    // The tap listener from setupRow() finds its entry by this.
    row->setTag(index);
    row->setLabelText("name", entry.name);
    row->setLabelText("level", "Lv.%d", entry.level);
    row->setLabelText("date", dateAndTime("%Y/%m/%d %H:%M:%S", entry.clearDate));
    row->setSpriteTexture("rankIcon", gui::util::getUserRankIconPath(rank));
    row->setLabelText("rankText", "%d위", rank);
    showMembers(row, rank > MEDAL_RANKS, {"rankText"});
    auto* const thumbnail = row->getVariableAs<ThumbnailEventCharacter*>("thumbnail");
    // Without the reset, a reused row would keep the character of the entry it showed before.
    entry.leader ? thumbnail->setUserCharacter(entry.leader.get()) : thumbnail->resetCharacterData();
}

// --- Rewards.

bool PopupTowerRewards::init(const tower::Quest& quest) {
    // Turned round, so the last reward of the quest becomes the first row. The copy also lets
    // fillRow() call validateRewardParam(), while the quest here is const.
    _rewards.assign(quest.rewards.rbegin(), quest.rewards.rend());
    _nextFloor = quest.nextFloor;
    return initList(PopupType::Wide, "클리어 보상", "PartsQuestChallengeRewardCell", ROW_HEIGHT);
}

void PopupTowerRewards::fillRow(BuilderNode* row, int index) {
    tower::Reward& reward = _rewards[index];
    if (reward.fromFloor == reward.toFloor)
        row->setLabelText("title", "%d층 클리어 보상", reward.fromFloor);
    else
        row->setLabelText("title", "%d - %d 층 클리어 보상", reward.fromFloor, reward.toFloor);
    // A range counts as cleared once its last floor is: floors 11 to 20 are still open at
    // nextFloor 20 and cleared at 21.
    showMembers(row, reward.toFloor < _nextFloor, {"cleared"});
    reward.validateRewardParam();
    for (size_t slot = 0; slot < REWARD_SLOTS; ++slot) {
        auto* const item = row->getVariableAs<ThumbnailReward*>(format("item%zu", slot + 1).c_str());
        // Slots without a reward are hidden, and setParameter() is called only where the index is
        // valid.
        item->setVisible(slot < reward.rewards.size());
        if (item->isVisible()) item->setParameter(reward.rewards[slot]);
    }
}

}  // namespace talvek::parts
