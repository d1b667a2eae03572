/*
 * Runs the screen on which the player arranges two decks against an opponent's two. The deck
 * blocks themselves hold the fighters: reading a side collects them from its blocks, and a change
 * by the player passes through setPlayerDeck, which saves and then shows. isBlocked is shared by
 * the entrance, the exit, the touch cover and the return button. A countdown, run by update,
 * governs the rematch button.
 */
#include "app/parts/championship/ChampionshipPreparation.h"

#include <algorithm>
#include <utility>

#include "app/parameter/ChampionshipDeckStore.h"
#include "app/parameter/master/EventTables.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/championship/ChampionshipBattleCharacterSelect.h"
#include "app/parts/championship/ChampionshipEmblem.h"
#include "app/parts/championship/ChampionshipPreparationDeck.h"
#include "engine/base/Text.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/TimeText.h"
#include "lib/UnixTime.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using championship::ROUNDS;

namespace {

constexpr auto KEY_UNBLOCK = "unblock";
constexpr float ENTRANCE_SECONDS = 3;

}  // namespace

bool ChampionshipPreparation::init() {
    if (!BuilderPart::init("ccbi/parts/eventBase/championship/PartsChampionshipPreparation.ccbi") || !bindDecks()) return false;
    setupHandler();
    addBlocker();
    Audio::getInstance()->playSE("se_9004");
    runAnimation("in_vs_quest");
    // The key lets runOutAnimation cancel this timer. Until it fires, isBlocked keeps its initial
    // true.
    scheduleOnce([this](float) { isBlocked = false; }, KEY_UNBLOCK, ENTRANCE_SECONDS);
    return true;
}

// Rounds count from 0 here and from 1 in the layout: round 0 binds _round1Deck and
// _round1EnemyDeck. A missing block makes init fail, so the other methods can use the pointers
// unchecked.
bool ChampionshipPreparation::bindDecks() {
    for (int round = 0; round < int(ROUNDS); ++round) {
        _playerDecks[round] = layout()->getVariableAs<ChampionshipPreparationDeck*>(format("_round%dDeck", round + 1).c_str());
        _enemyDecks[round] =
            layout()->getVariableAs<ChampionshipPreparationDeck*>(format("_round%dEnemyDeck", round + 1).c_str());
        if (!ASSERTED(_playerDecks[round] && _enemyDecks[round])) return false;
        _playerDecks[round]->setType(ChampionshipPreparationDeck::Type::Player);
        _playerDecks[round]->onTap = [this, round](auto*, auto) { openBattleCharacterSlect(round); };
        _enemyDecks[round]->setType(ChampionshipPreparationDeck::Type::Enemy);
        for (auto* const block : {_playerDecks[round], _enemyDecks[round]}) block->setLabelText("_roundNumber", "%d", round + 1);
    }
    return true;
}

void ChampionshipPreparation::setupHandler() {
    // The back key does not pass through the touch cover, so this callback checks the flag itself.
    // The buttons below rely on the cover.
    layout()->getVariableAs<ButtonReturn*>("_returnButton")->returnCallback = [this] {
        if (!isBlocked) call(onReturn);
    };
    setHandler("_decideButton", [this] { call(onDecide); });
    setHandler("_swapButton", [this] { swapDecks(); });
    setHandler("_rematchBtn", [this] { call(onRematch); });
}

void ChampionshipPreparation::addBlocker() {
    SceneNode* const cover = SceneNode::create();
    addChild(cover);
    TouchListener* const blocker = TouchListener::create();
    blocker->setSwallowTouches(true);
    // Claiming the touch swallows it; returning false lets it through to the buttons. The flag is
    // read at each touch, so the cover can stay in place for the screen's whole life.
    blocker->onTouchBegan = [this](Touch*, Event*) { return isBlocked; };
    Engine::getInstance()->dispatcher()->add(blocker, cover);
}

// A fighter's own scene may have covered this one, and changed or dismissed him.
void ChampionshipPreparation::onEnter() {
    // Skipped on the first entry, when the blocks may still be empty: setPlayerDeck would save
    // that emptiness over the stored decks. Later entries look the fighters up again by id.
    if (std::exchange(_hasEntered, true)) setPlayerDeck(championship::findDecks(championship::getIds(getPlayerDecks())));
    BuilderPart::onEnter();
}

void ChampionshipPreparation::runOutAnimation(std::function<void()> onFinished) {
    isBlocked = true;
    // If the exit begins within the first 3 seconds, the entrance timer would otherwise clear the
    // flag in the middle of it.
    unschedule(KEY_UNBLOCK);
    Audio::getInstance()->playSE("se_4006");
    runAnimation("out_vs", std::move(onFinished));
}

// --- The two sides.

void ChampionshipPreparation::setPlayerBattlePoint(int battlePoint) {
    if (ASSERTED(event)) championship::showRankEmblem(layout()->getVariable("_playerRankNode"), event->eventId, battlePoint);
}

void ChampionshipPreparation::setEnemyBattlePoint(int battlePoint) {
    if (ASSERTED(event)) championship::showRankEmblem(layout()->getVariable("_enemyRankNode"), event->eventId, battlePoint);
}

// The selection popup, the swap and the refresh on entering end here, so what is shown and what is
// saved stay the same.
void ChampionshipPreparation::setPlayerDeck(const Decks& decks) {
    parameter::saveChampionshipAttackDecks(championship::getIds(decks));
    for (size_t round = 0; round < ROUNDS; ++round) _playerDecks[round]->setDeck(decks[round]);
}

void ChampionshipPreparation::setEnemyDeck(const Decks& decks) {
    for (size_t round = 0; round < ROUNDS; ++round) _enemyDecks[round]->setDeck(decks[round]);
}

// Names the two blocks by index, as swapDecks does with the ids; another round would have to be
// added in both places.
championship::Decks ChampionshipPreparation::getBattleCharacterList(const DeckBlocks& blocks) {
    return {blocks[0]->getDeck(), blocks[1]->getDeck()};
}

// With the player's own records: the thumbnails' copies are overwritten on the way.
void ChampionshipPreparation::swapDecks() {
    const championship::DeckIds ids = championship::getIds(getPlayerDecks());
    setPlayerDeck(championship::findDecks({ids[1], ids[0]}));
}

void ChampionshipPreparation::openBattleCharacterSlect(int deckIndex) {
    ChampionshipBattleCharacterSelect::openOver(this, getPlayerDecks(), deckIndex,
                                                [this](const Decks& decks) { setPlayerDeck(decks); });
}

// --- The wait for another opponent.

void ChampionshipPreparation::setRecastTime(int64_t time) {
    _recastTime = time;
    startUpdate();
    // Shows the new state at once instead of at the next frame.
    update(0);
}

// Rewrites the button and label when the whole second changes, not at each frame. _shownSeconds
// starts at -1, so the first call draws even with 0 seconds left. stopUpdate comes before the
// early return: a second recast time that has already passed finds 0 shown, and must still end the
// updates that setRecastTime started.
void ChampionshipPreparation::update(float) {
    const long long seconds = std::max<int64_t>(0, UnixTime::getInstance()->getRemainingSecondsFrom(_recastTime));
    if (seconds == 0) stopUpdate();
    if (std::exchange(_shownSeconds, seconds) == seconds) return;
    layout()->getVariableAs<Control*>("_rematchBtn")->setEnabled(seconds == 0);
    showMembers(layout(), seconds > 0, {"_rematchBtnMask"});
    layout()->setLabelText("_recastTimeLabel", minutesAndSeconds(seconds));
}

}  // namespace talvek::parts
