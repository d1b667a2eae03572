/*
 * Sends the requests that change, sell or raise characters and hands single values of the answers
 * to callbacks. The overloads with a callback register a handler and then go through the plain
 * overload, so the parameters are put together in one place. Evolution also closes the tutorial of
 * raising characters when that is still open. Nothing here subtracts items or coins.
 */
#include "app/api/character/ApiCharacter.h"

#include "app/api/tutorial/ApiTutorial.h"
#include "app/parameter/master/ItemTables.h"
#include "app/parameter/user/Data.h"
#include "lib/Assert.h"

namespace talvek::api {

namespace {

constexpr int TUTORIAL_BEGUN = 2;

VariantMap itemParams(int itemId, int count) { return {{"itemId", itemId}, {"count", count}}; }

// The server hasn't heard of its end: the player is in it, or the request that told so was refused.
bool isTutorialOpen() {
    // Either sign is enough. The second one catches a player for whom the tutorial has ended here
    // while the record still says begun, so the next evolution reports the end again. Without a
    // record only the first counts.
    const auto* const tutorial = ownTutorial();
    return !isEndedProduceLevelUpTutorial() || (tutorial && tutorial->produceCharacterTutorialStatusType == TUTORIAL_BEGUN);
}

}  // namespace

void SellBattleCharacter::request(const std::vector<int64_t>& userBattleCharacterIds, const std::function<void(int)>& callback) {
    // Without a callback no handler is registered, and the sale is sent all the same.
    if (callback) onAnswer({"price"}, [callback](const VariantMap& answer) { callback(answer.at("price").asInt()); });
    ApiHttp::request(
        "battle/character/sell",
        VariantMap{{"userBattleCharacterIds", VariantVector(userBattleCharacterIds.begin(), userBattleCharacterIds.end())}});
}

void CharacterLevelUp::request(int characterId, int plusLevel, int coin, int count) {
    ApiHttp::request("produce/character/levelup",
                     VariantMap{{"characterId", characterId},
                                {"plusLevel", plusLevel},
                                {"coin", coin},
                                {"useItem", itemParams(parameter::master::Item::STRENGTH_BALL_ID, count)}});
}

void CharacterLevelUp::request(int characterId, int plusLevel, int coin, int count, const std::function<void(int)>& onFinished) {
    // Registered before the other overload sends the request; that one sets no handler of its own,
    // so this one stays in place.
    onAnswer({"afterLevel"}, [onFinished](const VariantMap& answer) { call(onFinished, answer.at("afterLevel").asInt()); });
    request(characterId, plusLevel, coin, count);
}

void CharacterEvolution::request(int characterId, int coin, int itemId, int count,
                                 const std::function<void(const LoginBonuses&)>& onFinished) {
    onAnswer({}, [onFinished](const VariantMap& answer) {
        const VariantMap& bonus = answer.at("characterLoginBonus").asMap();
        LoginBonuses bonuses;
        // The list holds one bonus at most. Without "lbi" it stays empty, and the callback is
        // still called, so the caller learns that the evolution is done.
        if (bonus.has("lbi")) bonuses.push_back({bonus.at("ci").asInt(), bonus.at("lbi").asInt(), bonus.at("di").asInt()});
        call(onFinished, bonuses);
    });
    request(characterId, coin, itemId, count);
}

void CharacterEvolution::request(int characterId, int coin, int itemId, int count) {
    VariantMap params{{"characterId", characterId}, {"coin", coin}, {"useItem", itemParams(itemId, count)}};
    if (isTutorialOpen()) {
        endProduceLevelUpTutorial();
        // Has to come before the request below, which moves params away.
        reportLessonEnd(this, params, &parameter::user::UserTutorial::produceCharacterTutorialStatusType);
    }
    ApiHttp::request("produce/character/evolution", std::move(params));
}

void CharacterAwaken::request(int characterId, const std::vector<std::pair<int, int>>& items,
                              const std::function<void(int)>& onFinished) {
    // Unlike the other requests, this one sends nothing without a callback: it returns before the
    // handler is set and the items are listed.
    if (!onFinished) return assertFailed("onfinished", "app/api/character/ApiCharacterAwaken", __LINE__);
    onAnswer({"afterAwakenCount"},
             [onFinished](const VariantMap& answer) { call(onFinished, answer.at("afterAwakenCount").asInt()); });
    VariantVector list;
    // Each pair becomes an entry of its own, in the given order; the same id given twice is not
    // summed up.
    for (const auto& [itemId, count] : items) list.emplace_back(itemParams(itemId, count));
    ApiHttp::request("produce/character/awaken", VariantMap{{"characterId", characterId}, {"items", std::move(list)}});
}

void ExchangeEvolutionItem::request(const std::vector<Item>& items) {
    VariantVector list;
    for (const Item& item : items) list.emplace_back(itemParams(item.itemId, item.count));
    ApiHttp::request("evolution/item/exchange", VariantMap{{"exchangeItems", std::move(list)}});
}

}  // namespace talvek::api
