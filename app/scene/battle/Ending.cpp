// How a turn, a round and the battle end.

#include "app/battle/Fight.h"
#include "app/battle/Lists.h"
#include "app/parts/battle/BattleUI.h"
#include "app/parts/battle/BossSkillListContainer.h"
#include "app/scene/battle/Battle.h"
#include "app/scene/battle/Camera.h"
#include "app/scene/battle/Effects.h"
#include "app/scene/battle/Motions.h"
#include "app/scene/battle/Stage.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Layer.h"
#include "lib/Assert.h"
#include "lib/Audio.h"

namespace talvek::scene {

using battle::ENEMY_SIDE;
using battle::PLAYER_SIDE;
using Outcome = battle::Fight::Outcome;

namespace {

enum SceneOutStep { OUT_CUT_IN, OUT_LEAVE, OUT_COVER, OUT_LOAD };
enum WinStep { WIN_BEGIN, WIN_POSE, WIN_CUT_IN };
enum ContinueStep { CONTINUE_BEGIN, CONTINUE_ASK, CONTINUE_RISE, CONTINUE_BREATHE, CONTINUE_GO };

constexpr float DROP_DELAY = 1;
constexpr float OUT_PAUSE = 0.5f, LEAVE_DELAY = 0.4f, COVER_SECONDS = 0.5f;
// So far that all run side by side.
constexpr float FAR_AHEAD = 30000;
constexpr float POSE_DELAY = 0.4f, POSE_SECONDS = 1.5f, LOSE_DELAY = 1;
constexpr float ASK_DELAY = 1, BREATHE_SECONDS = 0.5f;
constexpr float LOW_VOLUME = 0.5f, RESULT_FADE = 0.2f, CONTINUE_FADE = 0.1f;
constexpr int CLEARED_VOICE = 3, CONTINUED_VOICE = 15;

Battle::State stateAfter(Outcome outcome) {
    switch (outcome) {
        case Outcome::NEXT_ROUND: return &Battle::stateSceneOut;
        case Outcome::WIN: return &Battle::stateWin;
        case Outcome::LAST_PARTY_DOWN: return &Battle::stateWaitContinue;
        case Outcome::LOSE: return &Battle::stateLose;
        case Outcome::DRAW: return &Battle::stateDraw;
        default: return &Battle::stateWaitTurn;
    }
}

}  // namespace

// --- A turn

void Battle::stateTurnEnd(float) {
    for (Fighter* const fighter : _characters) fighter->watch(nullptr);
    const Outcome outcome = _fight->endTurn();
    if (outcome == Outcome::MORE_DEATHS) return;
    changeState(stateAfter(outcome));
    if (outcome == Outcome::NEXT_TURN) {
        resetDeltaRate();
        for (Fighter* const fighter : _characters) fighter->reflesh();
        return;
    }
    // After the last wave they wait for the win poses.
    if (outcome != Outcome::WIN) raiseDrops(hasPartyWon() ? 0 : DROP_DELAY);
    effects().clearTargetFocus();
    clearTargetMarks();
    _ui->closeMenuPopup();
    Engine::getInstance()->dispatcher()->dispatchAlways(parts::BossSkillListContainer::KEY_CLOSE);
    _ui->setVisible(false);
}

bool Battle::hasPartyWon() const { return _fight->getWinnerGroup() == &_fight->groups[PLAYER_SIDE]; }

// --- A round

void Battle::stateSceneOut(float) {
    if (_stateCounter > 0) return;
    switch (_stateStep) {
        case OUT_CUT_IN:
            if (_fight->argument.onSceneOutNode) return awaitCutIn(_fight->argument.onSceneOutNode);
            if (_stateTime > OUT_PAUSE) nextStep();
            return;
        case OUT_LEAVE:
            if (_stateTime <= LEAVE_DELAY) return;
            _fadeLayer->setColor(Color3B::BLACK);
            fadeTo(255, COVER_SECONDS, BlendMode::alpha);
            if (hasPartyWon()) runOut();
            return nextStep();
        case OUT_COVER:
            if (_fadeLayer->actionCount() == 0) nextStep();
            return;
        case OUT_LOAD: return loadNextRound();
    }
}

void Battle::runOut() {
    const Group& party = _groups[PLAYER_SIDE];
    if (Fighter* const speaker = party.pickSpeaker()) speaker->playBattleVoice(CLEARED_VOICE);
    const Vec3 goal = party.center + (_groups[ENEMY_SIDE].center - party.center).normalized() * FAR_AHEAD;
    for (Fighter* const member : party.members) motions::runTowards(*member, goal);
}

void Battle::loadNextRound() {
    Argument& argument = _fight->argument;
    resetDeltaRate();
    _fight->endRound();
    if (const battle::Group* const winners = _fight->getWinnerGroup(); winners && argument.waveAdvancePolicy.resetGauge)
        for (Fighter* const member : _groups[winners->side].getAliveMembers()) member->stopActions();
    if (_fight->getWave().isExtra) call(std::exchange(argument.onExtraWaveEnd, nullptr), this);

    const battle::Fight::Change change = _fight->advance();
    if (change.party) loadCurrentParty();
    if (change.wave)
        loadCurrentWave();
    else
        stage().relocate();

    _ui->setSuddenDeathVisible(false);
    _ui->enableDrawButton(false);
    _ui->_onDrawButton = nullptr;
    changeState(&Battle::stateSceneIn);
    update(0);
}

// --- The battle

void Battle::stateWin(float) {
    switch (_stateStep) {
        case WIN_BEGIN:
            if (_stateCounter++ == 0) {
                _ui->onBattleFinished();
                setDeltaRate(1);
                for (Fighter* const member : _groups[PLAYER_SIDE].members) member->clearStatusEffects();
            }
            if (_stateTime > POSE_DELAY) nextStep();
            return;
        case WIN_POSE:
            _fight->finish(BattleResultType::WIN);
            if (ASSERTED(_fight->argument.winAction)) call(_fight->argument.winAction, this);
            // Now, since the action resets the camera, and the music with it.
            Audio::getInstance()->setCurrentBgmVolume(LOW_VOLUME, RESULT_FADE);
            raiseDrops(DROP_DELAY);
            return nextStep();
        case WIN_CUT_IN:
            if (_stateTime > POSE_SECONDS && _pendingRewardCount == 0) showResultCutIn(_fight->argument.onWinNode);
            return;
    }
}

void Battle::stateLose(float) {
    if (_stateStep == 0 && _stateTime > LOSE_DELAY) endWithoutWin(BattleResultType::LOSE, _fight->argument.onLoseNode);
}

void Battle::stateDraw(float) {
    if (_stateStep == 0) endWithoutWin(BattleResultType::DRAW, _fight->argument.onDrawNode);
}

void Battle::endWithoutWin(BattleResultType type, const Argument::NodeHook& cutIn) {
    setDeltaRate(1);
    camera().resetCamera();
    Audio::getInstance()->setCurrentBgmVolume(LOW_VOLUME, RESULT_FADE);
    _fight->finish(type);
    _ui->onBattleFinished();
    showResultCutIn(cutIn);
}

void Battle::showResultCutIn(const Argument::NodeHook& hook) {
    nextStep();
    const auto finish = [this] {
        changeState(nullptr);
        call(_fight->argument.onBattleFinished, this);
    };
    SceneNode* const node = call(hook, this);
    if (!ASSERTED(node)) return finish();
    showCutIn(node, finish);
}

// --- A second chance

void Battle::stateWaitContinue(float) {
    if (_stateCounter > 0) return;
    switch (_stateStep) {
        case CONTINUE_BEGIN:
            if (!_fight->argument.onContinue) return changeState(&Battle::stateLose);
            if (_stateTime > ASK_DELAY) nextStep();
            return;
        case CONTINUE_ASK:
            // First, since the answer may come at once.
            ++_stateCounter;
            if (!_fight->argument.onContinue) return setContinue(false);
            return call(_fight->argument.onContinue, this);
        case CONTINUE_RISE:
            _fight->resetFriendMember();
            Audio::getInstance()->setCurrentBgmVolume(LOW_VOLUME, CONTINUE_FADE);
            if (Fighter* const speaker = battle::pickRandom(_groups[PLAYER_SIDE].members))
                speaker->playBattleVoice(CONTINUED_VOICE);
            return nextStep();
        case CONTINUE_BREATHE:
            if (_stateTime > BREATHE_SECONDS) nextStep();
            return;
        case CONTINUE_GO:
            Audio::getInstance()->setCurrentBgmVolume(1, CONTINUE_FADE);
            _ui->setVisible(true);
            return changeState(&Battle::stateWaitTurn);
    }
}

void Battle::setContinue(bool isContinued) {
    if (!ASSERTED(_state == &Battle::stateWaitContinue)) return;
    if (isContinued)
        goToStep(CONTINUE_RISE);
    else
        changeState(&Battle::stateLose);
}

}  // namespace talvek::scene
