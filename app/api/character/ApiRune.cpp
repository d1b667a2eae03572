/*
 * Sends the requests to sell, enhance, equip and release runes. Enhancing first goes through
 * finishTutorial, which looks at the player's tutorial record and moves it on when this
 * enhancement completes the lesson; only then does the request carry the finish flag. The other
 * two just list their arguments and pass the answer on.
 */
#include "app/api/character/ApiRune.h"

#include "app/parameter/user/Data.h"

namespace talvek::api {

namespace {

constexpr int TUTORIAL_RUNNING = 2;
constexpr int TUTORIAL_FINISHED = 3;
// What the tutorial enhances a rune to.
constexpr int TUTORIAL_PLUS_COUNT = 3;

// Whether this enhancement is the last one of the tutorial, which is then over.
bool finishTutorial(int64_t userRuneId) {
    auto& player = *parameter::user::Data::getInstance();
    auto* const tutorial = player.getUserTutorial(player.auth.userId);
    const auto rune = player.findRuneById(userRuneId);
    if (!tutorial || tutorial->runeTutorialStatusType != TUTORIAL_RUNNING) return false;
    // The rune still has its count from before the enhancement, hence the + 1: a rune at 2 reaches
    // 3 and ends the tutorial, one at 1 does not. An unknown rune never ends it.
    if (!rune || rune->plusCount + 1 != TUTORIAL_PLUS_COUNT) return false;
    // Changed before the request goes out, so a further enhancement finds the tutorial finished
    // and sends no flag.
    tutorial->runeTutorialStatusType = TUTORIAL_FINISHED;
    player.setUserTutorial(tutorial);
    return true;
}

}  // namespace

void Rune::sale(const std::list<int64_t>& userRuneIds, const std::function<void(int)>& callback) {
    onAnswer({"coin"}, [callback](const VariantMap& answer) { call(callback, answer.at("coin").asInt()); });
    request("rune/sale", VariantMap{{"userRuneIds", VariantVector(userRuneIds.begin(), userRuneIds.end())}});
}

void Rune::enhance(int64_t userRuneId) {
    VariantMap params{{"userRuneId", userRuneId}};
    // The key is left out altogether when the tutorial doesn't end here.
    if (finishTutorial(userRuneId)) params["functionTutorialFinishFlag"] = true;
    request("rune/enhance", std::move(params));
}

void Rune::equipAndRelease(int64_t userBattleCharacterId, const std::vector<Operation>& operations,
                           const std::function<void()>& callback) {
    onAnswer({}, [callback](const VariantMap&) { call(callback); });
    VariantVector list;
    // The server gets the operations in the caller's order.
    for (const Operation& operation : operations)
        list.emplace_back(VariantMap{
            {"positionNo", operation.positionNo}, {"userRuneId", operation.userRuneId}, {"equipFlag", operation.equipFlag}});
    request("rune/equip/release", VariantMap{{"userBattleCharacterId", userBattleCharacterId}, {"operations", std::move(list)}});
}

}  // namespace talvek::api
