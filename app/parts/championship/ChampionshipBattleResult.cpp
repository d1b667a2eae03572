/*
 * Shows the result of each round and, at the end of the match, the screen with its outcome and
 * gains. The setters put the caller's values on the screen or keep them for later steps, and those
 * that look up ranks or emblems need `event` to be set first. setResult begins the sequence: a
 * cut-in, the screen's own animation, then the gains one after another. Only when the last of them
 * is done does a tap close the screen.
 */
#include "app/parts/championship/ChampionshipBattleResult.h"

#include <utility>

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/battleResult/BattleResultFixedReward.h"
#include "app/parts/championship/ChampionshipEmblem.h"
#include "app/parts/championship/ChampionshipNextRankGauge.h"
#include "app/parts/championship/ChampionshipRankupAnimation.h"
#include "app/parts/mission/MissionHelper.h"
#include "app/parts/reward/TellReward.h"
#include "engine/base/Text.h"
#include "lib/Audio.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace master = parameter::master;

namespace {

constexpr auto CUT_IN_TO_HEADING = "resultMoveChampionship";

// The caller gives the result from the player's side alone. A win for him puts a loss beside the
// enemy, and a draw is the same for both.
BattleResultType opposite(BattleResultType result) {
    if (result == BattleResultType::DRAW) return result;
    return result == BattleResultType::WIN ? BattleResultType::LOSE : BattleResultType::WIN;
}

const char* cutInOf(BattleResultType result) {
    switch (result) {
        case BattleResultType::WIN: return "ccbi/parts/battle/cutin/BattleWinCutin.ccbi";
        case BattleResultType::LOSE: return "ccbi/parts/battle/cutin/BattleLoseCutin.ccbi";
        // Takes the draw, and any value that is neither a win nor a loss.
        default: return "ccbi/parts/battle/cutin/BattleDrawCutin.ccbi";
    }
}

void showResultIcon(BuilderNode* layout, const char* member, BattleResultType result) {
    layout->setSpriteTexture(member, gui::util::getBattleResultIcon(result));
}

}  // namespace

// --- A round.

bool ChampionshipBattleRoundResult::init() {
    return BuilderPart::init("ccbi/parts/eventBase/championship/animation/roundResultCutin.ccbi");
}

void ChampionshipBattleRoundResult::setPlayerInfo(const std::string& name, int battlePoint) {
    layout()->setLabelText("_playerName", name);
    championship::showRankEmblem(layout()->getVariable("_playerRankNode"), event->eventId, battlePoint);
}

void ChampionshipBattleRoundResult::setEnemyInfo(const std::string& name, int battlePoint) {
    layout()->setLabelText("_enemyName", name);
    championship::showRankEmblem(layout()->getVariable("_enemyRankNode"), event->eventId, battlePoint);
}

void ChampionshipBattleRoundResult::setRound(int round) {
    // Kept because runAnimation builds its name from it: 2 plays "round2". The round therefore has
    // to be set before the animation is run.
    _round = round;
    layout()->setSpriteTexture("_roundSprite", ROUND_PICTURE, round);
}

void ChampionshipBattleRoundResult::setBattleResult(BattleResultType result) {
    showResultIcon(layout(), "_playerResultIcon", result);
    showResultIcon(layout(), "_enemyResultIcon", opposite(result));
}

void ChampionshipBattleRoundResult::runAnimation(std::function<void()> onFinished) {
    BuilderPart::runAnimation(format("round%d", _round), std::move(onFinished));
}

// --- The match.

bool ChampionshipBattleResult::init() {
    if (!BuilderPart::init("ccbi/parts/eventBase/championship/PartsBattleResult.ccbi")) return false;
    // A nested layout with members of its own. The ticket and the points are looked up in it, not
    // in the outer layout.
    _prizes = layout()->getVariableAs<BuilderNode*>("_championshipResutltNode");
    layout()->getVariable("_fixedRewardNode")->addChild(_fixedReward = BattleResultFixedReward::create());
    layout()->getVariable("_sliderNextRankNode")->addChild(_gauge = ChampionshipNextRankGauge::create());

    TouchListener* const listener = TouchListener::create();
    listener->onTouchBegan = [this](Touch*, Event*) {
        // Taps before the end are ignored. The exchange empties `onClose` before it is called, so
        // a second tap cannot close the screen twice.
        if (_isFinished) call(std::exchange(onClose, nullptr));
        return true;
    };
    addEventListenerWithSceneGraphPriority(listener);
    return true;
}

void ChampionshipBattleResult::setResult(BattleResultType result) {
    BuilderNode* const cutIn = BuilderNode::createFromFile(cutInOf(result));
    layout()->getVariable("_cutinNode")->addChild(cutIn);
    // A draw sounds like a defeat; only a win has a sound of its own.
    Audio::getInstance()->playSE(result == BattleResultType::WIN ? "se_4001" : "se_4002");
    // Called with the name of each animation of the cut-in that ends. The end of the default one
    // starts the move to the heading, and the end of that move starts the screen's own "round2",
    // which leads to the gains. The names keep the two steps apart.
    cutIn->_animationCompletedCallback = [this, cutIn](const std::string& name) {
        if (name == BuilderNode::DEFAULT_ANIMATION_NAME) cutIn->runAnimation(CUT_IN_TO_HEADING);
        if (name == CUT_IN_TO_HEADING) runAnimation("round2", [this] { showGains(); });
    };
}

void ChampionshipBattleResult::setRoundResult(BattleResultType round1, BattleResultType round2) {
    showResultIcon(layout(), "_round1Result", round1);
    showResultIcon(layout(), "_round2Result", round2);
}

void ChampionshipBattleResult::setRank(int place) { layout()->setLabelText("_rankLabel", "%d위", place); }

void ChampionshipBattleResult::setBattlePoint(int before, int after) {
    layout()->setLabelText("_currentRankPoint", "%d", after);
    // The sign is always written: from 1200 to 1185 shows -15, and from 1200 to 1230 shows +30.
    layout()->setLabelText("_plusRankPoint", "%+d", after - before);
    // Both ranks are kept for showRankUp, which runs after the animations, so the points must have
    // been set by then.
    _rankBefore = rules().findPvpEventRank(event->eventId, before);
    _rankAfter = rules().findPvpEventRank(event->eventId, after);
    championship::showLargeEmblem(layout()->getVariable("_rankNode"), _rankAfter);

    // If there is no higher rank, both texts about it are hidden. Otherwise the distance is shown:
    // a next rank from 1500 and 1420 points give 80.
    const master::PvpEventRank* const next = rules().findPvpEventNextRank(event->eventId, after);
    showMembers(layout(), next, {"_nextRankPoint", "_nextRankText"});
    if (next) layout()->setLabelText("_nextRankPoint", "%d", next->pointFrom - after);
    _gauge->setBattlePoint(event->eventId, after);
}

// Nothing is shown yet. The levels wait here for showLevelup.
void ChampionshipBattleResult::setUserLevel(int before, int after) {
    _levelBefore = before;
    _levelAfter = after;
}

void ChampionshipBattleResult::setBattleFixedReward(int firstEnergy, int coin, int strengthBall, int freeGem,
                                                    const std::vector<ActiveBoosterType>& boosters) {
    _fixedReward->setup(firstEnergy, coin, strengthBall, freeGem, 0, boosters);
}

void ChampionshipBattleResult::setTicket(int count, int itemId) {
    // For an unknown item the icon stays as the layout has it, and the count is still written.
    if (const master::Item* const item = rules().findItemById(itemId))
        _prizes->setSpriteTexture("_ticketIcon", item->getImagePath());
    _prizes->setLabelText("_ticketLabel", "%d", count);
}

void ChampionshipBattleResult::setPvpPoint(int points) { _prizes->setLabelText("_pvpPointLabel", "%d", points); }

void ChampionshipBattleResult::showGains() {
    using Self = ChampionshipBattleResult;
    // Each step gets a `done` and the next one waits for it. A step that never calls it would hold
    // up the rest, including onFinished, and the screen could not be closed.
    OneByOne::create(this)->add(this, &Self::showRankUp, &Self::showRewardPopup, &Self::showLevelup,
                                &Self::showStoryMissionClearPopup, &Self::onFinished);
}

void ChampionshipBattleResult::showRankUp(const Done& done) {
    // Ranks are compared by the points they start from. The same rank, a lower one or one that was
    // not found goes straight on to the next step.
    if (!_rankBefore || !_rankAfter || _rankAfter->pointFrom <= _rankBefore->pointFrom) return done();
    auto* const animation = ChampionshipRankupAnimation::create();
    animation->setPvpRank(_rankBefore, _rankAfter);
    // Passing `done` on makes the rewards wait until the animation has ended.
    animation->onFinished = done;
    addChild(animation);
}

void ChampionshipBattleResult::showRewardPopup(const Done& done) {
    // A group id of 0 means that there is no reward, and the step is skipped.
    rankUpRewardGroupId == 0 ? done() : showRankUpReward(rankUpRewardGroupId, done);
}

void ChampionshipBattleResult::showLevelup(const Done& done) { tellLevelup(_levelBefore, _levelAfter, done); }

void ChampionshipBattleResult::showStoryMissionClearPopup(const Done& done) { MissionHelper::openClearedStoryMissionPopup(done); }

void ChampionshipBattleResult::onFinished() {
    // From here on the touch listener made in `init` lets a tap through to `onClose`, so the hint
    // appears at the same moment.
    _isFinished = true;
    showMembers(layout(), true, {"_tapHint"});
}

}  // namespace talvek::parts
