/*
 * Sends the championship's requests and turns the answers into plain structs for the caller. The
 * handlers first book what they have read in the player's store and in `EventManager`, and call
 * back last, so the caller finds both up to date. The box level that `onStanding` books is what
 * later decides which ticket item a finished match pays out. Rounds are numbered from 1 in the
 * messages and from 0 in the arrays, and `findRound` translates between them.
 */
#include "app/api/championship/ApiPvpEvent.h"

#include "app/api/pvp/PvpAnswers.h"
#include "app/api/quest/BattleReport.h"
#include "app/parameter/EventManager.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"

namespace talvek::api {

namespace master = parameter::master;
using parameter::EventManager;

namespace {

// Numbered without the empty places.
template <class Deck>
VariantVector deckParams(const Deck& deck) {
    // The number is taken from the list's size before the entry is added: a deck of A, empty, B,
    // empty gives A number 1 and B number 2, not 3.
    VariantVector list;
    for (const parameter::user::BattleCharacter* character : deck)
        if (character)
            list.emplace_back(
                VariantMap{{"internalId", list.size() + 1}, {"userBattleCharacterId", character->userBattleCharacterId}});
    return list;
}

// Null for a round that a match does not have.
template <class T>
T* findRound(std::array<T, 2>& rounds, const VariantValue& number) {
    const int round = number.asInt();
    // Round 1 gives index 0 and round 2 index 1; 0 or 3 gives null, and the callers skip such an
    // entry instead of writing outside the array.
    return round >= 1 && round <= int(rounds.size()) ? &rounds[round - 1] : nullptr;
}

// What the player's box is opened with; 0 for a box that the tables lack.
int findTicketItemId(int eventId) {
    const parameter::ChampionshipInfo* const info = EventManager::getInstance()->championshipInfo.get();
    if (!info) return 0;
    // Event and box level must both fit, so the result changes as soon as the player moves on to
    // the next box.
    const auto* const box = master::findFirst(rules().getPvpEventBoxGachas(), [&](const master::PvpEventBoxGacha& row) {
        return row.eventId == eventId && row.pvpEventBoxGachaLevel == info->gachaLevel;
    });
    // A box whose price item the rules do not know counts as no box at all. Callers therefore need
    // to test only for 0 before they book tickets.
    return box && rules().findItemById(box->priceItemId) ? box->priceItemId : 0;
}

// Sorts the ids by round. A round that the answer leaves out stays empty, and the order of the
// places within a deck is kept.
EventManager::DeckIds readDeckIds(const VariantVector& decks) {
    EventManager::DeckIds ids;
    for (const VariantValue& deck : decks)
        if (auto* const round = findRound(ids, deck.asMap().at("rt")))
            for (const VariantValue& place : deck.asMap().at("d").asVector())
                round->push_back(place.asMap().at("userBattleCharacterId").asLong());
    return ids;
}

}  // namespace

void PvpEventTop::onStanding(int eventId, const std::function<void(const Standing&)>& callback) {
    const auto book = [eventId, callback](const VariantMap& answer) {
        EventManager& events = *EventManager::getInstance();
        // Has to come before `findTicketItemId` below, which picks the box by the level held in
        // `EventManager`; with the old level it could name the ticket of the previous box.
        events.setChampionshipGachaLevel(answer.at("boxGachaLevel").asInt());

        Standing standing;
        standing.battlePoint = answer.at("battlePoint").asInt();
        standing.rank = answer.at("battlePointRank").asInt();
        standing.winningStreakCount = answer.at("winningStreakCount").asInt();
        standing.bonusEndTime = answer.at("winStreakBonusRemainingTime").asLong();
        standing.ticketItemId = findTicketItemId(eventId);
        standing.ticketCount = answer.at("ticketCount").asInt();
        for (const VariantValue& entry : answer.at("unConfirmPvpEventRankUpRewards").asVector())
            standing.rankUps.push_back({entry.asMap().at("rank").asInt(), entry.asMap().at("rewardGroupId").asLong(),
                                        !entry.asMap().at("attackFlag").asBool()});

        // Tickets are booked here only if the player has no such item yet; an item he already
        // holds is left as it is.
        if (standing.ticketItemId != 0 && !player().findItem(standing.ticketItemId))
            player().addItem(standing.ticketItemId, standing.ticketCount);
        events.setChampionshipBattlePoint(standing.battlePoint);
        events.setChampionshipRank(standing.rank);
        // The decks may be missing from the answer, and then the defence already held in
        // `EventManager` stays.
        if (answer.has("decks")) events.setChampionshipDefenseDeck(readDeckIds(answer.at("decks").asVector()));
        call(callback, standing);
    };
    onAnswer({"battlePoint", "battlePointRank", "winningStreakCount", "boxGachaLevel", "ticketCount"}, book);
}

void PvpEventBattleMatching::onMatch(const std::function<void(const Opponent&)>& callback) {
    onAnswer({"eui", "en", "epebd", "eubp"}, [callback](const VariantMap& answer) {
        Opponent opponent;
        opponent.userId = answer.at("eui").asLong();
        opponent.name = answer.at("en").asString();
        opponent.level = answer.at("eul").asInt();
        opponent.leaderRarity = answer.at("elpc").asMap().at("rt").asInt();
        opponent.battlePoint = answer.at("eubp").asInt();
        opponent.rematchTime = answer.at("rmrt").asLong();
        for (const VariantValue& deck : answer.at("epebd").asVector()) {
            auto* const round = findRound(opponent.decks, deck.asMap().at("rt"));
            // The first deck with a fighter in it counts for its round; a further one for the same
            // round is passed over, so the two are never mixed.
            if (!round || !round->empty()) continue;
            // Empty places come as null and are dropped, so an index in `round` is not the place
            // on the field.
            for (const auto& fighter : pvp_answers::readDeck(deck.asMap().at("d").asMap(), {opponent.userId}))
                if (fighter) round->push_back(fighter);
        }
        EventManager::getInstance()->setChampionshipCurrentEnemy(opponent.name, opponent.battlePoint);
        call(callback, opponent);
    });
}

void PvpEventBattleStart::onStart(const std::function<void(const Start&)>& callback) {
    onAnswer({"drl", "us"}, [callback](const VariantMap& answer) {
        player().setUserState(answer.at("us").asMap(), false);
        // The answer has one list for both rounds. Entries with `w` 1 go to the first and those
        // with 2 to the second, each in the order received, and only then are the drops read round
        // by round.
        std::array<VariantVector, 2> entries;
        for (const VariantValue& entry : answer.at("drl").asVector())
            if (auto* const round = findRound(entries, entry.asMap().at("w"))) round->push_back(entry);

        Start start;
        start.drops = {pvp_answers::readDrops(entries[0]), pvp_answers::readDrops(entries[1])};
        // The order of the keys is the order in `boosters`, where callers tell the two apart by
        // index alone.
        for (const char* const key : {"cabt", "sbabt"})
            start.boosters.push_back(parts::ActiveBoosterType(answer.at(key).asInt()));
        call(callback, start);
    });
}

void PvpEventBattleFinish::onFinish(int eventId, const scene::BattleRecords::Reward& drops,
                                    const std::function<void(const Outcome&)>& callback) {
    // `drops` is captured as a copy, since the answer comes when the caller's own object may be
    // gone.
    onAnswer({"us", "pr", "opep", "agtc", "pp"}, [eventId, drops, callback](const VariantMap& answer) {
        Outcome outcome;
        // Read before `bookAmounts`, as the booking may raise the level; read afterwards, 9 and 10
        // would both show as 10.
        outcome.levelBefore = player().state.level;
        pvp_answers::bookAmounts(drops, answer);
        outcome.levelAfter = player().state.level;
        outcome.rank = answer.at("pr").asInt();
        outcome.pointBefore = answer.at("opep").asMap().at("beforeBattlePoint").asInt();
        outcome.pointAfter = answer.at("opep").asMap().at("afterBattlePoint").asInt();
        outcome.ticketItemId = findTicketItemId(eventId);
        outcome.ticketCount = answer.at("agtc").asInt();
        outcome.pvpPoint = answer.at("pp").asInt();
        outcome.rankUpRewardGroupId = answer.at("rub").asMap().at("rewardGroupId").asLong();

        player().updatePrice(master::PriceType::PVP_POINT, outcome.pvpPoint);
        // Unlike in `onStanding`, the tickets are booked whether or not the player already holds
        // the item.
        if (outcome.ticketItemId != 0) player().addItem(outcome.ticketItemId, outcome.ticketCount);
        EventManager::getInstance()->setChampionshipRank(outcome.rank);
        // Only the points after the match are kept; those before it go just to the caller.
        EventManager::getInstance()->setChampionshipBattlePoint(outcome.pointAfter);
        call(callback, outcome);
    });
}

void PvpEventDeckUpdate::request(int eventId, const std::array<Deck, 2>& decks) {
    // The class's own `request` hides the inherited one, so the base has to be named. Here the
    // rounds go by the keys `FIRST` and `SECOND`, not by number as at the start of a battle.
    ApiHttp::request(
        "/pvp/event/deck/update",
        VariantMap{{"ei", eventId}, {"d", VariantMap{{"FIRST", deckParams(decks[0])}, {"SECOND", deckParams(decks[1])}}}});
}

void PvpEventBattleStart::request(int eventId, int64_t enemyUserId, bool winStreakBroken, const Decks& decks) {
    VariantVector rounds;
    // The size is read before the entry is added, so the decks get 1 and 2. An empty deck is still
    // sent, with an empty list, and the second keeps its number.
    for (const auto& deck : decks) rounds.emplace_back(VariantMap{{"rt", rounds.size() + 1}, {"d", deckParams(deck)}});
    ApiHttp::request("/pvp/event/battle/start",
                     VariantMap{{"ei", eventId}, {"eui", enemyUserId}, {"wsbrf", winStreakBroken}, {"md", std::move(rounds)}});
}

void PvpEventBattleFinish::request(int eventId, const scene::BattleResult& result, BattleResultType resultType) {
    VariantMap rounds;
    // The key is made before the map grows: size 0 gives "1" and size 1 gives "2".
    for (const auto& round : result.rounds) rounds[std::to_string(rounds.size() + 1)] = round.type;
    ApiHttp::request("/pvp/event/battle/finish", VariantMap{{"ei", eventId},
                                                            {"eui", result.argument->enemyUserId},
                                                            {"brt", resultType},
                                                            {"abrt", std::move(rounds)},
                                                            {"dr", battle_report::drops(result)},
                                                            {"ke", battle_report::defeatedProducedEnemies(result)}});
}

}  // namespace talvek::api
