/*
 * Queues the steps that present a quest battle's outcome and plays them one after another. `setup`
 * takes the rewards over and then adds the steps this battle needs; a step hands its `done` to the
 * animation or popup that ends it, and the next one follows. `_untold` carries reward counts from
 * the queueing to the popups. The last part runs either in the battle's scene, through
 * `showActionSelect`, or after a change to the novel's scene, through `chooseAfterStory`.
 */
#include "app/parts/battleResult/BattleQuestResult.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/animation/AnimationItemBoxOpen.h"
#include "app/parts/battleResult/Backdrop.h"
#include "app/parts/battleResult/BattleResultBlocks.h"
#include "app/parts/battleResult/BattleResultFixedReward.h"
#include "app/parts/battleResult/BattleResultPopups.h"
#include "app/parts/mission/MissionHelper.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/reward/TellReward.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "app/scene/battle/Battle.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/base/Text.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/Localized.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

namespace master = parameter::master;

namespace {

using scene::TutorialManager;

constexpr float TIME_FROM_TOP = 50;
// The panel takes this as a global order. The bare backdrop in `showFixedReward` has its own -1,
// which sorts it among this node's children.
constexpr float BACKDROP_Z = -1;

SceneNode* runningScene() { return Engine::getInstance()->runningScene(); }

// After the tutorial's first quest only the way to the next is open.
void guideToNextStage(BattleResultQuestActionSelect* choice) {
    TutorialMask* const mask = TutorialMask::create();
    choice->addChild(mask);
    mask->letOnly(choice->getNode("nextNode"));
    // `init` tied this button to `leave`; here the tap ends the tutorial once "out" has played.
    choice->setHandler("_nextButton", [choice, mask] {
        mask->removeFromParent();
        choice->runAnimation("out", [] { TutorialManager::getInstance()->finish(); });
        choice->resetHandlers();
    });
    // An early tap removes the mask before "inNovel" ends, so the alert depends on the mask's
    // life.
    choice->runAnimation("inNovel", whileAlive(mask, [choice, mask] { mask->showAlert(choice->getNode("nextNode"), {}); }));
}

// Runs from the novel's finish callback, when the battle's scene has been replaced, so it works on
// the running scene and with plain values. `hasEvent` picks the closing timeline: "out_quest" or
// "out".
void chooseAfterStory(const master::QuestStage* stage, bool hasEvent) {
    TutorialManager* const tutorial = TutorialManager::getInstance();
    if (tutorial->isEqual(TutorialManager::SECOND_QUEST)) return tutorial->finish();
    auto* const choice = BattleResultQuestActionSelect::create();
    choice->setup(stage, nullptr, hasEvent);
    runningScene()->addChild(choice);
    choice->runAnimation("inNovel");
    if (tutorial->isEqual(TutorialManager::FIRST_QUEST)) guideToNextStage(choice);
}

}  // namespace

// The stage's area must be in the rules. If `getAreaId` gives 2 and the stage is 3, the label is
// "2-3".
std::string getQuestStoryLabel(const master::QuestStage& stage) {
    switch (rules().findQuestArea(stage.questAreaId)->areaType) {
        case master::QuestArea::Type::EXTRA: return localized(Localized::UNDERWORLD);
        case master::QuestArea::Type::EVENT: return "";
        default: return format("%d-%u", gui::util::getAreaId(stage.questAreaId), stage.stageId);
    }
}

// The rewards move into the members before the steps are added, because the steps keep raw
// pointers to them. Replacing one of those members later would leave its step with a dead pointer.
void BattleQuestResult::setup(const scene::Battle* battle, bool isNewRecord, int levelBefore, int levelAfter,
                              std::unique_ptr<Reward> dropReward, std::list<std::unique_ptr<Reward>> firstClearRewards,
                              const std::string& storyScriptPath, const master::QuestStage* stage, bool hasItemOverflow,
                              const std::vector<ActiveBoosterType>& activeBoosters, bool playResultAnimation) {
    _isNewRecord = isNewRecord;
    _dropReward = std::move(dropReward);
    _firstClearRewards = std::move(firstClearRewards);
    _storyScriptPath = storyScriptPath;
    _stage = stage;
    scene::Manager::getInstance()->addBackKeyHandler(this, false);

    using Self = BattleQuestResult;
    OneByOne* const steps = start(battle, levelBefore, levelAfter, activeBoosters);
    // Counts at once, not when the popup opens, so the first popup already knows what later ones
    // will tell. A null reward adds no step.
    const auto tell = [this, steps](const std::unique_ptr<Reward>& reward, DropType drop) {
        if (!reward) return;
        // A challenge's goes to the presents.
        if (drop != DropType::Challenge) _untold[{reward->giftType, reward->giftId}] += reward->count;
        steps->add([this, shown = reward.get(), drop](const Done& done) { showItemPopup(shown, drop, done); });
    };
    if (playResultAnimation) steps->add(this, &Self::showResultAnimation);
    steps->add(this, &Self::showTime, &Self::showFixedReward, &Self::showLevelup);
    if (_dropReward) steps->add(this, &Self::showItemBox);
    tell(_dropReward, DropType::Drop);
    for (const auto& reward : _firstClearRewards) tell(reward, DropType::FirstClear);
    tell(_additionalFirstClearReward, DropType::FirstClear);
    tell(_themeEventReward, DropType::Challenge);
    if (hasItemOverflow) steps->add(this, &Self::showItemMaxWarningPopup);
    // With a story, the missions' popup comes after the novel, so `showStoryMission` is left out
    // here. `showActionSelect` is then reached only if `showQuestNovel` has no stage.
    steps->add(this, _storyScriptPath.empty() ? &Self::showStoryMission : &Self::showQuestNovel, &Self::showActionSelect);
}

void BattleQuestResult::showResultAnimation(const Done& done) {
    const BattleResultType type = _battle->getResult().type;
    BuilderNode* const cutIn = BuilderNode::createFromFile(_cutinLayouts[type].c_str());
    // Without this `done` a missing layout would stop the whole queue.
    if (!cutIn) return done();
    const std::string last = hasEvent() || !_loseAdvice.empty() ? "resultMove" : BuilderNode::DEFAULT_ANIMATION_NAME;
    const std::string first = type == BattleResultType::WIN ? BuilderNode::DEFAULT_ANIMATION_NAME : last;
    // `last` is tested first because both names may be equal, and then the step must end, not
    // repeat. A win with an event plays the default timeline, then "resultMove"; a defeat with
    // advice starts at "resultMove".
    cutIn->_animationCompletedCallback = [cutIn, first, last, done](const std::string& name) {
        if (name == last)
            done();
        else if (name == first)
            cutIn->runAnimation(last.c_str());
    };
    addChild(cutIn);
    cutIn->runAnimation(first.c_str());
}

void BattleQuestResult::showTime(const Done& done) {
    if (_battle->getResult().type != BattleResultType::WIN || !_stage) return done();
    auto* const time = BattleResultTime::create();
    time->setup(_battle->getResult().gameTime, _isNewRecord, _stage);
    time->setPosition(getContentSize().width / 2, getContentSize().height - TIME_FROM_TOP);
    runningScene()->addChild(time);
    time->runAnimation("in", done);
}

void BattleQuestResult::showFixedReward(const Done& done) {
    if (!_battle->getResult().reward.isValid()) {
        addChild(createBackdrop(getContentSize().width / 2, getContentSize().height / 2), -1);
        return _loseAdvice.empty() ? done() : showAdvicePopup(done);
    }
    createFixedRewardPanel(done);
    if (!_pointEvent && !_loseAdvice.empty()) _fixedRewardPanel->setAdvice(_loseAdvice);
    if (_themeEvent)
        _fixedRewardPanel->setThemeEventParam(_themeEvent, _themeEventGetPoint, getPartyBonus(), _themeEventTotalPoint);
    // Lowers the amounts even if no block was added; after a block it changes nothing.
    _fixedRewardPanel->adjustBaseNode();
    // Comes after the blocks, since entering the scene starts the panel, and its `count` looks for
    // them.
    _fixedRewardPanel->open(this, BACKDROP_Z);
    showAdvicePopup(done);
}

void BattleQuestResult::showAdvicePopup(const Done& done) {
    // `done` is not passed on, because `createFixedRewardPanel` has received it already.
    if (_fixedRewardPanel) return _fixedRewardPanel->runAdviceAnimation(nullptr);
    auto* const advice = BattleResultLoseAdvice::create();
    advice->setTexts(_loseAdvice);
    advice->setPosition(getContentSize().width / 2, (getContentSize().height - advice->getContentSize().height) / 2);
    addChild(advice);
    advice->runAnimation("in", done);
}

// Needs `_themeEvent`. Members with 10, 5 and 0 give 15.
float BattleQuestResult::getPartyBonus() const {
    float bonus = 0;
    for (const auto& member : _battle->getBattleArgument()->party.members)
        bonus += member->findEventBonusValueByEventId(_themeEvent->event->eventId);
    return bonus;
}

void BattleQuestResult::showItemBox(const Done& done) { addChild(AnimationItemBoxOpen::create(_dropReward.get(), done)); }

// The popup gets what is left after its own count. With 5 of an item dropped and 3 more for the
// first clear, `_untold` starts at 8, and the two popups get 3 and 0.
void BattleQuestResult::showItemPopup(const Reward* reward, DropType drop, const Done& then) {
    tellReward(*reward, drop, then, _untold[{reward->giftType, reward->giftId}] -= reward->count);
}

void BattleQuestResult::showItemMaxWarningPopup(const Done& done) {
    PopupUtil::showTextPopup(localized(Localized::CONFIRM), "일부 아이템은 보유한도를 넘어 받지 못했습니다.", done);
}

void BattleQuestResult::showQuestNovel(const Done& done) {
    if (!_stage) return done();
    auto* const story = scene::createArgument<scene::NovelArgument>();
    story->scriptPath = _storyScriptPath;
    story->title = _stage->afterNovelTitle;
    story->timeText = getQuestStoryLabel(*_stage);
    story->staysAtEnd = true;
    // Captures no `this`, since the battle's scene, and this node with it, is replaced before the
    // callback runs.
    story->finishCallback = [stage = _stage, hasEvent = hasEvent()] {
        MissionHelper::openClearedStoryMissionPopup([=] { chooseAfterStory(stage, hasEvent); });
    };
    scene::Manager::getInstance()->changeScene("Novel", story);
}

void BattleQuestResult::showActionSelect() {
    // The tower has no stage to choose from, so it depends on this callback.
    if (_finishCallback) return call(_finishCallback);
    if (!ASSERTED(_stage)) return;
    auto* const choice = BattleResultQuestActionSelect::create();
    addChild(choice);
    choice->setup(_stage, nullptr, true);
    choice->_closeCallback = [this] {
        // The panel removes itself after "out", so the pointer is cleared as it is used.
        if (_fixedRewardPanel) std::exchange(_fixedRewardPanel, nullptr)->close();
    };
    choice->runAnimation("in_quest");
}

}  // namespace talvek::parts
