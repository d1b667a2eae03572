#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "app/parameter/BasicMissionGroup.h"
#include "lib/Api/ApiHttp.h"

namespace talvek::api {

// The player's missions, in the order in which their groups are shown.
class MissionListGet : public ApiHttp {
public:
    using Groups = std::vector<std::unique_ptr<parameter::BasicMissionGroup>>;

    static MissionListGet* create() { return make<MissionListGet>(); }
    void request(const std::function<void(Groups)>& callback);
};

// Has the reward of a cleared basic mission sent into the gift box.
class MissionRewardReceive : public ApiHttp {
public:
    static MissionRewardReceive* create() { return make<MissionRewardReceive>(); }
    void request(int basicMissionId, const std::function<void()>& onFinished);
};

}  // namespace talvek::api
