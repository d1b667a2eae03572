/*
 * Sets up a two-round match as hooks on a battle argument and follows it to the result screen.
 * createMatch just installs the hooks; the battle runs them later, so they carry the event and a
 * copy of the boosters along. After the round cut-ins, report sends the battle's record to the
 * server, whose answer opens the result view, and closing that returns to the top scene. The same
 * function works out the overall result for the server and for the view, so the two agree.
 */
#include "app/parts/championship/ChampionshipMatch.h"

#include "app/api/championship/ApiPvpEvent.h"
#include "app/parameter/EventManager.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/EventTables.h"
#include "app/parameter/user/Data.h"
#include "app/parts/battleResult/BattleResultFlow.h"
#include "app/parts/championship/ChampionshipBattleResult.h"
#include "app/parts/pvp/PvpBattleSetup.h"
#include "app/scene/SceneManager.h"
#include "app/scene/battle/Battle.h"
#include "engine/scene/Layer.h"
#include "lib/Audio.h"

namespace talvek::parts::championship {

using parameter::master::Event;
using scene::Battle;
using Boosters = std::vector<ActiveBoosterType>;
using Outcome = api::PvpEventBattleFinish::Outcome;

namespace {

constexpr auto BGM = "sound/bgm/bgm_bt_event_03";
constexpr float BGM_UNDER_ROUND_START = 0.7f;

// A win gives 1, a loss -1 and a draw 0, since a comparison counts as 1 or 0.
int scoreOf(BattleResultType result) { return (result == BattleResultType::WIN) - (result == BattleResultType::LOSE); }

// At least one round must be recorded: front and back of an empty list are undefined.
BattleResultType overallResultOf(const scene::BattleResult& result) {
    return overallResult(result.rounds.front().type, result.rounds.back().type);
}

SceneNode* createRoundStart(Battle* battle) {
    // Done before the load, so auto-play is off even if the file cannot be loaded and there is no
    // cut-in.
    battle->setAutoPlay(false);
    BuilderNode* const cutIn = BuilderNode::createFromFile("ccbi/parts/eventBase/championship/animation/RoundStart.ccbi");
    if (!cutIn) return nullptr;
    cutIn->autoReleaseWithAnimation();
    cutIn->setSpriteTexture("_text", ChampionshipBattleRoundResult::ROUND_PICTURE, battle->getSceneInCount());
    Audio::getInstance()->playAccentedSE("se_9006", BGM_UNDER_ROUND_START);
    return cutIn;
}

void blackOut(Battle* battle) {
    ColorLayer* const cover = battle->getFadeLayer();
    cover->setOpacity(255);
    cover->setColor(Color3B::BLACK);
    cover->setBlend(BlendMode::alpha);
}

// `atEnd` may be empty.
Battle::Argument::NodeHook roundResultHook(const Event* event, const Battle::Argument::Hook& atEnd) {
    // Both captures are copies, as the hook runs after this function has returned. Without
    // championship info the cut-in is given no names or points.
    return [event, atEnd](Battle* battle) {
        auto* const cutIn = ChampionshipBattleRoundResult::create();
        cutIn->event = event;
        if (const auto& info = parameter::EventManager::getInstance()->championshipInfo) {
            cutIn->setPlayerInfo(player().name, info->battlePoint);
            cutIn->setEnemyInfo(info->currentEnemyName, info->currentEnemyBattlePoint);
        }
        cutIn->setRound(battle->getSceneInCount());
        cutIn->setBattleResult(battle->getResult().rounds.back().type);
        Audio::getInstance()->playSE("se_9005");
        // The order matters: blackOut has covered the field by the time the cut-in is removed.
        cutIn->runAnimation([cutIn, battle, atEnd] {
            call(atEnd, battle);
            cutIn->removeFromParent();
        });
        return cutIn;
    };
}

void leave() { scene::Manager::getInstance()->changeScene("ChampionshipTop", nullptr, scene::Manager::REPLACE); }

// The fixed rewards come from the battle's own record; rank, points, level and tickets come from
// the server's answer.
void showResult(Battle* battle, const Event* event, const Boosters& boosters, const Outcome& outcome) {
    const scene::BattleResult& result = battle->getResult();
    auto* const view = ChampionshipBattleResult::create();
    view->setResult(overallResultOf(result));
    view->event = event;
    view->setRank(outcome.rank);
    view->setBattlePoint(outcome.pointBefore, outcome.pointAfter);
    view->setUserLevel(outcome.levelBefore, outcome.levelAfter);
    view->setRoundResult(result.rounds.front().type, result.rounds.back().type);
    view->setBattleFixedReward(result.reward.fe, result.reward.coin, result.reward.strengthBall, result.reward.fg, boosters);
    view->rankUpRewardGroupId = outcome.rankUpRewardGroupId;
    view->setPvpPoint(outcome.pvpPoint);
    view->setTicket(outcome.ticketCount, outcome.ticketItemId);
    view->onClose = leave;
    battle->addChild(view);
}

void report(Battle* battle, const Event* event, const Boosters& boosters) {
    const scene::BattleResult& result = battle->getResult();
    auto* const request = api::PvpEventBattleFinish::create();
    // The callbacks are in place before the request goes out. whileAlive drops an answer that
    // comes after the battle is gone, so showResult may use the pointer.
    request->onFinish(event->eventId, result.reward,
                      whileAlive(battle, [=](const Outcome& outcome) { showResult(battle, event, boosters, outcome); }));
    leaveOnFailure(request, battle, PopupFrame::ButtonSprite::Yes, leave);
    request->request(event->eventId, result, overallResultOf(result));
}

}  // namespace

// A win and a loss give 1 - 1 = 0, a draw. A win and a draw give 1, a win; a loss and a draw give
// -1, a loss.
BattleResultType overallResult(BattleResultType round1, BattleResultType round2) {
    const int score = scoreOf(round1) + scoreOf(round2);
    if (score == 0) return BattleResultType::DRAW;
    return score > 0 ? BattleResultType::WIN : BattleResultType::LOSE;
}

// The rates are fractions: 0.5 turns 1000 hp into 1500, and 0 changes nothing.
Battle::Party createParty(const Deck& deck, float hpBonus, float attackBonus) {
    Battle::Party party{pvp::entriesOf(deck)};
    for (const auto& member : party.members) {
        member->hp *= 1 + hpBonus;
        member->attack *= 1 + attackBonus;
    }
    return party;
}

RefPtr<Battle::Argument> createMatch(const Event* event, const Boosters& boosters) {
    const RefPtr<Battle::Argument> argument = pvp::createArgument("PVP");
    pvp::applyLeagueRules(*argument);
    argument->partyMode = Battle::Argument::PARTY_PER_WAVE;
    argument->bgm = BGM;
    argument->retireEnabled = true;
    argument->onStartNode = createRoundStart;
    // Leaving a scene ends in black; the win, lose and draw hooks use the same cut-in with nothing
    // to run at its end.
    argument->onSceneOutNode = roundResultHook(event, blackOut);
    argument->onWinNode = argument->onLoseNode = argument->onDrawNode = roundResultHook(event, nullptr);
    argument->onDrawButton = pvp::createDrawQuestion(DRAW_CONSEQUENCE);
    argument->onBattleFinished = [event, boosters](Battle* battle) { report(battle, event, boosters); };
    return argument;
}

}  // namespace talvek::parts::championship
