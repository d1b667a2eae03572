#include "app/parts/pvp/PvpArena.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/Pvp.h"
#include "app/parts/common/ListRows.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/widget/Control.h"
#include "engine/widget/Widget.h"
#include "lib/Assert.h"
#include "lib/StringUtil.h"
#include "lib/cc/CustomListView.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace master = parameter::master;
namespace user = parameter::user;

namespace {

constexpr size_t REWARD_SLOTS = 2;
constexpr float BLANK_HEIGHT = 10;

}  // namespace

// --- A row.

bool PvpArenaEnemyCell::init() {
    if (!BuilderPart::init("ccbi/parts/pvp/PvpArenaEnemyCell.ccbi")) return false;
    _thumbnail = layout()->getVariableAs<ThumbnailBattleCharacter*>("leader");
    _battleButton = layout()->getVariableAs<Control*>("_btnReceive");
    if (!ASSERTED(_thumbnail) || !ASSERTED(_battleButton)) return false;
    showMembers(layout(), false, {"_areaText", "rewardSp0", "rewardText0", "rewardSp1", "rewardText1"});
    setHandler("_btnReceive", [this] { call(_tapCallback, this); });
    return true;
}

void PvpArenaEnemyCell::setRival(const PvpEnemyGroup* group) {
    _group = group;
    layout()->setLabelText("name", group->groupName);
    showRewards();

    const auto* const condition = rules().findPvpEnemyGroupCondition(group->pvpEnemyGroupId, player().getPvpEnemyStrength(group));
    if (!ASSERTED(condition)) return;
    const auto* const leader = rules().findPvpEnemyLeader(condition->pvpEnemyGroupId, condition->pvpEnemyStrength);
    const auto* const character = leader ? rules().findCharacterById(leader->characterId) : nullptr;
    if (!ASSERTED(character)) return;
    _leader = user::BattleCharacter(character, leader->level);
    _thumbnail->setThumbnail(&_leader, false);
    layout()->setLabelText("level", "Lv.%d", leader->level);

    if (player().getNumberOfUnclearedStages(condition->conditionQuestAreaId, parameter::DifficultyType::NORMAL) <= 0) return;
    showMembers(layout(), true, {"_mask", "_areaText"});
    showMembers(layout(), false, {"_battleText"});
    _isLocked = true;
    layout()->setLabelText("_areaText", "에어리어 %d 클리어로 해방", gui::util::getAreaId(condition->conditionQuestAreaId));
}

void PvpArenaEnemyCell::showRewards() {
    const master::PvpReward* const row = rules().findPvpReward(master::PvpType::RIVAL, _group->displayId);
    if (!row) return;
    const auto rewardList = rules().findRewards(row->rewardGroupId);
    ASSERTED(rewardList.size() <= 2);
    for (size_t slot = 0; slot < std::min(rewardList.size(), REWARD_SLOTS); ++slot) {
        const master::Reward& reward = *rewardList[slot];
        const std::string picture = format("rewardSp%zu", slot), count = format("rewardText%zu", slot);
        showMembers(layout(), true, {picture.c_str(), count.c_str()});
        auto* const sprite = layout()->getVariableAs<Sprite*>(picture.c_str());
        sprite->removeAllChildren();
        if (reward.giftType == master::GiftType::ITEM)
            gui::util::setupItemSprite(sprite, rules().findItemById(reward.giftId));
        else
            layout()->setSpriteTexture(picture.c_str(), reward.getImagePath());
        layout()->setLabelText(count.c_str(), "%d", reward.count);
    }
}

void PvpArenaEnemyCell::updateRematchTime(float) {
    const int64_t seconds = user::Pvp::getRematchTime(_group);
    const bool isWaiting = seconds >= 1;
    _battleButton->setEnabled(!isWaiting && !_isLocked);
    const int64_t minutes = isWaiting ? seconds / 60 : -1;
    if (std::exchange(_shownMinutes, minutes) == minutes) return;
    showMembers(layout(), isWaiting, {"_saisenMask"});
    showMembers(layout(), !isWaiting, {"_battleText"});
    _thumbnail->setVisibleMask(isWaiting);
    if (isWaiting) layout()->setLabelText("saisenTime", "재전까지\n" + StringUtil::timeToString(seconds, false, false));
}

// --- The list.

bool PvpArena::init() {
    if (!initWithCCBNode("ccbi/parts/pvp/PvpArena.ccbi", false) || !ASSERTED(getListViewLayer())) return false;
    hideBackGround(true);
    _listView = CustomListView::create();
    _listView->setContentSize(getListViewLayer()->getContentSize());
    _listView->setBounce(true);
    _listView->setSwallowTouches(false);
    getListViewLayer()->addChild(_listView);
    setHandler("close", [this] { onTappedCloseButton(); });
    return true;
}

void PvpArena::setRivalList(const std::vector<const PvpEnemyGroup*>& rivalList) {
    ASSERTED(!rivalList.empty());
    for (const PvpEnemyGroup* const group : rivalList) {
        auto* const cell = PvpArenaEnemyCell::create();
        if (!cell) return;
        cell->setRival(group);
        cell->_tapCallback = [this](PvpArenaEnemyCell* tapped) { select(tapped->getRival()); };
        addHolder(_listView, cell->getContentSize(), cell);
        _cells.push_back(cell);
    }
    _listView->forceLayout();
    startUpdate();
}

void PvpArena::select(const PvpEnemyGroup* group) {
    if (user::Pvp::getRematchTime(group) > 0 || !player().isReleasedPvpEnemyGroup(group)) return;
    call(_selectCallback, group, player().getPvpEnemyStrength(group));
}

void PvpArena::hideReturnButton() { layout()->getVariableAs<Control*>("close")->setEnabled(false); }

void PvpArena::addBlankWidget(ListView* listView) const { addHolder(listView, {getContentSize().width, BLANK_HEIGHT}); }

void PvpArena::update(float seconds) {
    for (PvpArenaEnemyCell* const cell : _cells) cell->updateRematchTime(seconds);
}

}  // namespace talvek::parts
