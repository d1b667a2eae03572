/*
 * Takes the championship scene from finding an opponent to the change into the battle scene, along
 * two separate paths. A match runs from the matching request through the preparation screen to the
 * start request, whose answer is turned into the battle's argument. A skill test runs from the
 * rival list through a preparation of its own to another start request. Both paths stop with a
 * message while the player has no usable deck, and both end in an animation after which the scene
 * changes. The requests answer later, so what is needed then is either copied into the callbacks
 * or read again from the preparation.
 */
#include <utility>

#include "app/parameter/EventManager.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/AlertMessage.h"
#include "app/parts/battlePreparation/BattlePreparation.h"
#include "app/parts/battleResult/BattlePvpResult.h"
#include "app/parts/championship/ChampionshipMatch.h"
#include "app/parts/championship/ChampionshipPreparation.h"
#include "app/parts/championship/ChampionshipTop.h"
#include "app/parts/chat/Chat.h"
#include "app/parts/common/CommonEnergyHeader.h"
#include "app/parts/home/HomeHeader.h"
#include "app/parts/pvp/PvpArena.h"
#include "app/scene/SceneManager.h"
#include "app/scene/battle/Battle.h"
#include "app/scene/championship/ChampionshipTop.h"
#include "lib/cc/graphics/EffectSprite3D.h"

namespace talvek::scene {

using parts::BattlePreparation;
using parts::ChampionshipPreparation;
using parts::championship::Decks;

namespace {

constexpr int SKILL_TEST_TURNS_UNTIL_DRAW = 100;

// The pointers are borrowed from the opponent's shared fighters, so they are good only while a
// copy of the opponent lives. The one held by onDecide in openPreparation keeps them.
Decks decksOf(const api::PvpEventBattleMatching::Opponent& opponent) {
    Decks decks;
    for (size_t round = 0; round < decks.size(); ++round)
        for (const auto& fighter : opponent.decks[round]) decks[round].push_back(fighter.get());
    return decks;
}

// Looks at the first and the last round only. With two rounds that covers the whole match; with
// three, a gap in the middle would pass.
bool lacksRound(const Decks& decks) { return decks.front().empty() || decks.back().empty(); }

void alertEmptyDeck(SceneNode* scene) { parts::AlertMessage::showInMiddle("덱에 캐릭터를 설정해주세요.", scene); }

// For the end of a preparation's last animation.
std::function<void()> battleOpener(const RefPtr<Battle::Argument>& argument) {
    // Runs as soon as the opener is made, before the animation plays; only the returned function
    // waits for the end. That function holds a RefPtr, so the argument outlives the method that
    // built it.
    player().enabledAutoBattle(false, BattleType::PVP);
    return [argument] { Manager::getInstance()->changeScene("Battle", argument, Manager::FADE_WHITE); };
}

}  // namespace

// --- Matches.

void ChampionshipTop::requestBattleMatching(bool rematch) {
    // A rematch removes the preparation right after this call, so the panel is shown to fill its
    // place until the answer opens the next one.
    _championshipTop->setVisible(true);
    auto* const request = api::PvpEventBattleMatching::create();
    request->onMatch(whileAlive(this, [this](const Opponent& opponent) { openPreparation(opponent); }));
    request->request(_event->eventId, rematch);
}

// Covers the panel with a fresh preparation for this opponent. onDecide copies the opponent,
// because the reference belongs to the answer's callback and the player may decide long after it
// has returned.
void ChampionshipTop::openPreparation(const Opponent& opponent) {
    auto* const preparation = ChampionshipPreparation::create();
    preparation->event = _event;
    preparation->onReturn = [this, preparation] { uncover(preparation); };
    preparation->onDecide = [this, opponent, preparation] { startBattle(opponent, preparation); };
    preparation->onRematch = [this, preparation] {
        requestBattleMatching(true);
        // Comes last, since removing the preparation may destroy this very lambda together with
        // its captures.
        preparation->removeFromParent();
    };
    cover(preparation);

    preparation->setRecastTime(opponent.rematchTime);
    preparation->setEnemyName(opponent.name);
    preparation->setEnemyBattlePoint(opponent.battlePoint);
    preparation->setEnemyDeck(decksOf(opponent));
    preparation->setPlayerName(player().name);
    preparation->setPlayerBattlePoint(_championshipInfo->battlePoint);
    preparation->setPlayerDeck(parts::championship::toShown(_championshipInfo->attackDecks));
    // Copied from the panel, so that startBattle and onMatchStarted work with the same values even
    // if the panel's change meanwhile.
    _hpBonus = _championshipTop->hpBonus;
    _attackBonus = _championshipTop->attackBonus;
}

void ChampionshipTop::startBattle(const Opponent& opponent, ChampionshipPreparation* preparation) {
    if (lacksRound(preparation->getPlayerDecks())) return alertEmptyDeck(this);
    // The tables may lack his fighters.
    if (lacksRound(preparation->getEnemyDecks()))
        return parts::AlertMessage::showInMiddle("이 상대와는 대전할 수 없습니다.", this);

    // Needs both bonuses at zero and a streak of at least two. With no bonuses a count of 3 gives
    // true and a count of 1 gives false; with any attack bonus it is false whatever the count.
    const bool isStreakOver = _hpBonus == 0 && _attackBonus == 0 && _winningStreakCount > 1;
    auto* const request = api::PvpEventBattleStart::create();
    // Bound to the preparation and not to the scene, because onMatchStarted reads the decks from
    // it. The [=] copies the opponent itself, although it came in by reference.
    request->onStart(whileAlive(preparation, [=](const auto& start) { onMatchStarted(opponent, preparation, start); }));
    // Sends the stored attack decks, while the check above and the parties in onMatchStarted take
    // the decks from the preparation.
    request->request(_event->eventId, opponent.userId, isStreakOver, _championshipInfo->attackDecks);
}

void ChampionshipTop::onMatchStarted(const Opponent& opponent, ChampionshipPreparation* preparation,
                                     const api::PvpEventBattleStart::Start& start) {
    const RefPtr<Battle::Argument> argument = parts::championship::createMatch(_event, start.boosters);
    argument->enemyUserId = opponent.userId;
    argument->enemyName = opponent.name;
    argument->enemyUserLevel = opponent.level;
    argument->enemyLeaderRank = opponent.leaderRarity;

    // A scene without a background model falls back to the common PvP background.
    const std::string background = getBackgroundModel() ? getBackgroundModel()->getModelPath() : parts::pvp::BACKGROUND;
    const Decks attackers = preparation->getPlayerDecks(), defenders = preparation->getEnemyDecks();
    // Adds one party and one wave in each pass, so that both stand at the same position for a
    // round. start.drops must have an entry for each round as well.
    for (size_t round = 0; round < attackers.size(); ++round) {
        argument->partyList.push_back(parts::championship::createParty(attackers[round], _hpBonus, _attackBonus));
        parts::pvp::addWave(*argument, background, parts::pvp::entriesOf(defenders[round]), start.drops[round]);
    }
    preparation->isBlocked = true;
    preparation->runOutAnimation(battleOpener(argument));
}

// --- Skill tests.

void ChampionshipTop::openArena() {
    _pvpArena = parts::pvp::createRivalList();
    // Without a list nothing has been changed yet, so the panel simply stays.
    if (!_pvpArena) return;
    // Undoes the visibility set below, and clears the pointer so that showArenaPreparation does
    // not touch a closed list.
    _pvpArena->closeCallback = [this](parts::PopupBase*) {
        _header->setVisible(false);
        _championshipTop->setVisible(true);
        _pvpArena = nullptr;
    };
    _pvpArena->_selectCallback = [this](const RivalGroup* group, int strength) { openArenaPreparation(group, strength); };
    _championshipTop->setVisible(false);
    _header->setVisible(true);
    _pvpArena->open(this, false);
}

void ChampionshipTop::openArenaPreparation(const RivalGroup* group, int strength) {
    // The first test keeps a second tap from opening another preparation over the first; the
    // points are checked only when none is open.
    if (_battlePreparation || !parts::pvp::checkArenaPoints("상점으로 이동합니까?")) return;
    _testBattleEnemies = parts::pvp::createRivals(*group, strength);
    addChild(_battlePreparation = BattlePreparation::createWithMode(BattlePreparation::ModeType::VERSUS, nullptr));
    parts::pvp::fillPreparation(*_battlePreparation, "실력 테스트 배틀", group->groupName, _testBattleEnemies);
    _battlePreparation->_decideCallback = [this, group] { return startArenaBattle(group); };
    // The list comes back first. The member is cleared before the removal, which lets
    // openArenaPreparation open the next one.
    _battlePreparation->_closeCallback = [this](bool) {
        showArenaPreparation(false);
        std::exchange(_battlePreparation, nullptr)->removeFromParent();
    };
    showArenaPreparation(true);
    _battlePreparation->open();
}

// Swaps the rival list, header and chat for the energy header, or back. The list may already be
// closed, hence its null check.
void ChampionshipTop::showArenaPreparation(bool isShown) {
    if (_pvpArena) _pvpArena->setVisible(!isShown);
    _header->setVisible(!isShown);
    _energyHeader->setVisible(isShown);
    parts::Chat::getInstance()->setVisible(!isShown);
}

bool ChampionshipTop::startArenaBattle(const RivalGroup* group) {
    if (_battlePreparation->makePlayerDeck().empty()) {
        alertEmptyDeck(this);
        return false;
    }
    auto* const request = api::PvpFight::create();
    request->onStart(whileAlive(_battlePreparation, [this, group](const auto& start) { onArenaBattleStarted(group, start); }));
    // When the request is given up, both flags are cleared so that the player can decide again in
    // the same preparation.
    request->_onGivenUp =
        whileAlive(_battlePreparation, [this] { _battlePreparation->_isLocked = _battlePreparation->_isDecided = false; });
    request->fightRival(_battlePreparation->makeEnemyDeck(), group->pvpEnemyGroupId);
    return true;
}

void ChampionshipTop::onArenaBattleStarted(const RivalGroup* group, const api::PvpFight::Start& start) {
    const RefPtr<Battle::Argument> argument = parts::pvp::createArgument("PVP Rival");
    argument->drawTurnCount = SKILL_TEST_TURNS_UNTIL_DRAW;
    argument->enemyName = group->groupName;
    // The rival is a group and not a user, so its group id stands where a match has the opponent's
    // user id.
    argument->enemyUserId = group->pvpEnemyGroupId;
    argument->retireEnabled = true;
    argument->onDrawButton = parts::pvp::createDrawQuestion(parts::championship::DRAW_CONSEQUENCE);
    // Captures nothing of this scene, which has been replaced by the time the battle ends, and
    // copies the boosters because the answer is gone by then too.
    argument->onBattleFinished = [boosters = start.boosters](Battle* battle) {
        auto* const result = parts::BattlePvpResultParent::create();
        battle->addChild(result);
        result->processPvpResult(true, 0, nullptr, battle, boosters,
                                 [] { Manager::getInstance()->changeScene("ChampionshipTop"); });
    };
    parts::pvp::addFighters(*argument, _battlePreparation->makePlayerDeck(), _battlePreparation->makeEnemyDeck(), start.drops);
    _battlePreparation->runDecideAniamtion(battleOpener(argument));
}

}  // namespace talvek::scene
