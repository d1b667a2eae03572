/*
 * Sends the tutorial's requests and turns their answers into what the callers need. Each `request`
 * here sets the handler for the answer before it sends. The gift for raising a character is booked
 * into the player's data at once, while runes, coins and drawn characters are only handed to the
 * callback. How far a lesson has come is kept in the player's tutorial record, which `bookGift`
 * and `reportLessonEnd` change.
 */
#include "app/api/tutorial/ApiTutorial.h"

#include "app/api/ApiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/Reward.h"

namespace talvek::api {

namespace {

constexpr int STATUS_SHOWN = 2, STATUS_FINISHED = 3;

void bookGift(const VariantMap& answer) {
    player().updatePrice(parameter::master::PriceType::COIN, answer.at("coin").asInt());
    for (const VariantValue& item : answer.at("items").asVector()) {
        parameter::user::Reward reward;
        reward.giftType = parameter::master::GiftType::ITEM;
        reward.giftId = item.asMap().at("itemId").asInt();
        reward.count = item.asMap().at("count").asInt();
        player().saveReward(&reward);
    }
    // Without a record the gift is still booked, and only the status is left out.
    if (auto* const tutorial = ownTutorial()) {
        tutorial->produceCharacterTutorialStatusType = STATUS_SHOWN;
        player().setUserTutorial(tutorial);
    }
}

}  // namespace

parameter::user::UserTutorial* ownTutorial() { return player().getUserTutorial(player().auth.userId); }

// Wraps the `_onSuccess` that the request has at this moment. A callback set afterwards would
// replace the wrapper, and the lesson would not be marked. `status` points to the field of the
// lesson, so one function serves them all.
void reportLessonEnd(ApiBase* request, VariantMap& params, int32_t parameter::user::UserTutorial::*status) {
    params["functionTutorialFinishFlag"] = true;
    request->_onSuccess = [status, callersOwn = request->_onSuccess](const std::string& url, VariantValue& response) {
        // Marked before the caller's own callback runs, which therefore already finds the lesson
        // finished.
        if (auto* const tutorial = ownTutorial()) tutorial->*status = STATUS_FINISHED;
        call(callersOwn, url, response);
    };
}

void TutorialProduce::request(const std::function<void()>& onGiven) {
    onAnswer({}, [onGiven](const VariantMap& answer) {
        bookGift(answer);
        call(onGiven);
    });
    ApiHttp::request("tutorial/produce/character", VariantMap());
}

void TutorialRune::request(const std::function<void(CallbackData&&)>& callback) {
    onAnswer({"coin", "runes"}, [callback](const VariantMap& answer) {
        CallbackData data;
        data.coin = answer.at("coin").asLong();
        // A rune that can't be converted is dropped, so the callback may get fewer than the answer
        // lists.
        for (const VariantValue& entry : answer.at("runes").asVector())
            if (auto rune = ApiUtil::convertToRune(entry.asMap(), Owner::player())) data.runes.push_back(std::move(rune));
        // Has to be moved, for the runes are held by `unique_ptr` and can't be copied.
        call(callback, std::move(data));
    });
    ApiHttp::request("tutorial/rune", VariantMap());
}

void TutorialGacha::request(const std::function<void(const Results&, int)>& callback) {
    onAnswer({"characterIds", "leaderProduceCharacterId"}, [callback](const VariantMap& answer) {
        using parameter::master::GachaResultInfo;
        // One result for each id, in the order of the answer; an id that comes twice gives two
        // results.
        Results results;
        for (const VariantValue& id : answer.at("characterIds").asVector())
            results.push_back(
                std::make_shared<GachaResultInfo>(GachaResultInfo{parameter::master::GiftType::CHARACTER, 0, id.asInt()}));
        call(callback, results, answer.at("leaderProduceCharacterId").asInt());
    });
    ApiHttp::request("tutorial/gacha/draw", VariantMap());
}

}  // namespace talvek::api
