/*
 * Decodes what the answers of arena and championship share, and books what a battle brought. The
 * readers only return values; bookAmounts is the one function here that changes the player's data.
 */
#include "app/api/pvp/PvpAnswers.h"

#include <map>

#include "app/parameter/SafeMap.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "engine/base/Text.h"

namespace talvek::api::pvp_answers {

using Deck = std::array<std::shared_ptr<parameter::user::BattleCharacter>, 4>;

Deck readDeck(const VariantMap& map, Owner owner) {
    Deck deck;
    for (size_t i = 0; i < deck.size(); ++i) {
        // The keys run from bc1 to bc4. A null one leaves its place empty, so the others keep
        // their positions.
        const VariantValue& character = map.at(format("bc%d", int(i) + 1));
        if (!character.isNull()) deck[i] = ApiUtil::convertToBattleCharacter(character.asMap(), owner);
    }
    return deck;
}

std::vector<scene::BattleRecords::Reward> readDrops(const VariantVector& entries) {
    // The map sorts by number, and insert keeps the first of equals: entries numbered 3, 1, 3 give
    // two drops, that of 1 and then the first of 3.
    std::map<int, scene::BattleRecords::Reward> byNumber;
    for (const VariantValue& entry : entries) {
        const VariantMap& drop = entry.asMap();
        byNumber.insert(
            {drop.at("ii").asInt(), {drop.at("fe").asInt(), drop.at("c").asInt(), drop.at("sb").asInt(), drop.at("fg").asInt()}});
    }
    std::vector<scene::BattleRecords::Reward> drops;
    for (const auto& [number, drop] : byNumber) drops.push_back(drop);
    return drops;
}

void bookAmounts(const scene::BattleRecords::Reward& drops, const VariantMap& answer) {
    player().saveBattleReward(drops.coin, drops.strengthBall, drops.fg);
    const VariantMap& state = parameter::getSafeMap(answer, "us");
    // te is a total, but getExp takes a gain: with 500 held and a te of 620 it gets 120, and
    // without te it gets 0.
    player().state.getExp(parameter::getSafeMapI64(state, "te", player().state.totalExp) - player().state.totalExp);
    player().setUserState(state, true);
}

MatchEnd readMatchEnd(const VariantMap& answer) {
    const auto readRate = [&](const char* key) {
        const VariantMap& rate = parameter::getSafeMap(answer, key);
        return MatchEnd::Rate{rate.at("beforeRate").asInt(), rate.at("afterRate").asInt()};
    };
    return {readRate("ownPvpRate"), readRate("enemyPvpRate"), answer.at("pvpPoint").asInt()};
}

std::optional<int64_t> readLastWinTime(const VariantMap& answer) {
    // A missing key gives nullopt, which the caller can tell from a time of 0.
    if (!answer.count("lastWinDatetime")) return std::nullopt;
    return parameter::getSafeMapI64(answer, "lastWinDatetime", 0);
}

}  // namespace talvek::api::pvp_answers
