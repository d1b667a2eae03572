/*
 * Takes a fight from the tap on its button to the battle scene, for the league and for skill tests
 * alike. A league tap sends a matching request and turns the opponent found into `_enemySlots`, a
 * battle argument and a log; a skill test fills the first two from the list of rivals and has no
 * log. Both paths meet in openPreparation, whose decide button runs battleStart; the answer to its
 * request leads on to onFightStarted, the energy animation and the change of scene. `_search`,
 * `_rivalList` and `_preparation` are bare pointers to nodes, so they are cleared when those nodes
 * go.
 */
#include <algorithm>

#include "app/AppData.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/Pvp.h"
#include "app/parts/AlertMessage.h"
#include "app/parts/battlePreparation/BattlePreparation.h"
#include "app/parts/battleResult/BattlePvpResult.h"
#include "app/parts/chat/Chat.h"
#include "app/parts/common/CommonEnergyHeader.h"
#include "app/parts/home/HomeHeader.h"
#include "app/parts/pvp/PvpArena.h"
#include "app/parts/pvp/PvpBattleSetup.h"
#include "app/parts/pvp/PvpSearch.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "app/scene/battle/Battle.h"
#include "app/scene/home/ChangeToHome.h"
#include "app/scene/pvp/PvpTop.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/UnixTime.h"

namespace talvek::scene {

namespace master = parameter::master;
namespace user = parameter::user;
using parts::BattlePreparation;

namespace {

// The dispatcher belongs to the engine, so the switch reaches beyond this scene: after false,
// nothing is dispatched until true is passed.
void enableInput(bool enabled) { Engine::getInstance()->dispatcher()->setEnabled(enabled); }

}  // namespace

// --- The league.

void PvpTop::clickedUserBattleBtn() {
    // The order counts: isAggregateTime acts by itself and sends the player home, so it is asked
    // only when no request is under way, and the points are checked only when the arena is open.
    if (_requesting || isAggregateTime() || !parts::pvp::checkArenaPoints()) return;
    // This also creates `_search`, which must exist before the handlers below are tied to its
    // life.
    getPartsPvpSearch()->_closeCallback = [this] { cancelSearch(); };
    _homeHeader->setVisible(false);
    _layout->setVisible(false);
    parts::Chat::getInstance()->setVisible(false);

    _matchingRequest = api::PvpMatching::create();
    const auto forget = whileAlive(this, [this] { _matchingRequest = nullptr; });
    // The answer belongs to this search, not to a later one.
    const auto prepare = whileAlive(_search, [this](const auto& opponent) { prepareLeagueBattle(opponent); });
    // Switching the input on is not tied to the scene, unlike forget: the dispatcher would stay
    // off if the scene had gone before the answer came.
    _matchingRequest->_onFailure = [forget](auto&&...) {
        enableInput(true);
        forget();
    };
    // cancelSearch uses `_search` unchecked, so this must do nothing once the player has closed
    // the search himself.
    _matchingRequest->_onGivenUp = whileAlive(_search, [this] { cancelSearch(); });
    _matchingRequest->onMatch([forget, prepare](const api::PvpMatching::Opponent& opponent) {
        enableInput(true);
        forget();
        prepare(opponent);
    });
    _matchingRequest->request();
    // Not at once: the button switches the input on when it has done its work.
    runOnEngineThread(whileAlive(this, [this] {
        // By now the request may have been answered or cancelled. `_matchingRequest` is null then,
        // and the input must stay on, as no answer would come to switch it back.
        if (_matchingRequest) enableInput(false);
    }));
}

parts::PvpSearch* PvpTop::getPartsPvpSearch() {
    if (!_search) addChild(_search = parts::PvpSearch::create());
    return _search;
}

void PvpTop::cancelSearch() {
    updateVisible(ScreenType::Top);
    _matchingRequest = nullptr;
    std::exchange(_search, nullptr)->removeFromParent();
}

void PvpTop::prepareLeagueBattle(const api::PvpMatching::Opponent& opponent) {
    if (!_search) return;
    std::exchange(_search, nullptr)->removeFromParent();
    const BattleArgument argument = parts::pvp::createArgument("PVP");
    parts::pvp::applyLeagueRules(*argument);
    argument->enemyUserId = opponent.info.userId;
    argument->enemyName = opponent.info.name;
    argument->enemyUserLevel = opponent.info.level;
    argument->enemyLeaderRank = opponent.leaderRarity;
    // Kept for the result screen, which gets it through onBattleFinished. prepareRivalBattle does
    // not touch it, so it has a meaning only in the league.
    _opponentLeaderCharacterId = opponent.leaderCharacterId;

    // Empty places get no key, so the map may have gaps: fighters in slots 0 and 2 give the keys 0
    // and 2. Clearing it first keeps out the fighters of an earlier opponent.
    _enemySlots.clear();
    for (int slot = 0; slot < parts::pvp::DECK_SIZE; ++slot)
        if (opponent.info.deck[slot]) _enemySlots[slot] = opponent.info.deck[slot];

    // The log is filled in stages: the opponent and a result of WIN here, the id and the time in
    // onFightStarted.
    const auto log = std::make_shared<user::BattleLog>();
    log->battleResultType = int(BattleResultType::WIN);
    log->userInfo = opponent.info;
    log->userInfo.deck = {};
    _energyHeader->setVisible(true);
    openPreparation("리그 대전", argument, log);
}

// --- Skill tests.

void PvpTop::clickedTrainingBattleBtn() {
    // A list hidden behind the preparation still counts as open and keeps a second one from being
    // made.
    if (_requesting || _rivalList) return;
    _rivalList = parts::pvp::createRivalList();
    if (!_rivalList) return;
    _rivalList->closeCallback = [this](parts::PopupBase*) {
        updateVisible(ScreenType::Top);
        _rivalList = nullptr;
    };
    _rivalList->_selectCallback = [this](const master::PvpEnemyGroup* group, int strength) {
        prepareRivalBattle(group, strength);
    };
    _rivalList->open(this, false);
    updateVisible(ScreenType::RivalList);
    // This comes last, because the guide looks up the first rival's button in the open list.
    if (_tutorialMask) pointAtFirstRival();
}

void PvpTop::prepareRivalBattle(const master::PvpEnemyGroup* group, int strength) {
    if (!parts::pvp::checkArenaPoints()) return;
    updateVisible(ScreenType::RivalPreparation);
    const BattleArgument argument = parts::pvp::createArgument("PVP Rival");
    if (_tutorialMask) argument->drawTurnCount = 0;
    argument->enemyName = group->groupName;
    // For a rival the user id field carries the id of his group; battleStart hands it to
    // fightRival.
    argument->enemyUserId = group->pvpEnemyGroupId;

    _enemySlots = parts::pvp::createRivals(*group, strength);
    // The list is hidden, not closed, so that it is still there when the preparation closes and
    // the screen type goes back to RivalList.
    _rivalList->setVisible(false);
    openPreparation("실력 테스트 배틀", argument, nullptr);
    if (!_tutorialMask) return;
    _preparation->setReturnButtonEnabled(false);
    removeTutorialMask();
}

// --- Both.

BattlePreparation* PvpTop::getPartsBattlePreparation() {
    if (!_preparation) addChild(_preparation = BattlePreparation::createWithMode(BattlePreparation::ModeType::VERSUS, nullptr));
    return _preparation;
}

void PvpTop::openPreparation(const std::string& title, const BattleArgument& argument, const BattleLog& log) {
    const bool isRival = !log;
    BattlePreparation* const preparation = getPartsBattlePreparation();
    parts::pvp::fillPreparation(*preparation, title, argument->enemyName, _enemySlots);
    // The lambda holds the argument and the log by counted pointers, so what onFightStarted writes
    // into them later is what the battle gets.
    preparation->_decideCallback = [this, argument, isRival, log] { return battleStart(argument, isRival, log); };
    preparation->_closeCallback = [this, isRival](bool) {
        updateVisible(isRival ? ScreenType::RivalList : ScreenType::Top);
        std::exchange(_preparation, nullptr)->removeFromParent();
    };
    preparation->_enterCallback = [this, isRival] {
        updateVisible(isRival ? ScreenType::RivalPreparation : ScreenType::LeaguePreparation);
    };
    preparation->open();
}

bool PvpTop::battleStart(const BattleArgument& argument, bool isRival, const BattleLog& log) {
    // The counting of the week may have begun while the player was choosing his deck, so it is
    // asked again.
    if (_requesting || isAggregateTime()) return false;
    std::vector<user::BattleCharacter> deck;
    for (const user::BattleCharacter* const fighter : _preparation->makePlayerDeck()) deck.push_back(*fighter);
    if (deck.empty()) {
        parts::AlertMessage::showInMiddle("덱에 캐릭터를 설정해 주세요", this);
        return false;
    }
    // The tables may lack his fighters.
    if (_preparation->makeEnemyDeck().empty()) {
        parts::AlertMessage::showInMiddle("이 상대와는 대전할 수 없습니다.", this);
        return false;
    }

    // Set after the last check, so that a return of false leaves the arena ready for another try.
    _requesting = true;
    auto* const request = api::PvpFight::create();
    // onFightStarted reads `_preparation`, so the answer counts only while that node lives.
    request->onStart(whileAlive(_preparation, [=](const auto& start) { onFightStarted(argument, isRival, log, start); }));
    request->_onGivenUp = whileAlive(this, [] { changeToHome(HomeType::PRODUCE, Manager::REPLACE); });
    // A skill test sends the enemy's fighters, the league sends the player's.
    if (isRival) {
        request->fightRival(_preparation->makeEnemyDeck(), argument->enemyUserId);
    } else {
        user::Pvp::getInstance()->attackLogsLoaded = false;
        request->fight(deck, argument->enemyUserId);
    }
    return true;
}

// `_requesting` stays set: nothing else begins while the battle is on its way.
void PvpTop::onFightStarted(const BattleArgument& argument, bool isRival, const BattleLog& log,
                            const api::PvpFight::Start& start) {
    // The drops are known only from the answer, so the fighters join the argument here and not
    // during the preparation.
    parts::pvp::addFighters(*argument, _preparation->makePlayerDeck(), _preparation->makeEnemyDeck(), start.drops);
    if (log) {
        log->internalId = start.logId;
        log->battleDatetime = UnixTime::getInstance()->getUnixTime();
    }
    appData().setPvpAttackDeckIndex(_preparation->getCurrentDeckIndex());
    _energyHeader->animateSecondEnergyMoveTo(player().state.secondEnergy, whileAlive(_preparation, [=] {
                                                 callbackAnimateSecondEnergy(argument, isRival, log, start.boosters);
                                             }));
}

void PvpTop::callbackAnimateSecondEnergy(const BattleArgument& argument, bool isRival, const BattleLog& log,
                                         const Boosters& boosters) {
    // The lambda holds values and nothing of this scene, which may be gone when the battle ends.
    argument->onBattleFinished = [isRival, log, boosters, leaderId = _opponentLeaderCharacterId](Battle* battle) {
        auto* const result = parts::BattlePvpResultParent::create();
        battle->addChild(result);
        result->processPvpResult(isRival, leaderId, log ? new user::BattleLog(*log) : nullptr, battle, boosters, nullptr);
    };
    // The warning depends on the kind of battle: breaking off a skill test counts as a defeat,
    // while in the league medals and points stay as they are.
    argument->onDrawButton =
        parts::pvp::createDrawQuestion(isRival ? "※ 패배로 처리됩니다." : "※ 투기장 메달, 승점은 변동되지 않습니다.");
    player().enabledAutoBattle(false, BattleType::PVP);
    _preparation->runDecideAniamtion(
        [argument] { Manager::getInstance()->changeScene("Battle", argument, Manager::FADE_WHITE); });
}

}  // namespace talvek::scene
