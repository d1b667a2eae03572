#include "app/parts/battleResult/BattleQuestResult.h"
#include "app/parameter/Stores.h"
#include "app/parts/battleResult/BattleResultFixedReward.h"

#include "app/api/rune/ApiRune.h"
#include "app/gui/GuiUtil.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/animation/AnimationItemBoxOpen.h"
#include "app/parts/battleResult/Backdrop.h"
#include "app/parts/battleResult/BattleResultBlocks.h"
#include "app/parts/battleResult/BattleResultPopups.h"
#include "app/parts/character/PopupGetProduceCharacter.h"
#include "app/parts/mission/MissionHelper.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/rune/PopupSellRune.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "app/scene/battle/Battle.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/base/Text.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

namespace master = parameter::master;
namespace user = parameter::user;

namespace {

using Callback = std::function<void()>;
using scene::TutorialManager;

constexpr float TIME_FROM_TOP = 50;
constexpr float BACKDROP_Z = -1;

SceneNode* runningScene() { return Engine::getInstance()->runningScene(); }

void sellRune(int64_t userRuneId, const Callback& onSold, const Callback& then) {
    api::Rune::create()->sale({userRuneId}, [=](int price) {
        player().removeRune(userRuneId);
        player().updatePrice(master::PriceType::COIN, price);
        onSold();
        const master::Item* const coin = rules().findItemById(master::Item::COIN_ID);
        PopupUtil::showTextPopup(localized(Localized::CONFIRM),
                                 sentence("%s을 %d%s로\n판매했습니다.", localized(Localized::RUNE), price, coin->name.c_str()),
                                 then);
    });
}

// It stays until the rune is kept or sold, so that a sale that is called off or fails leaves the choice.
void showRune(const std::shared_ptr<user::Rune>& rune, const Callback& then) {
    auto* const popup = BattleResultGetRune::create();
    popup->setUserRune(rune.get());
    popup->setCallback([popup, rune, then](bool keeps) {
        if (keeps) {
            popup->setCloseCallback(then);
            return popup->close();
        }
        PopupSellRune::askFor(*rune, [id = rune->userRuneId, close = popup->closer(), then] { sellRune(id, close, then); });
    });
    popup->open();
}

// Null for what no battle gives.
PopupFrame* createRewardPopup(const user::Reward& reward, BattleResultGetItem::DropType drop) {
    using master::GiftType;
    if (reward.giftType == GiftType::CHARACTER) {
        auto* const popup = BattleResultGetCharacter::create();
        popup->setCharacter(rules().findCharacterById(reward.giftId));
        return popup;
    }
    const auto* const awakened = player().findProduceCharacter(reward.characterId);
    if (reward.giftType == GiftType::ITEM && awakened) {
        auto* const popup = PopupGetProduceCharacter::create();
        popup->setProduceCharacter(awakened);
        return popup;
    }
    auto* const popup = BattleResultGetItem::create();
    const master::Reward gift{0, reward.giftType, reward.giftId, reward.count};
    switch (reward.giftType) {
        case GiftType::ITEM: popup->setItem(rules().findItemById(reward.giftId), reward.count, drop); break;
        case GiftType::FIRST_ENERGY:
        case GiftType::SECOND_ENERGY:
        case GiftType::COIN: popup->setMoney(reward.giftType, reward.count); break;
        case GiftType::FREE_GEM: popup->setGem(reward.count, drop); break;
        case GiftType::RUNE: popup->setReward(&gift, true); break;
        default: return nullptr;
    }
    return popup;
}

// After the tutorial's first quest only the way to the next is open.
void guideToNextStage(BattleResultQuestActionSelect* choice) {
    TutorialMask* const mask = TutorialMask::create();
    choice->addChild(mask);
    mask->letOnly(choice->getNode("nextNode"));
    choice->setHandler("_nextButton", [choice, mask] {
        mask->removeFromParent();
        choice->runAnimation("out", [] { TutorialManager::getInstance()->finish(); });
        choice->resetHandlers();
    });
    choice->runAnimation("inNovel", whileAlive(mask, [choice, mask] { mask->showAlert(choice->getNode("nextNode"), {}); }));
}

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

std::string getQuestStoryLabel(const master::QuestStage& stage) {
    switch (rules().findQuestArea(stage.questAreaId)->areaType) {
        case master::QuestArea::Type::EXTRA: return localized(Localized::UNDERWORLD);
        case master::QuestArea::Type::EVENT: return "";
        default: return format("%d-%u", gui::util::getAreaId(stage.questAreaId), stage.stageId);
    }
}

void BattleQuestResult::setup(const scene::Battle* battle, bool isNewRecord, int levelBefore, int levelAfter,
                              std::unique_ptr<Reward> dropReward, std::list<std::unique_ptr<Reward>> firstClearRewards,
                              const std::string& storyScriptPath, const master::QuestStage* stage, bool hasItemOverflow,
                              const std::vector<ActiveBoosterType>& activeBoosters, bool playResultAnimation) {
    _isNewRecord = isNewRecord;
    _dropReward = std::move(dropReward);
    _firstClearRewards = std::move(firstClearRewards);
    _storyScriptPath = storyScriptPath;
    _stage = stage;
    _hasItemOverflow = hasItemOverflow;
    _playResultAnimation = playResultAnimation;
    scene::Manager::getInstance()->addBackKeyHandler(this, false);
    start(battle, levelBefore, levelAfter, activeBoosters);
}

void BattleQuestResult::runStep(int step) {
    switch (step) {
        case OUTCOME: return showResultAnimation();
        case TIME: return showTime();
        case FIXED_REWARD: return showFixedReward();
        case LEVEL_UP: return showLevelup();
        case ITEM_BOX: return showItemBox();
        case DROP: return showItemPopup(_dropReward.get(), DropType::Drop);
        case FIRST_CLEAR: return showFirstClearReward();
        case ADDITIONAL_FIRST_CLEAR: return showItemPopup(_additionalFirstClearReward.get(), DropType::FirstClear);
        case THEME_EVENT: return showItemPopup(_themeEventReward.get(), DropType::Challenge);
        case OVERFLOW_WARNING: return showItemMaxWarningPopup();
        case STORY: return _storyScriptPath.empty() ? showStoryMission() : showQuestNovel();
        case NEXT_ACTION: return showActionSelect();
    }
}

void BattleQuestResult::showResultAnimation() {
    const BattleResultType type = _battle->getResult().type;
    BuilderNode* const cutIn = _playResultAnimation ? BuilderNode::createFromFile(_cutinLayouts[type].c_str()) : nullptr;
    if (!cutIn) return advance();
    const std::string last = hasEvent() || !_loseAdvice.empty() ? "resultMove" : BuilderNode::DEFAULT_ANIMATION_NAME;
    const std::string first = type == BattleResultType::WIN ? BuilderNode::DEFAULT_ANIMATION_NAME : last;
    cutIn->_animationCompletedCallback = [this, cutIn, first, last](const std::string& name) {
        if (name == last)
            advance();
        else if (name == first)
            cutIn->runAnimation(last.c_str());
    };
    addChild(cutIn);
    cutIn->runAnimation(first.c_str());
}

void BattleQuestResult::showTime() {
    if (_battle->getResult().type != BattleResultType::WIN || !_stage) return advance();
    auto* const time = BattleResultTime::create();
    time->setup(_battle->getResult().gameTime, _isNewRecord, _stage);
    time->setPosition(getContentSize().width / 2, getContentSize().height - TIME_FROM_TOP);
    runningScene()->addChild(time);
    time->runAnimation("in", advancer());
}

void BattleQuestResult::showFixedReward() {
    if (!_battle->getResult().reward.isValid()) {
        addChild(createBackdrop(getContentSize().width / 2, getContentSize().height / 2), -1);
        return _loseAdvice.empty() ? advance() : showAdvicePopup();
    }
    createFixedRewardPanel();
    if (!_pointEvent && !_loseAdvice.empty()) _fixedRewardPanel->setAdvice(_loseAdvice);
    if (_themeEvent)
        _fixedRewardPanel->setThemeEventParam(_themeEvent, _themeEventGetPoint, getPartyBonus(), _themeEventTotalPoint);
    _fixedRewardPanel->adjustBaseNode();
    _fixedRewardPanel->open(this, BACKDROP_Z);
    showAdvicePopup();
}

void BattleQuestResult::showAdvicePopup() {
    if (_fixedRewardPanel) return _fixedRewardPanel->runAdviceAnimation(nullptr);
    auto* const advice = BattleResultLoseAdvice::create();
    advice->setTexts(_loseAdvice);
    advice->setPosition(getContentSize().width / 2, (getContentSize().height - advice->getContentSize().height) / 2);
    addChild(advice);
    advice->runAnimation("in", advancer());
}

float BattleQuestResult::getPartyBonus() const {
    float bonus = 0;
    for (const auto& member : _battle->getBattleArgument()->party.members)
        bonus += member->findEventBonusValueByEventId(_themeEvent->event->eventId);
    return bonus;
}

void BattleQuestResult::showItemBox() {
    if (!_dropReward) return advance();
    addChild(AnimationItemBoxOpen::create(_dropReward.get(), advancer()));
}

void BattleQuestResult::showFirstClearReward() {
    if (_firstClearRewards.empty()) return advance();
    const auto next = [this] {
        _firstClearRewards.pop_front();
        repeatStep();
    };
    showItemPopup(_firstClearRewards.front().get(), DropType::FirstClear, whileAlive(this, next));
}

void BattleQuestResult::showItemPopup(const Reward* reward, DropType drop, Callback then) {
    if (!then) then = advancer();
    if (!reward) return then();
    if (reward->giftType == master::GiftType::RUNE && !reward->runes.empty()) return showRune(reward->runes.front(), then);
    PopupFrame* const popup = createRewardPopup(*reward, drop);
    if (!ASSERTED(popup)) return then();
    popup->setCloseCallback(then);
    popup->open();
}

void BattleQuestResult::showItemMaxWarningPopup() {
    if (!_hasItemOverflow) return advance();
    PopupUtil::showTextPopup(localized(Localized::CONFIRM), "일부 아이템은 보유한도를 넘어 받지 못했습니다.", advancer());
}

void BattleQuestResult::showQuestNovel() {
    if (!_stage) return advance();
    auto* const story = scene::createArgument<scene::NovelArgument>();
    story->scriptPath = _storyScriptPath;
    story->title = _stage->afterNovelTitle;
    story->timeText = getQuestStoryLabel(*_stage);
    story->hideFooterAtEnd = true;
    story->finishCallback = [stage = _stage, hasEvent = hasEvent()] {
        MissionHelper::openClearedStoryMissionPopup([=] { chooseAfterStory(stage, hasEvent); });
    };
    scene::Manager::getInstance()->changeScene("Novel", story);
}

void BattleQuestResult::showActionSelect() {
    if (_finishCallback) return call(_finishCallback);
    if (!ASSERTED(_stage)) return;
    auto* const choice = BattleResultQuestActionSelect::create();
    addChild(choice);
    choice->setup(_stage, nullptr, true);
    choice->_closeCallback = [this] {
        if (_fixedRewardPanel) std::exchange(_fixedRewardPanel, nullptr)->close();
    };
    choice->runAnimation("in_quest");
}

}  // namespace talvek::parts
