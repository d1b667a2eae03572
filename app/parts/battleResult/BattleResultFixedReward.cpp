/*
 * Shows the amounts a battle paid, counts them up and waits for a tap. `setup` and the event or
 * advice blocks come first, then `open` adds the panel to its parent; entering plays "in", and
 * `count` follows. `_countState` links the counting to the touch listener, which passes on a tap
 * only once the numbers stand. `close` plays "out" and removes the panel. The buttons at the end
 * are a separate part that leads on after a produce run.
 */
#include "app/parts/battleResult/BattleResultFixedReward.h"

#include "app/parameter/master/Data.h"
#include "app/parameter/user/PointEvent.h"
#include "app/parts/BuilderPart.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/animation/AnimationTurnNumber.h"
#include "app/parts/battleResult/Backdrop.h"
#include "app/parts/battleResult/BattleResultBlocks.h"
#include "app/parts/event/EventBattleRewards.h"
#include "app/scene/home/ChangeToHome.h"
#include "app/scene/produce/ProduceHelper.h"
#include "engine/action/Actions.h"
#include "engine/base/Variant.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/text/Label.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace master = parameter::master;
namespace user = parameter::user;

namespace {

// Both start together in `count`. The delay must stay the longer one: numbers stop at 0.5 seconds
// and taps count from 0.6.
constexpr float COUNT_SECONDS = 0.5f, TAP_DELAY = 0.6f;
constexpr float LOWERING = 100;
constexpr float TURN_SECONDS = 2.5f;

}  // namespace

bool BattleResultFixedReward::init() {
    if (!BuilderPart::init("ccbi/parts/battle/result/BattleResultFixedReward.ccbi")) return false;
    showMembers(layout(), false, {"_trainingPointNode", "_tapHint"});

    TouchListener* const listener = TouchListener::create();
    listener->setSwallowTouches(true);
    // A claimed touch is swallowed. During the counting it is therefore caught here but has no
    // effect, as `onTouchEnded` waits for `Counted`.
    listener->onTouchBegan = [this](Touch*, Event*) { return _tapCallback || _isClosing; };
    listener->onTouchEnded = [this](Touch*, Event*) {
        if (_countState != CountState::Counted || !_tapCallback) return;
        _countState = CountState::Idle;
        showMembers(layout(), false, {"_tapHint"});
        // The member is emptied before the call, so a second tap cannot repeat it and the callback
        // may close the panel.
        call(std::exchange(_tapCallback, nullptr));
    };
    addEventListenerWithSceneGraphPriority(listener);
    return true;
}

void BattleResultFixedReward::setup(int firstEnergy, int coin, int strengthBall, int freeGem, int trainerPoint,
                                    const std::vector<ActiveBoosterType>& boosters) {
    // A second `setup` would otherwise count the old amounts along with the new.
    _amounts.clear();
    addAmount("_firstEnergy", firstEnergy);
    addAmount("_coin", coin);
    addAmount("_strengthBall", strengthBall);
    addAmount("_gem", freeGem);
    // Trainer points of 0 hide their node, while the other amounts are shown even at 0.
    if (trainerPoint > 0) addAmount("_pointLabel", trainerPoint);
    showMembers(layout(), trainerPoint > 0, {"_trainingPointNode"});
    showBooster("_coinBoostSprite", boosters, 0);
    showBooster("_strengthBallBoostSprite", boosters, 1);
}

// The sign is for real gains: 120 gets a "+", 0 stays bare.
void BattleResultFixedReward::addAmount(const char* label, int target) {
    auto number = std::make_unique<AnimationTurnNumber>(layout()->getVariableAs<Label*>(label));
    if (target > 0) number->_prefix = "+";
    _amounts.push_back({std::move(number), target});
}

// An index past the end counts as no booster: with one entry in the list, index 1 hides the
// strength balls' sprite.
void BattleResultFixedReward::showBooster(const char* sprite, const std::vector<ActiveBoosterType>& boosters, size_t index) {
    const ActiveBoosterType type = index < boosters.size() ? boosters[index] : ActiveBoosterType{};
    showMembers(layout(), type == ActiveBoosterType::Booster || type == ActiveBoosterType::BoostEvent, {sprite});
    if (type == ActiveBoosterType::Booster) layout()->setSpriteTexture(sprite, "2d/battle/battleResult_icon_booster.png");
    if (type == ActiveBoosterType::BoostEvent)
        layout()->setSpriteTexture(sprite, "2d/eventBase/boost/battleResult_icon_boostEvent.png");
}

void BattleResultFixedReward::setPointEventParam(std::shared_ptr<user::PointEvent> outcome) {
    auto* const block = LoopEventResult::create();
    block->setParam(std::move(outcome));
    addEventNode(_pointEventBlock = block);
}

void BattleResultFixedReward::setThemeEventParam(const master::ThemeEvent* event, int getPoint, float bonus, int totalPoint) {
    _themeEventBlock = ThemeEventBattleReward::create();
    _themeEventBlock->setThemeEvent(event);
    _themeEventBlock->setPoint(event->event->eventId, getPoint, totalPoint);
    _themeEventBlock->setBonusValue(bonus);
    _themeEventBlock->setVisible(false);
    addEventNode(_themeEventBlock);
}

void BattleResultFixedReward::setAdvice(const VariantMap& advice) {
    _adviceBlock = BattleResultLoseAdvice::create();
    _adviceBlock->setVisible(false);
    _adviceBlock->setTexts(advice);
    addEventNode(_adviceBlock);
}

void BattleResultFixedReward::runAdviceAnimation(const std::function<void()>& then) {
    if (_adviceBlock) _adviceBlock->runAnimation("in", then);
}

// The blocks share one node and are not laid out against each other; `count` makes a point event
// and a theme event take turns.
void BattleResultFixedReward::addEventNode(SceneNode* node) {
    layout()->getVariable("_eventNode")->addChild(node);
    adjustBaseNode();
}

// A base at height 300 goes to 200 on the first call and stays there on later ones.
void BattleResultFixedReward::adjustBaseNode() {
    // Two events at once must not push the amounts onto their blocks.
    if (std::exchange(_isLowered, true)) return;
    SceneNode* const base = layout()->getVariable("_baseNode");
    base->setPositionY(base->getPositionY() - LOWERING);
}

void BattleResultFixedReward::open(SceneNode* parent, float z) {
    SceneNode* const back = layout()->getVariable("_nodeBack");
    SceneNode* const backdrop = createBackdrop(back->getContentSize().width / 2, back->getContentSize().height / 2);
    backdrop->setGlobalZOrder(z);
    back->addChild(backdrop);
    // A touch begun before the panel was there never passed its listener, so it is cancelled and
    // cannot end on something below.
    Engine::getInstance()->dispatcher()->cancelTouches();
    parent->addChild(this);
}

void BattleResultFixedReward::close() {
    // Keeps the listener claiming touches during "out", when `_tapCallback` is usually gone.
    _isClosing = true;
    // The removal is left to an action, so the node is not destroyed inside its own animation's
    // callback. Whoever holds a pointer to the panel must drop it on closing.
    runAnimation("out", [this] { runAction(RemoveSelf::create()); });
}

void BattleResultFixedReward::onEnter() {
    BuilderPart::onEnter();
    // A node can enter more than once, for instance when its scene comes back; the counting is not
    // repeated then.
    if (!std::exchange(_hasEntered, true)) runAnimation("in", [this] { count(); });
}

void BattleResultFixedReward::count() {
    _countState = CountState::Counting;
    for (const Amount& amount : _amounts) amount.number->start(0, amount.target, COUNT_SECONDS);
    const auto acceptTap = [this](float) {
        _countState = CountState::Counted;
        // The hint appears only if a callback is set by now; one set later gets its tap without a
        // hint.
        showMembers(layout(), bool(_tapCallback), {"_tapHint"});
    };
    scheduleOnce(acceptTap, "BattleResultFixedReward::onEnter()", TAP_DELAY);
    // A point event alone is visible from the start and needs nothing more.
    if (!_themeEventBlock) return;
    _themeEventBlock->runInAnimation();
    if (!_pointEventBlock) return;
    // There is room for one block only.
    _pointEventBlock->setVisible(false);
    // The second line reads what the first has just set, so exactly one block is visible after
    // each turn, whichever was before.
    const auto takeTurns = [this] {
        _pointEventBlock->setVisible(_themeEventBlock->isVisible());
        _themeEventBlock->setVisible(!_pointEventBlock->isVisible());
    };
    // Repeats as long as the panel lives, with a change at 2.5, 5 and 7.5 seconds and so on.
    runAction(Repeat::create(Sequence::create({Delay::create(TURN_SECONDS), Call::create(takeTurns)})));
}

bool BattleResultFixedRewardNaviButton::init() {
    if (!BuilderPart::init("ccbi/parts/battle/result/BattleResultFixedRewardNaviButton.ccbi")) return false;
    auto* const back = layout()->getVariableAs<ButtonReturn*>("_returnButton");
    back->setTextSprite("2d/home/manga_text_btn_home.png");
    back->returnCallback = [] { scene::changeToHome(scene::HomeArgument::PRODUCE); };
    // `_produceId` is read at the tap, so it can be set after `create`.
    setHandler("_buttonOneMore", [this] { scene::ProduceHelper::pressedGotoProducePreparation(_produceId); });
    setHandler("_buttonGotoBattle", [] { scene::changeToHome(scene::HomeArgument::BATTLE); });
    return true;
}

}  // namespace talvek::parts
