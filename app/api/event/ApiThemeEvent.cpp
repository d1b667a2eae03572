/*
 * Sends the requests of a theme event and turns the answer about its points and rewards into an
 * Answer struct. Both ways of opening a story end in EventThemeStoryRelease::request, which sets
 * the answer handler and then sends; the prologue only has to find a stage to name first.
 * EventThemeTop splits these steps: onTop sets the handler, and a separate call to its request
 * sends.
 */
#include "app/api/event/ApiThemeEvent.h"

#include "app/parameter/SafeMap.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "lib/Assert.h"

namespace talvek::api {

using parameter::DifficultyType;
using parameter::user::NovelPartType;

void EventThemeStoryRelease::request(const parameter::master::QuestStage* stage, NovelPartType part, int eventId, int itemId,
                                     const std::function<void()>& onFinished) {
    onAnswer({}, [onFinished](const VariantMap&) { call(onFinished); });
    // The values are copied out of the stage here, so the stage may be gone once this returns.
    // requestPrologue relies on that when it passes the address of a local.
    ApiHttp::request("event/theme/story/release", VariantMap{{"questAreaId", stage->questAreaId},
                                                             {"difficultyType", stage->difficultyType},
                                                             {"questStageId", stage->stageId},
                                                             {"novelPartType", part},
                                                             {"eventId", eventId},
                                                             {"itemId", itemId}});
}

void EventThemeStoryRelease::requestPrologue(int eventId, int itemId, const std::function<void()>& onFinished) {
    const auto areas = rules().findQuestAreasByEventId(eventId);
    // Without an area, or below without a stage, nothing is sent and onFinished isn't called, so a
    // caller must not count on it.
    if (!ASSERTED(!areas.empty())) return;
    const auto stages = rules().findQuestStagePtrList(areas.front()->questAreaId);
    if (!ASSERTED(!stages.empty())) return;
    // The story belongs to the area's normal difficulty, whichever stage comes first.
    parameter::master::QuestStage stage = *stages.front();
    // Changes the copy only; the entry in the tables keeps its difficulty.
    stage.difficultyType = DifficultyType::NORMAL;
    request(&stage, NovelPartType::PROLOGUE, eventId, itemId, onFinished);
}

void EventThemeTop::onTop(std::function<void(const Answer&)> callback) {
    onAnswer({"totalPoint", "receivedRewards"}, [callback = std::move(callback)](const VariantMap& map) {
        Answer answer;
        // An answer without a type counts as type 1, not as the 0 that a fresh Answer holds.
        answer.themeEventType = parameter::getSafeMapI32(map, "themeEventType", 1);
        answer.totalPoint = map.at("totalPoint").asInt();
        for (const VariantValue& id : map.at("receivedRewards").asVector()) answer.receivedRewardIds.push_back(id.asInt());
        const VariantMap& challenges = parameter::getSafeMap(map, "themeEventChallengeReward");
        answer.hasChallenges = !challenges.empty();
        answer.challengeTitle = challenges.at("rewardTitle").asString();
        for (const VariantValue& entry : challenges.at("rewards").asVector()) {
            const VariantMap& row = entry.asMap();
            answer.challengeRewards.push_back({row.at("displayId").asInt(), row.at("conditionDescription").asString(),
                                               row.at("rewardGroupId").asLong(), row.at("receivedFlag").asBool()});
        }
        call(callback, answer);
    });
}

void EventThemeRewardGet::request(const parameter::master::ThemeEventReward* reward) {
    const auto* const themeEvent = reward->themeEvent;
    // A reward without a theme event, or whose theme event has no event, goes out with eventId 0.
    ApiHttp::request("/event/theme/reward/get",
                     VariantMap{{"eventId", themeEvent && themeEvent->event ? themeEvent->event->eventId : 0},
                                {"displayId", reward->displayId}});
}

}  // namespace talvek::api
