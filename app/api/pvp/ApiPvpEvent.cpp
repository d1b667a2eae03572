/*
 * Builds and sends the parameters for the championship's defence, the start of a match and its
 * end; the answers are left to the caller's callbacks. Characters and rounds are numbered from 1
 * in the order given.
 */
#include "app/api/pvp/ApiPvpEvent.h"

#include "app/api/quest/BattleReport.h"

namespace talvek::api {

namespace {

// Numbered without the empty places.
template <class Deck>
VariantVector deckParams(const Deck& deck) {
    // The size is read before the entry is added, so A, nothing, B, nothing gives A the number 1
    // and B the number 2. PvpDeckUpdate, in contrast, keeps the places and would send B as 3. A
    // deck of empty places gives an empty list.
    VariantVector list;
    for (const parameter::user::BattleCharacter* character : deck)
        if (character)
            list.emplace_back(
                VariantMap{{"internalId", list.size() + 1}, {"userBattleCharacterId", character->userBattleCharacterId}});
    return list;
}

}  // namespace

void PvpEventDeckUpdate::request(int eventId, const std::array<Deck, 2>& decks) {
    ApiHttp::request(
        "/pvp/event/deck/update",
        VariantMap{{"ei", eventId}, {"d", VariantMap{{"FIRST", deckParams(decks[0])}, {"SECOND", deckParams(decks[1])}}}});
}

void PvpEventBattleStart::request(int eventId, int64_t enemyUserId, bool winStreakBroken, const Decks& decks) {
    VariantVector rounds;
    for (const auto& deck : decks) rounds.emplace_back(VariantMap{{"rt", rounds.size() + 1}, {"d", deckParams(deck)}});
    ApiHttp::request("/pvp/event/battle/start",
                     VariantMap{{"ei", eventId}, {"eui", enemyUserId}, {"wsbrf", winStreakBroken}, {"md", std::move(rounds)}});
}

void PvpEventBattleFinish::request(int eventId, const scene::BattleResult& result, BattleResultType resultType) {
    VariantMap rounds;
    // The key is worked out before the map grows, so the results land under "1", "2" and so on.
    // The result in brt comes from the caller and isn't derived from these.
    for (const auto& round : result.rounds) rounds[std::to_string(rounds.size() + 1)] = round.type;
    ApiHttp::request("/pvp/event/battle/finish", VariantMap{{"ei", eventId},
                                                            {"eui", result.argument->enemyUserId},
                                                            {"brt", resultType},
                                                            {"abrt", std::move(rounds)},
                                                            {"dr", battle_report::drops(result)},
                                                            {"ke", battle_report::defeatedProducedEnemies(result)}});
}

}  // namespace talvek::api
