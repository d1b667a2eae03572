/*
 * Reads the championship's battle logs, rounds and ranking out of the server's answers. Each list
 * first passes through completeEntries, which drops entries lacking a key, so the loops behind it
 * can read those keys without asking again. What remains is copied into the user structs in the
 * server's order, except for rounds, which are placed by their number.
 */
#include "app/api/championship/ChampionshipListAnswers.h"

#include <algorithm>

#include "app/api/ApiUtil.h"
#include "engine/base/Text.h"

namespace talvek::api {

using parameter::user::ChampionshipBattleLog;
using parameter::user::ChampionshipRankingEntry;

namespace {

constexpr int DECK_SIZE = 4;

// Those entries of the list that have all the keys.
std::vector<const VariantMap*> completeEntries(const VariantValue& list, std::initializer_list<const char*> keys) {
    // These point at maps inside the list, so they hold only as long as the answer does. Only the
    // entry's own keys are checked, not those of maps nested in it.
    std::vector<const VariantMap*> entries;
    for (const VariantValue& value : list.asVector()) {
        const VariantMap& entry = value.asMap();
        if (std::all_of(keys.begin(), keys.end(), [&entry](const char* key) { return entry.has(key); }))
            entries.push_back(&entry);
    }
    return entries;
}

}  // namespace

std::vector<ChampionshipBattleLog> readChampionshipLogs(const VariantMap& answer, bool attack) {
    std::vector<ChampionshipBattleLog> logs;
    // Both lists have the same entry layout and differ only in their key.
    const VariantValue& list = answer.at(attack ? "all" : "dll");
    for (const VariantMap* const entry : completeEntries(list, {"ui", "un", "ul", "per", "pep", "brt", "bd", "lpc", "ii"})) {
        ChampionshipBattleLog& log = logs.emplace_back();
        log.userId = entry->at("ui").asLong();
        log.name = entry->at("un").asString();
        log.level = entry->at("ul").asInt();
        log.rank = entry->at("per").asInt();
        log.rankPoint = entry->at("pep").asInt();
        log.battleResultType = entry->at("brt").asInt();
        log.battleDatetime = entry->at("bd").asLong();
        // Needs log.userId, which is therefore set further up.
        log.leader = ApiUtil::convertToProduceCharacter(entry->at("lpc").asMap(), {log.userId});
        log.internalId = entry->at("ii").asInt();
    }
    return logs;
}

ChampionshipBattleLog::Rounds readChampionshipRounds(const VariantMap& answer) {
    ChampionshipBattleLog::Rounds rounds;
    for (const VariantMap* const entry : completeEntries(answer.at("perr"), {"rt", "brt", "d"})) {
        const int number = entry->at("rt").asInt();
        // Numbers count from 1, so round 1 goes to index 0; a 0 or a number beyond the size would
        // index outside the rounds.
        if (number < 1 || number > int(rounds.size())) continue;
        ChampionshipBattleLog::Round& round = rounds[number - 1];
        round.battleResultType = entry->at("brt").asInt();
        for (int slot = 1; slot <= DECK_SIZE; ++slot) {
            // The slots are the keys bc1 to bc4. Empty ones are skipped and the deck closes up:
            // with only bc1 and bc3 filled it holds two fighters, at 0 and 1, so an index in the
            // deck is not a slot number.
            const VariantValue& place = entry->at("d").asMap().at(format("bc%d", slot));
            if (place.isNull()) continue;
            if (auto fighter = ApiUtil::convertToBattleCharacter(place.asMap(), {})) round.deck.push_back(std::move(fighter));
        }
    }
    return rounds;
}

std::vector<ChampionshipRankingEntry> readChampionshipRanking(const VariantMap& answer) {
    std::vector<ChampionshipRankingEntry> ranking;
    // An upper bound, as incomplete entries are dropped afterwards.
    ranking.reserve(answer.at("prl").asVector().size());
    for (const VariantMap* const entry : completeEntries(answer.at("prl"), {"un", "bp", "pRank", "ui", "ul", "lpc"})) {
        const VariantMap& leader = entry->at("lpc").asMap();
        // Filled by position, so the order here must follow the fields of
        // ChampionshipRankingEntry.
        ranking.push_back({entry->at("un").asString(), entry->at("bp").asInt(), entry->at("pRank").asInt(),
                           entry->at("ui").asLong(), entry->at("ul").asInt(), leader.at("ci").asInt(), leader.at("rt").asInt()});
    }
    return ranking;
}

std::optional<float> readSecondsToRefresh(const VariantMap& answer) {
    // No value means that the server named no time, which callers can tell apart from 0 seconds.
    if (!answer.has("rtua")) return std::nullopt;
    return answer.at("rtua").asFloat();
}

}  // namespace talvek::api
