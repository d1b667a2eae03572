// How a turn, a round and the battle end.

#include "app/battle/Fight.h"
#include "app/battle/Lists.h"
#include "app/parts/battle/BattleUI.h"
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
#include "lib/Events.h"

namespace talvek::scene {

using battle::ENEMY_SIDE;
using battle::FighterState;
using battle::PLAYER_SIDE;
using State = Battle::State;
using Outcome = battle::Fight::Outcome;

namespace {

enum SceneOutStep { OUT_CUT_IN, OUT_LEAVE, OUT_COVER, OUT_LOAD };
enum WinStep { WIN_BEGIN, WIN_POSE, WIN_CUT_IN };
// setContinue jumps to CONTINUE_RISE; the step that asks never goes on to it by itself.
enum ContinueStep { CONTINUE_BEGIN, CONTINUE_ASK, CONTINUE_RISE, CONTINUE_BREATHE, CONTINUE_GO };

constexpr float DROP_DELAY = 1;
constexpr float OUT_PAUSE = 0.5f, LEAVE_DELAY = 0.4f, COVER_SECONDS = 0.5f;
// So far that all run side by side.
constexpr float FAR_AHEAD = 30000;
constexpr float POSE_DELAY = 0.4f, POSE_SECONDS = 1.5f, LOSE_DELAY = 1;
constexpr float ASK_DELAY = 1, BREATHE_SECONDS = 0.5f;
constexpr float LOW_VOLUME = 0.5f, RESULT_FADE = 0.2f, CONTINUE_FADE = 0.1f;
constexpr int CLEARED_VOICE = 3, CONTINUED_VOICE = 15;

// NEXT_TURN lands in the default. MORE_DEATHS never comes here, since stateTurnEnd returns before
// it asks.
State stateAfter(Outcome outcome) {
    switch (outcome) {
        case Outcome::NEXT_ROUND: return State::SCENE_OUT;
        case Outcome::WIN: return State::WIN;
        case Outcome::LAST_PARTY_DOWN: return State::WAIT_CONTINUE;
        case Outcome::LOSE: return State::LOSE;
        case Outcome::DRAW: return State::DRAW;
        default: return State::WAIT_TURN;
    }
}

}  // namespace

// --- A turn

void Battle::stateTurnEnd(float) {
    for (Fighter* const fighter : _characters) fighter->watch(nullptr);
    const Outcome outcome = _fight->endTurn();
    // The state is not changed, so the end of the turn is tried again at the next update until no
    // more deaths come up.
    if (outcome == Outcome::MORE_DEATHS) return;
    changeState(stateAfter(outcome));
    // The battle goes on, so the drops, the focus and the menu stay. Everything below is for the
    // end of a round.
    if (outcome == Outcome::NEXT_TURN) {
        resetDeltaRate();
        for (Fighter* const fighter : _characters) fighter->reflesh();
        return;
    }
    // After the last wave they wait for the win poses.
    if (outcome != Outcome::WIN) raiseDrops(hasPartyWon() ? 0 : DROP_DELAY);
    // The enemies of this round are done with, so neither the focus nor the marks may stay on
    // them. The interface stays hidden until the next round or a continue shows it again.
    effects().clearTargetFocus();
    clearTargetMarks();
    _ui->closeMenuPopup();
    Engine::getInstance()->dispatcher()->dispatchAlways(event::ROUND_ENDED);
    _ui->setVisible(false);
}

// Compares addresses, so a round without a winner counts as not won.
bool Battle::hasPartyWon() const { return _fight->getWinnerGroup() == &_fight->groups[PLAYER_SIDE]; }

// --- A round

void Battle::stateSceneOut(float) {
    // A raised counter holds the current step, here while a cut-in is awaited.
    if (_stateCounter > 0) return;
    switch (_stateStep) {
        case OUT_CUT_IN:
            // With a cut-in the step waits for its end; without one a pause of half a second takes
            // its place.
            if (_fight->argument.onSceneOutNode) return awaitCutIn(_fight->argument.onSceneOutNode);
            if (_stateTime > OUT_PAUSE) nextStep();
            return;
        case OUT_LEAVE:
            if (_stateTime <= LEAVE_DELAY) return;
            _fadeLayer->setColor(Color3B::BLACK);
            fadeTo(255, COVER_SECONDS, BlendMode::alpha);
            // A round can also end without a win of the party, and then nobody runs out.
            if (hasPartyWon()) runOut();
            return nextStep();
        case OUT_COVER:
            // The fade is the layer's action, so none left means that the screen is covered and
            // the next round can load unseen.
            if (_fadeLayer->actionCount() == 0) nextStep();
            return;
        case OUT_LOAD: return loadNextRound();
    }
}

void Battle::runOut() {
    if (FighterState* const speaker = _fight->groups[PLAYER_SIDE].pickSpeaker()) speaker->playBattleVoice(CLEARED_VOICE);
    const Vec3& start = _groups[PLAYER_SIDE].center;
    // The point is so distant that the members keep their formation. One who stands 100 to the
    // side drifts inwards by less than 3 over a run of 800.
    const Vec3 goal = start + (_groups[ENEMY_SIDE].center - start).normalized() * FAR_AHEAD;
    for (Fighter* const member : getMembers(PLAYER_SIDE)) motions::runTowards(*member, goal);
}

// Works behind the covered screen. The old round has to be closed first, while the fight still
// points at its wave, and only then does the fight advance and the scene load what has changed.
void Battle::loadNextRound() {
    Argument& argument = _fight->argument;
    resetDeltaRate();
    _fight->endRound();
    if (const battle::Group* const winners = _fight->getWinnerGroup(); winners && argument.waveAdvancePolicy.resetGauge)
        for (Fighter* const member : Fighter::of(winners->getAliveMembers())) member->stopActions();
    // Asked before advance, while the wave is still the one that has just ended. The hook is
    // cleared before it runs, so it runs at most once.
    if (_fight->getWave().isExtra) call(std::exchange(argument.onExtraWaveEnd, nullptr), this);

    const battle::Fight::Change change = _fight->advance();
    if (change.party) loadCurrentParty();
    // The wave stays the same when only the party changes, and then it is enough to place the
    // stage anew.
    if (change.wave)
        loadCurrentWave();
    else
        stage().relocate();

    _ui->setSuddenDeathVisible(false);
    _ui->enableDrawButton(false);
    _ui->_onDrawButton = nullptr;
    changeState(State::SCENE_IN);
    // Starts the new state in this same frame, with no time passed, instead of waiting for the
    // next update.
    update(0);
}

// --- The battle

void Battle::stateWin(float) {
    switch (_stateStep) {
        case WIN_BEGIN:
            // The counter is only a mark for the first frame here; the clean-up must not run again
            // while the delay passes.
            if (_stateCounter++ == 0) {
                _ui->onBattleFinished();
                setDeltaRate(1);
                for (FighterState* const member : _fight->groups[PLAYER_SIDE].members) member->clearStatusEffects();
            }
            if (_stateTime > POSE_DELAY) nextStep();
            return;
        case WIN_POSE:
            _fight->finish(BattleResultType::WIN);
            if (ASSERTED(_fight->argument.winAction)) call(_fight->argument.winAction, this);
            // Now, since the action resets the camera, and the music with it.
            Audio::getInstance()->setCurrentBgmVolume(LOW_VOLUME, RESULT_FADE);
            // stateTurnEnd left these drops on the ground for this moment.
            raiseDrops(DROP_DELAY);
            return nextStep();
        case WIN_CUT_IN:
            // Both have to be over: the 1.5 seconds of the pose and the flight of the last drop,
            // which lowers the count.
            if (_stateTime > POSE_SECONDS && _pendingRewardCount == 0) showResultCutIn(_fight->argument.onWinNode);
            return;
    }
}

void Battle::stateLose(float) {
    // showResultCutIn leaves step 0, so the later frames of this state do nothing more. stateDraw
    // relies on the same.
    if (_stateStep == 0 && _stateTime > LOSE_DELAY) endWithoutWin(BattleResultType::LOSE, _fight->argument.onLoseNode);
}

void Battle::stateDraw(float) {
    if (_stateStep == 0) endWithoutWin(BattleResultType::DRAW, _fight->argument.onDrawNode);
}

void Battle::endWithoutWin(BattleResultType type, const Argument::NodeHook& cutIn) {
    setDeltaRate(1);
    camera().resetCamera();
    // After resetCamera, which sets the volume to full and would undo this.
    Audio::getInstance()->setCurrentBgmVolume(LOW_VOLUME, RESULT_FADE);
    _fight->finish(type);
    _ui->onBattleFinished();
    showResultCutIn(cutIn);
}

void Battle::showResultCutIn(const Argument::NodeHook& hook) {
    // First, so that the state's next update doesn't ask for the cut-in again, and so that a
    // finish at once has the last word on the state.
    nextStep();
    // The state is OVER before the hook runs, so whatever the hook does to the state stays.
    const auto finish = [this] {
        changeState(State::OVER);
        call(_fight->argument.onBattleFinished, this);
    };
    SceneNode* const node = call(hook, this);
    // Without a node there is no animation whose end could be awaited, so the battle finishes at
    // once.
    if (!ASSERTED(node)) return finish();
    showCutIn(node, finish);
}

// --- A second chance

void Battle::stateWaitContinue(float) {
    if (_stateCounter > 0) return;
    switch (_stateStep) {
        case CONTINUE_BEGIN:
            // When nobody can be asked there is no second chance, and the loss follows directly.
            if (!_fight->argument.onContinue) return changeState(State::LOSE);
            if (_stateTime > ASK_DELAY) nextStep();
            return;
        case CONTINUE_ASK:
            // First, since the answer may come at once.
            ++_stateCounter;
            if (!_fight->argument.onContinue) return setContinue(false);
            return call(_fight->argument.onContinue, this);
        // Reached only through setContinue. The counter that was raised for the question would
        // hold this step too, so goToStep has to clear it.
        case CONTINUE_RISE:
            _fight->resetFriendMember();
            Audio::getInstance()->setCurrentBgmVolume(LOW_VOLUME, CONTINUE_FADE);
            if (FighterState* const speaker = battle::pickRandom(_fight->groups[PLAYER_SIDE].members))
                speaker->playBattleVoice(CONTINUED_VOICE);
            return nextStep();
        case CONTINUE_BREATHE:
            if (_stateTime > BREATHE_SECONDS) nextStep();
            return;
        case CONTINUE_GO:
            // Takes back the low volume from CONTINUE_RISE and shows the interface that
            // stateTurnEnd hid. The round goes on with a turn and does not open again.
            Audio::getInstance()->setCurrentBgmVolume(1, CONTINUE_FADE);
            _ui->setVisible(true);
            return changeState(State::WAIT_TURN);
    }
}

void Battle::setContinue(bool isContinued) {
    // An answer that comes when the battle is not waiting for one is dropped, so it can't pull
    // another state into these steps.
    if (!ASSERTED(_state == State::WAIT_CONTINUE)) return;
    if (isContinued)
        goToStep(CONTINUE_RISE);
    else
        changeState(State::LOSE);
}

}  // namespace talvek::scene
