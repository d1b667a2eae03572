#include "app/api/tutorial/ApiTutorial.h"

#include "app/api/ApiUtil.h"

namespace talvek::api {

void TutorialRune::request(const std::function<void(CallbackData&&)>& callback) {
    onAnswer({"coin", "runes"}, [callback](const VariantMap& answer) {
        CallbackData data;
        data.coin = answer.at("coin").asLong();
        for (const VariantValue& rune : answer.at("runes").asVector()) data.runes.push_back(ApiUtil::convertToRune(rune.asMap()));
        call(callback, std::move(data));
    });
    ApiHttp::request("tutorial/rune", VariantMap());
}

void TutorialGacha::request(const std::function<void(const Results&, int)>& callback) {
    onAnswer({"characterIds", "leaderProduceCharacterId"}, [callback](const VariantMap& answer) {
        using parameter::master::GachaResultInfo;
        Results results;
        for (const VariantValue& id : answer.at("characterIds").asVector())
            results.push_back(
                std::make_shared<GachaResultInfo>(GachaResultInfo{parameter::master::GiftType::CHARACTER, 0, id.asInt()}));
        call(callback, results, answer.at("leaderProduceCharacterId").asInt());
    });
    ApiHttp::request("tutorial/gacha/draw", VariantMap());
}

}  // namespace talvek::api
