#include "app/api/rune/ApiRune.h"

#include "app/api/tutorial/ApiTutorial.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Events.h"

namespace talvek::api {

namespace {

constexpr int TUTORIAL_RUNNING = 2;
// What the tutorial enhances a rune to.
constexpr int TUTORIAL_PLUS_COUNT = 3;

// Whether the tutorial is over with this enhancement.
bool endsTutorial(int64_t userRuneId) {
    const auto* const tutorial = ownTutorial();
    const auto rune = player().findRuneById(userRuneId);
    return tutorial && tutorial->runeTutorialStatusType == TUTORIAL_RUNNING && rune && rune->plusCount + 1 == TUTORIAL_PLUS_COUNT;
}

// False when the answer has no such option.
bool readOption(const VariantMap& answer, const std::string& kind, const std::string& number,
                parameter::user::Rune::Option& option) {
    const std::string calcType = kind + "EffectCalcType" + number;
    if (!answer.has(calcType)) return false;
    option.calcType = parameter::master::Rune::CalcType(answer.at(calcType).asInt());
    option.battleStatusType = parameter::master::BattleStatusType(answer.at(kind + "BattleStatusType" + number).asInt());
    option.setEffectValue(answer.at(kind + "EffectValue" + number).asFloat());
    return true;
}

void readEnhanced(const VariantMap& answer, parameter::user::Rune& rune) {
    rune.plusCount = answer.at("plusCount").asInt();
    readOption(answer, "main", "", rune.mainOption);
    for (size_t i = 0; i < rune.subOptions.size(); ++i) {
        if (!readOption(answer, "sub", std::to_string(i + 1), rune.subOptions[i])) break;
        readOption(answer, "bonus", "", rune.bonusOption);
    }
}

}  // namespace

void Rune::sale(const std::list<int64_t>& userRuneIds, const std::function<void(int)>& callback) {
    onAnswer({"coin"}, [callback](const VariantMap& answer) { call(callback, answer.at("coin").asInt()); });
    request("rune/sale", VariantMap{{"userRuneIds", VariantVector(userRuneIds.begin(), userRuneIds.end())}});
}

void Rune::enhance(int64_t userRuneId) {
    VariantMap params{{"userRuneId", userRuneId}};
    if (endsTutorial(userRuneId)) reportLessonEnd(this, params, &parameter::user::UserTutorial::runeTutorialStatusType);
    request("rune/enhance", std::move(params));
}

void Rune::enhanceAndBook(int64_t userRuneId, const std::function<void(bool)>& callback) {
    onAnswer({"successFlag", "totalCoin"}, [userRuneId, callback](const VariantMap& answer) {
        const bool success = answer.at("successFlag").asBool();
        if (const auto rune = player().findRuneById(userRuneId); rune && success) readEnhanced(answer, *rune);
        player().coin = answer.at("totalCoin").asLong();
        Engine::getInstance()->dispatcher()->dispatchAlways(event::POSSESSIONS_CHANGED);
        call(callback, success);
    });
    enhance(userRuneId);
}

void Rune::equipAndRelease(int64_t userBattleCharacterId, const std::vector<Operation>& operations,
                           const std::function<void()>& callback) {
    onAnswer({}, [callback](const VariantMap&) { call(callback); });
    VariantVector list;
    for (const Operation& operation : operations)
        list.emplace_back(VariantMap{
            {"positionNo", operation.positionNo}, {"userRuneId", operation.userRuneId}, {"equipFlag", operation.equipFlag}});
    request("rune/equip/release", VariantMap{{"userBattleCharacterId", userBattleCharacterId}, {"operations", std::move(list)}});
}

}  // namespace talvek::api
