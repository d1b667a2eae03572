#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "lib/Api/ApiHttp.h"

namespace talvek::parameter::user {
class BattleCharacter;
class ProduceCharacter;
}  // namespace talvek::parameter::user

namespace talvek::api {

// Begins a run. The caller sets the callbacks.
class ProduceStart : public ApiHttp {
public:
    static ProduceStart* create() { return make<ProduceStart>(); }
    // A place in the party may be empty. Without an item its id is 0.
    void request(int produceId, const parameter::user::ProduceCharacter* mainCharacter,
                 const std::vector<parameter::user::ProduceCharacter*>& deck, int itemId);
};

// The end of a run that the player gives up or completes. When the server doesn't know the run any more, it is forgotten
// here too, before the callback for failures.
class ProduceEnd : public ApiHttp {
public:
    // Where to go then, once the player has read so: home, unless the caller knows better. Home, too, when he gives up and the
    // answer is lost.
    std::function<void()> _onLost;

protected:
    void send(const char* api, VariantMap&& params);
};

class ProduceComplete : public ProduceEnd {
public:
    static ProduceComplete* create() { return make<ProduceComplete>(); }
    static constexpr auto KEY_FIGHTER_ID = "userBattleCharacterId";

    // An answer that names no fighter is a failure.
    void onCompleted(std::function<void(const VariantMap& answer)> handler) { onAnswer({KEY_FIGHTER_ID}, std::move(handler)); }
    // The fighter that came of the run. All else is read from the run.
    void request(const parameter::user::BattleCharacter* character);
};

class ProduceGiveUp : public ProduceEnd {
public:
    static ProduceGiveUp* create() { return make<ProduceGiveUp>(); }
    void request(int totalExperiencePoint);
};

// Other players' characters that may join a run, those of the followed ones last.
class ProduceSupportGet : public ApiHttp {
public:
    using Characters = std::vector<std::shared_ptr<parameter::user::ProduceCharacter>>;

    static ProduceSupportGet* create() { return make<ProduceSupportGet>(); }
    void request(const std::function<void(Characters)>& callback);
    static void add(Characters& out, const VariantVector& list);
};

// What a course still gives for good ranks.
class ProduceAchieveRewardInfoGet : public ApiHttp {
public:
    static ProduceAchieveRewardInfoGet* create() { return make<ProduceAchieveRewardInfoGet>(); }
    // With the player's best rank there, and the days so far of each login bonus that ranks earn.
    using Callback = std::function<void(int bestRank, const std::map<int, int>& loginBonusDays)>;
    void request(int produceId, const Callback& callback);
};

}  // namespace talvek::api
