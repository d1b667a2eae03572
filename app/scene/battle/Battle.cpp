/*
 * Runs a battle as a state machine on top of the scene. Each frame `update` lets the story speak,
 * moves the machine through the handler of `_state`, then advances the fade layer and the
 * fighters. A handler works in steps, and `goToStep` resets the counter and the time that belong
 * to a step. `_stateHold` stops the machine alone, while `_isGamePaused` goes with a pause of the
 * whole node tree. `s_Instance` points to the newest battle, or to the one that entered last.
 */
#include "app/scene/battle/Battle.h"

#include "app/3d/CharacterModel.h"
#include "app/AppData.h"
#include "app/battle/Fight.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/battle/BattleNovel.h"
#include "app/parts/battle/BattleReward.h"
#include "app/parts/battle/BattleUI.h"
#include "app/parts/chat/Chat.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/scene/battle/Camera.h"
#include "app/scene/battle/Effects.h"
#include "app/scene/battle/Stage.h"
#include "engine/action/Actions.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scheduler.h"
#include "lib/Assert.h"
#include "lib/cc/CachedNode.h"
#include "lib/cc/NodeUtil.h"
#include "lib/platform/Device.h"
#include "lib/platform/Platform.h"

namespace talvek::scene {

namespace {

constexpr float FIELD_OF_VIEW = 45, FLAT_DEPTH = 1;

}  // namespace

Battle* Battle::s_Instance = nullptr;

// --- Coming and going

Battle::Battle()
    : _stage(std::make_unique<BattleStage>(*this)),
      _battleCamera(std::make_unique<BattleCamera>(*this)),
      _effects(std::make_unique<BattleEffects>(*this)) {
    s_Instance = this;
    player().resetDefaultAutoBattle();
    setChatAllowed(false);
    // `Manager::canTransition` shows this text when something wants to push a scene over the
    // fight.
    setTransitionAllowed(false, TEXT_NOT_IN_BATTLE);
}

Battle::~Battle() {
    // The next battle may have been made already.
    if (s_Instance == this) s_Instance = nullptr;
    for (const std::string& layout : _cachedLayouts) appData().removeFileDataCache(layout);
}

void Battle::onEnter() {
    s_Instance = this;
    Base::onEnter();
    startUpdate();
    // The layer is made on the first entry, so its presence tells that the battle is coming back
    // and must not be set up twice.
    if (_fadeLayer) return takeUpAgain();
    // First, so that the fade layer comes to lie among the 2D parts.
    activate3dLayer(FIELD_OF_VIEW, FLAT_DEPTH);
    _fadeLayer = ColorLayer::create({255, 255, 255, 255}, getContentSize().width, getContentSize().height);
    // `update` drives this scheduler by hand.
    NodeUtil::setIndependentScheduler(_fadeLayer);
    addChild(_fadeLayer, FADE_Z);
}

// After another scene has covered this one. Entering has ended every node's pause.
void Battle::takeUpAgain() {
    if (_fight) Platform::getInstance()->device()->setKeepScreenEnabled(true);
    if (!_isGamePaused) return;
    // The whole tree is paused again, then the popups alone are woken, so that the one which
    // paused the game can still be answered.
    pause(true);
    for (SceneNode* const node : getUILayer()->getChildren())
        if (dynamic_cast<parts::PopupFrame*>(node)) node->resume(true);
}

void Battle::onExit() {
    Base::onExit();
    stopUpdate();
    Platform::getInstance()->device()->setKeepScreenEnabled(false);
}

// --- What others ask

const BattleResult& Battle::getResult() const { return _fight->result; }

// Like the other getters that read `_fight`, this must not be asked before there is a fight.
int Battle::getPartyIndex() const { return _fight->getPartyIndex(); }

int Battle::getWaveIndex() const { return _fight->getWaveIndex(); }

int Battle::getWaveCount() const {
    const std::vector<Wave>& waves = getBattleArgument()->waveList;
    // Extra waves don't count: a list of three with one extra gives 2.
    return std::count_if(waves.begin(), waves.end(), [](const Wave& wave) { return !wave.isExtra; });
}

int Battle::getTurnCount() const { return _fight->getTurnCount(); }

int Battle::getTurnCountInRound() const { return _fight->getTurnCountInRound(); }

Battle::Fighter* Battle::getCharacterByTag(int tag) const {
    for (Fighter* const fighter : _characters)
        if (fighter->getTag() == tag) return fighter;
    return nullptr;
}

Battle::Fighters Battle::getMembers(int side) const { return Fighter::of(_fight->groups[side].members); }

int Battle::getState() {
    // Without a battle the state is taken as OVER, which ends in STATE_BUSY. SCENE_OUT counts as
    // won already, before WIN is reached.
    switch (s_Instance ? s_Instance->_state : State::OVER) {
        case State::READY: return STATE_READY;
        case State::WAIT_TURN: return STATE_BATTLE;
        case State::SCENE_OUT:
        case State::WIN: return STATE_WIN;
        case State::LOSE: return STATE_LOSE;
        default: return STATE_BUSY;
    }
}

// --- The machine

void Battle::changeState(State state) {
    _state = state;
    goToStep(0);
}

void Battle::goToStep(int step) {
    _stateStep = step;
    _stateCounter = 0;
    _stateTime = 0;
}

void Battle::update(float seconds) {
    updateNovel(seconds);
    if (!_stateHold) updateState(seconds);
    if (_ui) _ui->setHeld(_stateHold);
    _fadeLayer->getScheduler()->update(seconds);
    for (Fighter* const fighter : _characters) {
        fighter->update(seconds);
        // Set back after each update, so a changed time scale lasts for one frame unless it is set
        // anew.
        fighter->getScheduler()->setTimeScale(1);
    }
    // A picked fighter is there for the handlers of one update and is then forgotten.
    _touchedCharacter = nullptr;
}

void Battle::updateNovel(float seconds) {
    // The next battle may have been made while this one still fades away. Stories speak to the newest, which has no fight yet.
    if (s_Instance != this) return;
    // Holds the story for the length of the call, even if its own update makes the battle let go
    // of it.
    const RefPtr<parts::BattleNovel> novel = _waveNovel;
    // A mask of 0 waits for nothing. With STATE_WIN | STATE_LOSE the story stands still until the
    // battle is decided either way.
    if (!novel || (_waveNovelStateMask != 0 && !(_waveNovelStateMask & getState()))) return;
    // Cleared before the update, so that a new wait which the story sets there isn't wiped out.
    _waveNovelStateMask = 0;
    novel->update(seconds);
}

void Battle::updateState(float seconds) {
    if (_fight && _fight->delay > 0) {
        // The delay uses up whole frames, and `_stateTime` stands still meanwhile. With 0.01 left
        // and a frame of 0.03 it falls to -0.02; the machine goes on in the next frame, and the
        // excess isn't made up.
        _fight->delay -= seconds;
        return;
    }
    _stateTime += seconds;
    switch (_state) {
        case State::INIT: return stateInit(seconds);
        case State::SETUP: return stateSetup(seconds);
        case State::SCENE_IN: return stateSceneIn(seconds);
        case State::READY: return stateReady(seconds);
        case State::ITEM: return stateItem(seconds);
        case State::WAIT_TURN: return stateWaitTurn(seconds);
        case State::SELECT_SKILL: return stateSelectSkill(seconds);
        case State::PERFORM_SKILL: return statePerformSkill(seconds);
        case State::TURN_END: return stateTurnEnd(seconds);
        case State::SCENE_OUT: return stateSceneOut(seconds);
        case State::WIN: return stateWin(seconds);
        case State::LOSE: return stateLose(seconds);
        case State::DRAW: return stateDraw(seconds);
        case State::WAIT_CONTINUE: return stateWaitContinue(seconds);
        case State::OVER: return;
    }
}

void Battle::addGameTime(float seconds) {
    if (!_isGamePaused) _fight->gameTime += seconds;
}

void Battle::showCutIn(SceneNode* node, std::function<void()> then) {
    // A layout that somebody already waits for keeps its callback; others remove themselves when
    // their animation ends.
    if (auto* const layout = dynamic_cast<BuilderNode*>(node); layout && !layout->_animationCompletedCallback)
        layout->autoReleaseWithAnimation();
    // Leaving together with the scene is no end.
    node->setExitCallback(whileAlive(this, [this, then = std::move(then)] {
        // The node also exits when the whole scene does. Going on then would move a battle that is
        // no longer shown.
        if (isOnStage()) then();
    }));
    addChild(node);
}

void Battle::awaitCutIn(const Argument::NodeHook& hook) {
    SceneNode* const node = call(hook, this);
    // Without a hook, or when it has nothing to show, the step is over at once.
    if (!node) return nextStep();
    // `goToStep` set this to 0, so a handler can tell by it that the cut-in has begun and needn't
    // be asked for again.
    ++_stateCounter;
    // A story may have sent the battle elsewhere meanwhile.
    showCutIn(node, [this, state = _state] {
        if (_state == state) nextStep();
    });
}

void Battle::fadeTo(uint8_t opacity, float seconds, const BlendMode& blend) {
    _fadeLayer->setBlend(blend);
    // An older fade would go on pulling the opacity towards its own goal.
    _fadeLayer->stopActions();
    if (_fadeLayer->getOpacity() != opacity) _fadeLayer->runAction(FadeTo::create(seconds, opacity));
}

// --- The player's hand

void Battle::pauseGame(bool isPaused) {
    _isGamePaused = isPaused;
    if (isPaused)
        pause(true);
    else
        resume(true);
}

void Battle::setDeltaRate(float rate) { _fight->performances.deltaRate = rate; }

// The stored speed counts from 0: 0 plays at rate 1, and 1 at rate 2.
void Battle::resetDeltaRate() { setDeltaRate(player().battleSpeed + 1); }

void Battle::showMenuPopup() {
    const bool isFighting = _state == State::WAIT_TURN || _state == State::SELECT_SKILL || _state == State::PERFORM_SKILL;
    // Opened only while turns are being played. At other times the back key and the return from
    // the background do nothing here.
    if (!_ui || !_ui->isDisplayed() || _stateHold || !isFighting) return;
    parts::Chat::getInstance()->close();
    _ui->openMenuPopup();
}

bool Battle::onBackKeyEventRecieved() {
    showMenuPopup();
    return true;
}

// A question that stands over the fight pauses it already.
void Battle::willEnterForeground() {
    if (!_isGamePaused) showMenuPopup();
}

void Battle::retire(bool asDraw) {
    // Ends the fight itself; the controls are hidden so that the player can't act in it any more.
    _fight->retire(asDraw);
    _ui->setVisible(false);
}

void Battle::setAutoPlay(bool on) { _ui->setAutoPlay(on); }

void Battle::setFooterVisible(bool visible) { _ui->setFooterVisible(visible); }

// The one nearest to the camera.
void Battle::pickFighter(const Vec2& point) {
    _touchedCharacter = nullptr;
    if (!_touchEnabled || _ui->covers(point)) return;
    for (Fighter* const fighter : _characters) {
        // A greater z is nearer. If the point hits fighters at z 2 and z 5, the one at 5 is taken
        // in whichever order they come; at equal z the earlier one stays. The costlier test
        // against the model is made just for those that would win.
        const bool isNearer = !_touchedCharacter || fighter->getPosition3D().z > _touchedCharacter->getPosition3D().z;
        if (isNearer && fighter->getModel()->intersectsScreenPosition(point)) _touchedCharacter = fighter;
    }
}

}  // namespace talvek::scene
