#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "app/parameter/BattleResult.h"
#include "lib/Api/ApiHttp.h"

namespace talvek::api {

// The championship. Its matches have two rounds with a deck for each. Where no callback is taken, the caller sets
// its own.

class PvpEventTop : public ApiHttp {
public:
    // A rank that the player has not been told of: the defence has reached it while he was away, or he himself in a match
    // whose answer was lost.
    struct RankUp {
        int rankId = 0;
        int64_t rewardGroupId = 0;
        bool isByDefense = true;
    };
    struct Standing {
        int battlePoint = 0, rank = 0;
        int winningStreakCount = 0;
        int64_t bonusEndTime = 0;
        // The item is 0 for a box that the tables lack.
        int ticketItemId = 0, ticketCount = 0;
        std::vector<RankUp> rankUps;
    };

    static PvpEventTop* create() { return make<PvpEventTop>(); }
    // Before the request. Points, place, box, tickets and defence are booked first.
    void onStanding(int eventId, const std::function<void(const Standing&)>& callback);
    // `firstRequest`: there is no defence yet.
    void request(int eventId, bool firstRequest) { ask("/pvp/event/top", VariantMap{{"ei", eventId}, {"frf", firstRequest}}); }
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
    struct Opponent {
        int64_t userId = 0;
        std::string name;
        int level = 0, leaderRarity = 0, battlePoint = 0;
        // Without empty places.
        std::array<std::vector<std::shared_ptr<parameter::user::BattleCharacter>>, 2> decks;
        // From then on another one may be asked for.
        int64_t rematchTime = 0;
    };

    static PvpEventBattleMatching* create() { return make<PvpEventBattleMatching>(); }
    // Before the request.
    void onMatch(const std::function<void(const Opponent&)>& callback);
    void request(int eventId, bool rematch) { ask("/pvp/event/battle/matching", VariantMap{{"ei", eventId}, {"rmf", rematch}}); }
};

class PvpEventBattleStart : public ApiHttp {
public:
    using Decks = std::array<std::vector<parameter::user::BattleCharacter*>, 2>;

    struct Start {
        // For each round, in the order of the enemies.
        std::array<std::vector<scene::BattleRecords::Reward>, 2> drops;
        // Of coins, and of strength balls.
        std::vector<parts::ActiveBoosterType> boosters;
    };

    static PvpEventBattleStart* create() { return make<PvpEventBattleStart>(); }
    // Before the request. The point that it costs is booked first.
    void onStart(const std::function<void(const Start&)>& callback);
    // `winStreakBroken`: the time for the bonus of a winning streak has run out.
    void request(int eventId, int64_t enemyUserId, bool winStreakBroken, const Decks& decks);
};

class PvpEventBattleFinish : public ApiHttp {
public:
    struct Outcome {
        int rank = 0;
        int pointBefore = 0, pointAfter = 0;
        int levelBefore = 0, levelAfter = 0;
        int ticketItemId = 0, ticketCount = 0;
        int pvpPoint = 0;
        // 0 for none.
        int64_t rankUpRewardGroupId = 0;
    };

    static PvpEventBattleFinish* create() { return make<PvpEventBattleFinish>(); }
    // Before the request. All that the match has brought is booked first.
    void onFinish(int eventId, const scene::BattleRecords::Reward& drops, const std::function<void(const Outcome&)>& callback);
    void request(int eventId, const scene::BattleResult& result, BattleResultType resultType);
};

// The best players, or those around the player.
class PvpEventRankTopGet : public ApiHttp {
public:
    static PvpEventRankTopGet* create() { return make<PvpEventRankTopGet>(); }
    void request() { ask("/pvp/event/rank/top/get", VariantMap()); }
};
class PvpEventRankNearGet : public ApiHttp {
public:
    static PvpEventRankNearGet* create() { return make<PvpEventRankNearGet>(); }
    void request() { ask("/pvp/event/rank/near/get", VariantMap()); }
};

class PvpEventBattleLogList : public ApiHttp {
public:
    static PvpEventBattleLogList* create() { return make<PvpEventBattleLogList>(); }
    void request(int eventId, bool attackLog) {
        ask("/pvp/event/log/list/get", VariantMap{{"eventId", eventId}, {"attackLogGetFlag", attackLog}});
    }
};
class PvpEventBattleLogDetail : public ApiHttp {
public:
    static PvpEventBattleLogDetail* create() { return make<PvpEventBattleLogDetail>(); }
    void request(int eventId, int internalId, bool attack) {
        ask(attack ? "/pvp/event/log/attack/detail/get" : "/pvp/event/log/defense/detail/get",
            VariantMap{{"eventId", eventId}, {"internalId", internalId}});
    }
};

// A box with so many of each reward. The next level is a new box.
class PvpEventBoxGacha : public ApiHttp {
public:
    static PvpEventBoxGacha* create() { return make<PvpEventBoxGacha>(); }
    void requestTop() {
        _mustBeHeard = true;
        ask("/pvp/event/boxgacha/top", VariantMap());
    }
    void requestChangeLevel() {
        _mustBeHeard = true;
        request("/pvp/event/boxgacha/change/level", VariantMap());
    }
    void requestRewardInfo() { ask("/pvp/event/boxgacha/reward/info/get", VariantMap()); }
    void requestDraw(int drawCount) {
        _mustBeHeard = true;
        request("/pvp/event/boxgacha/draw", VariantMap{{"drawCount", drawCount}});
    }
};

}  // namespace talvek::api
