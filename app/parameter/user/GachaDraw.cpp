/*
 * Turns the answer to a draw into results and hands them to the player in order. `fromAnswer`
 * books the price at once, while the characters and items wait for `creditCurrent` or
 * `creditRest`. The index `_credited` only moves forward, which keeps a result from being credited
 * twice.
 */
#include "app/parameter/user/GachaDraw.h"

#include <algorithm>
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"

namespace talvek::parameter::user {

GachaDraw::GachaDraw(Results results) {
    for (auto& result : results)
        if (rules().findCharacterById(result->characterId)) _results.push_back(std::move(result));
}

GachaDraw GachaDraw::fromAnswer(const VariantMap& answer, int paidItemId, int paidItemCount) {
    // With 10 in the stack and 3 paid, 7 remain. Without such a stack nothing is booked.
    if (Item* const stack = player().findItem(paidItemId)) stack->count -= paidItemCount;
    player().setUserMoney(answer.at("um").asMap());

    Results results;
    for (const VariantValue& value : answer.at("rl").asVector()) {
        const VariantMap& entry = value.asMap();
        results.push_back(std::make_shared<master::GachaResultInfo>(
            master::GachaResultInfo{master::GiftType(entry.at("gt").asInt()), entry.at("gi").asInt(), entry.at("ci").asInt()}));
    }
    GachaDraw draw(std::move(results));
    draw._giftCount = int(answer.at("bl").asVector().size());
    return draw;
}

// An `ITEM` result adds the item, and an awakening if the player owns the character. A `CHARACTER`
// result adds the character only if it is not owned yet.
void GachaDraw::creditCurrent() {
    const master::GachaResultInfo* const result = current();
    if (!result) return;
    ++_credited;
    ProduceCharacter* const owned = player().findProduceCharacter(result->characterId);
    if (result->giftType == master::GiftType::ITEM) {
        if (owned) ++owned->awakenCount;
        player().addItem(result->giftId, 1);
    } else if (result->giftType == master::GiftType::CHARACTER && !owned) {
        // The first draw may be heard again after a download has brought its characters.
        std::unique_ptr<ProduceCharacter> character = ProduceCharacter::create(result->characterId);
        character->userId = player().auth.userId;
        player().addProduceCharacter(std::move(character));
    }
}

void GachaDraw::creditRest() {
    while (current()) creditCurrent();
}

// To be called once the results are credited and the list has been shown; it lowers only
// characters among `results`.
void GachaDraw::capAwakenCounts(const Results& results) {
    for (const auto& result : results)
        if (ProduceCharacter* const owned = player().findProduceCharacter(result->characterId))
            owned->awakenCount = std::min(owned->awakenCount, ProduceCharacter::MAX_AWAKEN_COUNT);
}

}  // namespace talvek::parameter::user
