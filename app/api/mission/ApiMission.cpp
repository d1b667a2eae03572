#include "app/api/mission/ApiMission.h"

#include <algorithm>
#include <tuple>

#include "app/api/Screens.h"
#include "app/api/gift/ApiGift.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"

namespace talvek::api {

namespace {

using parameter::BasicMissionGroup;

// Null for a group that the tables don't have.
std::unique_ptr<BasicMissionGroup> readGroup(const VariantMap& map) {
    auto group = std::make_unique<BasicMissionGroup>();
    group->master = rules().findBasicMissionGroup(map.at("bmgi").asInt());
    if (!group->master) return nullptr;
    group->endDatetime = map.at("ed").asLong();
    group->rewardReceiveEndDatetime = map.at("rred").asLong();
    for (const VariantValue& entry : map.at("ubml").asVector()) {
        const VariantMap& mission = entry.asMap();
        group->missions.push_back({rules().findBasicMission(mission.at("bmi").asInt()), mission.at("c").asInt(),
                                   mission.at("cf").asBool(), mission.at("rrf").asBool()});
    }
    return group;
}

auto placeOf(const BasicMissionGroup& group) { return std::make_tuple(group.master->displayId, group.rewardReceiveEndDatetime); }

}  // namespace

void MissionListGet::request(const std::function<void(Groups)>& callback) {
    call(screens.showLoading);
    onAnswer({}, [callback](const VariantMap& answer) {
        call(screens.removeLoading);
        Groups groups;
        for (const VariantValue& entry : answer.at("bmgl").asVector())
            if (auto group = readGroup(entry.asMap())) groups.push_back(std::move(group));
        std::stable_sort(groups.begin(), groups.end(), [](const auto& a, const auto& b) { return placeOf(*a) < placeOf(*b); });
        call(callback, std::move(groups));
    });
    _onFailure = [](const std::string&, VariantValue&, int) { call(screens.removeLoading); };
    ask("mission/list/get", VariantMap());
}

void MissionRewardReceive::request(int basicMissionId, const std::function<void()>& onFinished) {
    onAnswer({}, [onFinished](const VariantMap&) {
        noteGiftsSent(1);
        call(onFinished);
    });
    ApiHttp::request("mission/reward/receive", VariantMap{{"basicMissionId", basicMissionId}});
}

}  // namespace talvek::api
