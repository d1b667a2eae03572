/*
 * Lists the rewards of each box, with a tab for each level, as content that moves from popup to
 * popup. The counts that remain in the current box come from the server and are kept; while there
 * are none, opening asks for them and the answer selects the tab. Selecting a level finds its
 * record through the gacha panel and rebuilds the list: the best reward first, then the others.
 * The panel is held weakly, so each way into the list checks that it still exists.
 */
#include "app/parts/championship/ChampionshipGachaContents.h"

#include <utility>

#include "app/api/championship/ApiPvpEvent.h"
#include "app/api/championship/BoxGachaAnswers.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/championship/BoxGachaViews.h"
#include "app/parts/championship/ChampionshipGacha.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/thumbnail/ThumbnailReward.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/widget/ScrollView.h"
#include "lib/Assert.h"
#include "lib/Korean.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

constexpr auto BEST_ITEM = "ccbi/parts/eventBase/championship/PopupChampionshipBoxGachaContentsBestItem.ccbi";
constexpr auto ITEM_SET = "ccbi/parts/eventBase/championship/PopupChampionshipBoxGachaContentsItemSet.ccbi";
constexpr float TAB_STEP = 74, TAB_ROOM = 296;
constexpr float CLEAR_MARK_SCALE = 0.8f;

}  // namespace

bool ChampionshipGachaContents::init(ChampionshipGacha* gacha) {
    if (!BuilderPart::init("ccbi/parts/eventBase/championship/PopupChampionshipBoxGachaContentsInfo.ccbi")) return false;
    _gacha = gacha;
    for (int level = 1; level <= gacha->getMaxLevel(); ++level) {
        auto* const tab = layout()->getVariableAs<BuilderNode*>(format("tab%d", level).c_str());
        // Stopping at the first missing tab keeps _tabs without gaps, so the tab of a level is at
        // level - 1.
        if (!tab) break;
        tab->setSpriteTexture("label", "2d/eventBase/championship/gacha/championship_gacha_header_text_Lv%d.png", level);
        tab->setHandler("btn", [this, level] { selectRewardLevel(level); });
        _tabs.push_back(tab);
    }
    box_gacha::showLevels(layout()->getVariable("tabGroup"), int(_tabs.size()), TAB_STEP, TAB_ROOM);
    return true;
}

void ChampionshipGachaContents::openPopup() {
    auto* const popup = PopupFrame::create(PopupFrame::PopupType::Wide, PopupFrame::ButtonNum::One);
    if (!popup || !_gacha.get()) return;
    // The popup's closer goes along as the answer to a failure, so a popup that would stay without
    // contents closes instead.
    if (_remainingRewards.empty()) requestRemainingRewards(popup->closer());
    markClearedLevels();
    popup->setTitle("내용 확인");
    popup->setButton(PopupFrame::ButtonType::Center, PopupFrame::ButtonSprite::Close);
    popup->setButtonColor(PopupFrame::ButtonType::Center, PopupFrame::ButtonColor::Negative);
    // After an earlier opening it may still hang in the old popup, and has to be detached before
    // the new one takes it.
    removeFromParent();
    popup->setContent(this);
    popup->open();
    // Only with counts at hand; otherwise the request's answer makes the selection, as a list
    // drawn now would show full boxes.
    if (!_remainingRewards.empty()) selectRewardLevel(_gacha.get()->getLevel());
}

void ChampionshipGachaContents::requestRemainingRewards(std::function<void()> onGivenUp) {
    auto* const request = api::PvpEventBoxGacha::create();
    request->_onSuccess = whileAlive(this, [this](const std::string&, VariantValue& answer) {
        _remainingRewards = api::readRemainingRewards(answer.asMap());
        if (_gacha.get()) selectRewardLevel(_gacha.get()->getLevel());
    });
    request->_onGivenUp = std::move(onGivenUp);
    request->requestRewardInfo();
}

void ChampionshipGachaContents::markClearedLevels() {
    int level = 0;
    for (const BuilderNode* const tab : _tabs) {
        SceneNode* const badge = tab->getVariable("badge");
        // The badges are emptied first, as each opening would otherwise add another mark.
        badge->removeAllChildren();
        // The counter must advance for every tab, so it stands in the condition. At level 3, tabs
        // 1 and 2 get the mark, while 3 and later ones stay bare.
        if (++level >= _gacha.get()->getLevel()) continue;
        Sprite* const mark = Sprite::create("2d/mission/clear.png");
        mark->setScale(CLEAR_MARK_SCALE);
        badge->addChild(mark);
    }
}

void ChampionshipGachaContents::selectRewardLevel(int level) {
    const auto* const record = _gacha.get() ? _gacha.get()->getGachaByLevel(level) : nullptr;
    // Returns before any animation, so for an unknown level the old tab and its list stay.
    if (!record) return;
    if (_selectedTab) _selectedTab->runAnimation("out");
    // A level beyond the tabs still shows its rewards, just with no tab lit. The cast turns a
    // negative index into a huge one, which fails the comparison as well.
    _selectedTab = size_t(level - 1) < _tabs.size() ? _tabs[level - 1] : nullptr;
    if (_selectedTab) _selectedTab->runAnimation("in");
    showRewards(*record);
}

// Needs a living gacha panel, which selectRewardLevel has checked.
void ChampionshipGachaContents::showRewards(const parameter::master::PvpEventBoxGacha& level) {
    const RewardRow* best = nullptr;
    std::vector<const RewardRow*> others;
    for (const RewardRow& reward : rules().getPvpEventBoxGachaRewards()) {
        if (reward.pvpEventBoxGachaRewardId != level.pvpEventBoxGachaRewardId) continue;
        if (reward.bestRewardFlag)
            best = &reward;
        else
            others.push_back(&reward);
    }

    const ChampionshipGacha& gacha = *_gacha.get();
    const int number = level.pvpEventBoxGachaLevel;
    const bool isCurrent = number == gacha.getLevel();
    auto* const list = layout()->getVariableAs<ScrollView*>("content");
    // Has to come before the first getCCB: only rows without a parent are reused, so with the old
    // ones still in the list each selection would build new layouts.
    list->getContainer()->removeAllChildren();
    if (BuilderNode* const row = best ? getCCB(BEST_ITEM) : nullptr) {
        list->getContainer()->addChild(row);
        fillSlot(row, *best, isCurrent);
        // The current level 3 reads "Lv.3" with the count left in the box; other levels show their
        // name alone, since the server's count is only for the current box.
        const std::string name = number == gacha.getMaxLevel() ? "Lv.MAX  " : format("Lv.%d  ", number);
        row->setLabelText("title", name + (isCurrent ? sentence("남은 %d개", gacha.getRemainingCount()) : ""));
    }
    box_gacha::addRowsOfThree(
        list, others.size(), [this] { return getCCB(ITEM_SET); },
        [&](BuilderNode*, BuilderNode* slot, size_t index) { fillSlot(slot, *others[index], isCurrent); });
    box_gacha::stackRows(list);
}

void ChampionshipGachaContents::fillSlot(BuilderNode* slot, const RewardRow& reward, bool isCurrentLevel) const {
    // Only the current box has counts from the server. A reward of content 20 with 4 left there
    // shows x4, while in another level, or if the answer doesn't name it, it counts as full and
    // shows x20. Only a remainder of 0 marks it as cleared.
    const auto known = isCurrentLevel ? _remainingRewards.find(reward.rewardInternalId) : _remainingRewards.end();
    const int remained = known == _remainingRewards.end() ? reward.content : known->second;
    slot->getVariableAs<ThumbnailReward*>("thumbnail")->setParameter(reward.giftType, reward.giftId, 0);
    slot->setLabelText("count", "x%d", reward.count);
    slot->setLabelText("labelName", std::string(isCurrentLevel ? "남은" : "개수"));
    slot->setLabelText("remained", "x%d", remained);
    showMembers(slot, remained == 0, {"cleared"});
}

// Several layouts can be kept for one file, as a list needs the same row more than once. The first
// without a parent is free; if all are in use, another is built and kept. A failed load gives null
// and isn't stored, so the next call tries again.
BuilderNode* ChampionshipGachaContents::getCCB(const std::string& file) {
    for (auto [entry, end] = _layouts.equal_range(file); entry != end; ++entry)
        if (!entry->second->getParent()) return entry->second;
    BuilderNode* const made = BuilderNode::createFromFile(file.c_str());
    if (made) _layouts.emplace(file, made);
    return made;
}

}  // namespace talvek::parts
