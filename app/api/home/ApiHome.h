#pragma once

#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "app/parameter/user/HomeRecords.h"
#include "app/parameter/user/PvpRecords.h"
#include "lib/Api/ApiHttp.h"

namespace talvek::api {

// What the home screen has to show beside the player's data.
struct HomeInfo {
    struct HelperReward {
        int produceRewardCount = 0, produceHelpCount = 0;
        int battleRewardCount = 0, battleHelpCount = 0;
    };

    // Absent ones leave the screen as it is.
    std::optional<std::vector<parameter::user::HomeBanner>> banners;
    std::optional<std::vector<parameter::user::GachaFooterInfo>> gachaFooterInfos;
    std::optional<int> missionRewardCount;
    std::vector<parameter::user::HomeButtonBadge> buttonBadges;
    // A course's id and the picture on its place.
    std::vector<std::pair<int, std::string>> produceBadges;
    parameter::user::ProduceBeginnerEvent produceBeginnerEvent;

    // News that greet the player, with the login bonuses. An answer brings each once, so the device keeps it until
    // `HomeInfoGet::forget` says that he has seen it.
    enum News { LOGIN_BONUS, GUILD, PVP_REWARD, CHAMPIONSHIP_REWARD, HELPER_REWARD };
    std::optional<parameter::user::PvpReward> pvpReward;
    std::optional<parameter::user::ChampionshipReward> championshipReward;
    std::optional<HelperReward> helperReward;
    bool hasJoinedGuild = false;
    bool hasLostGuild = false;
};

// Asked at each visit of the home screen. The answer brings the player's data up to date: login bonuses, presents, guild,
// boosters and events. A failure is kept back until `reportFailure`, so that it doesn't close the notices being read.
class HomeInfoGet : public ApiHttp {
public:
    static HomeInfoGet* create() { return make<HomeInfoGet>(); }
    void request(std::function<void(HomeInfo)> callback);
    static void forget(HomeInfo::News seen);

    bool hasFailure() const { return _failure.has_value(); }
    // Tells the player of the failure that was kept back.
    void reportFailure();

private:
    struct KeptFailure {
        VariantValue response;
        int code;
    };

    std::optional<KeptFailure> _failure;
};

}  // namespace talvek::api
