#pragma once

#include <list>
#include <map>

#include "app/parameter/user/Reward.h"
#include "app/parts/battleResult/BattleResultFlow.h"
#include "app/parts/battleResult/BattleResultPopups.h"

namespace talvek::parameter::master {
class QuestStage;
class ThemeEvent;
}  // namespace talvek::parameter::master

namespace talvek::parts {

// Presents the end of a quest battle, after its answer was booked: outcome, time, amounts, level, rewards, story. It ends
// with the choice of what to do next or, if there is one, with the finish callback.
class BattleQuestResult : public BattleResultFlow {
public:
    using Reward = parameter::user::Reward;

    static BattleQuestResult* create() { return make<BattleQuestResult>(); }

    // --- Before `setup`; each may stay empty.
    void setCustomisedResultAnimationPath(BattleResultType type, const std::string& path) { _cutinLayouts[type] = path; }
    const parameter::master::ThemeEvent* _themeEvent = nullptr;
    int _themeEventGetPoint = 0, _themeEventTotalPoint = 0;
    std::unique_ptr<Reward> _themeEventReward, _additionalFirstClearReward;
    VariantMap _loseAdvice;

    // Then it is added to the battle. The tower has no stage.
    void setup(const scene::Battle* battle, bool isNewRecord, int levelBefore, int levelAfter, std::unique_ptr<Reward> dropReward,
               std::list<std::unique_ptr<Reward>> firstClearRewards, const std::string& storyScriptPath,
               const parameter::master::QuestStage* stage, bool hasItemOverflow,
               const std::vector<ActiveBoosterType>& activeBoosters, bool playResultAnimation);

private:
    using DropType = BattleResultGetItem::DropType;

    void showResultAnimation(const Done& done);
    void showTime(const Done& done);
    void showFixedReward(const Done& done);
    void showAdvicePopup(const Done& done);
    void showItemBox(const Done& done);
    void showItemPopup(const Reward* reward, DropType drop, const Done& then);
    void showItemMaxWarningPopup(const Done& done);
    void showQuestNovel(const Done& done);
    void showActionSelect();

    bool hasEvent() const { return _pointEvent || _themeEvent; }
    float getPartyBonus() const;

    std::unique_ptr<Reward> _dropReward;
    std::list<std::unique_ptr<Reward>> _firstClearRewards;
    // What no popup has told yet, by type and id.
    std::map<std::pair<parameter::master::GiftType, int32_t>, int64_t> _untold;
    std::string _storyScriptPath;
    const parameter::master::QuestStage* _stage = nullptr;
    bool _isNewRecord = false;
    std::map<BattleResultType, std::string> _cutinLayouts{
        {BattleResultType::WIN, "ccbi/parts/battle/cutin/BattleWinCutin.ccbi"},
        {BattleResultType::DRAW, "ccbi/parts/battle/cutin/BattleDrawCutin.ccbi"},
        {BattleResultType::LOSE, "ccbi/parts/battle/cutin/BattleLoseCutin.ccbi"}};
};

// What the banner of a stage's story says in place of a time.
std::string getQuestStoryLabel(const parameter::master::QuestStage& stage);

}  // namespace talvek::parts
