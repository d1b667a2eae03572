#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "lib/Api/ApiHttp.h"

namespace talvek {
enum class BattleResultType : int32_t;
}
namespace talvek::parameter::user {
class BattleCharacter;
}
namespace talvek::scene {
class BattleResult;
}

namespace talvek::api {

// The championship. Its matches have two rounds with a deck for each. The caller sets all callbacks.

class PvpEventTop : public ApiHttp {
public:
    static PvpEventTop* create() { return make<PvpEventTop>(); }
    // `firstRequest`: there is no defence yet.
    void request(int eventId, bool firstRequest) {
        ApiHttp::request("/pvp/event/top", VariantMap{{"ei", eventId}, {"frf", firstRequest}});
    }
};

// The defence. A place may be empty.
class PvpEventDeckUpdate : public ApiHttp {
public:
    using Deck = std::array<parameter::user::BattleCharacter*, 4>;

    static PvpEventDeckUpdate* create() { return make<PvpEventDeckUpdate>(); }
    void request(int eventId, const std::array<Deck, 2>& decks);
};

class PvpEventBattleMatching : public ApiHttp {
public:
    static PvpEventBattleMatching* create() { return make<PvpEventBattleMatching>(); }
    void request(int eventId, bool rematch) {
        ApiHttp::request("/pvp/event/battle/matching", VariantMap{{"ei", eventId}, {"rmf", rematch}});
    }
};

class PvpEventBattleStart : public ApiHttp {
public:
    using Decks = std::array<std::vector<parameter::user::BattleCharacter*>, 2>;

    static PvpEventBattleStart* create() { return make<PvpEventBattleStart>(); }
    // `winStreakBroken`: the time for the bonus of a winning streak has run out.
    void request(int eventId, int64_t enemyUserId, bool winStreakBroken, const Decks& decks);
};

class PvpEventBattleFinish : public ApiHttp {
public:
    static PvpEventBattleFinish* create() { return make<PvpEventBattleFinish>(); }
    void request(int eventId, const scene::BattleResult& result, BattleResultType resultType);
};

// The best players, or those around the player.
class PvpEventRankTopGet : public ApiHttp {
public:
    static PvpEventRankTopGet* create() { return make<PvpEventRankTopGet>(); }
    void request() { ApiHttp::request("/pvp/event/rank/top/get", VariantMap()); }
};
class PvpEventRankNearGet : public ApiHttp {
public:
    static PvpEventRankNearGet* create() { return make<PvpEventRankNearGet>(); }
    void request() { ApiHttp::request("/pvp/event/rank/near/get", VariantMap()); }
};

class PvpEventBattleLogList : public ApiHttp {
public:
    static PvpEventBattleLogList* create() { return make<PvpEventBattleLogList>(); }
    void request(int eventId, bool attackLog) {
        ApiHttp::request("/pvp/event/log/list/get", VariantMap{{"eventId", eventId}, {"attackLogGetFlag", attackLog}});
    }
};
class PvpEventBattleLogDetail : public ApiHttp {
public:
    static PvpEventBattleLogDetail* create() { return make<PvpEventBattleLogDetail>(); }
    void request(int eventId, int internalId, bool attack) {
        ApiHttp::request(attack ? "/pvp/event/log/attack/detail/get" : "/pvp/event/log/defense/detail/get",
                         VariantMap{{"eventId", eventId}, {"internalId", internalId}});
    }
};

// A box with so many of each reward. The next level is a new box.
class PvpEventBoxGacha : public ApiHttp {
public:
    static PvpEventBoxGacha* create() { return make<PvpEventBoxGacha>(); }
    void requestTop() { request("/pvp/event/boxgacha/top", VariantMap()); }
    void requestChangeLevel() { request("/pvp/event/boxgacha/change/level", VariantMap()); }
    void requestRewardInfo() { request("/pvp/event/boxgacha/reward/info/get", VariantMap()); }
    void requestDraw(int drawCount) { request("/pvp/event/boxgacha/draw", VariantMap{{"drawCount", drawCount}}); }
};

}  // namespace talvek::api
