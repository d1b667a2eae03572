#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "app/parameter/BattleResult.h"
#include "app/parameter/user/PvpRecords.h"
#include "lib/Api/ApiHttp.h"

namespace talvek::parameter::user {
class BattleCharacter;
class BattleLog;
}  // namespace talvek::parameter::user
namespace talvek::scene {
class BattleResult;
}

namespace talvek::api {

// The arena. Where no callback is taken, the caller sets its own.

// The player's place, and what last week earned.
class PvpTop : public ApiHttp {
public:
    static PvpTop* create() { return make<PvpTop>(); }
    void request(const std::function<void()>& callback);
};

// Looks for opponents while the player goes on.
class PvpMatching : public ApiHttp {
public:
    struct Opponent {
        // With his defence. A place whose character the tables lack is empty.
        parameter::user::PvpUserInfo info;
        int leaderCharacterId = 0, leaderRarity = 0, leaderLevel = 0;
    };

    static PvpMatching* create() { return make<PvpMatching>(); }
    // Before the request.
    void onMatch(const std::function<void(const Opponent&)>& callback);
    void request();
};

// Begins a battle against a player, or against a group of rivals.
class PvpFight : public ApiHttp {
public:
    struct Start {
        // In the order of the enemies.
        std::vector<scene::BattleRecords::Reward> drops;
        // Of coins, and of strength balls.
        std::vector<parts::ActiveBoosterType> boosters;
        // Only against a player.
        int64_t logId = 0;
    };

    static PvpFight* create() { return make<PvpFight>(); }
    // Before the request. The points that it costs are booked first.
    void onStart(const std::function<void(const Start&)>& callback);
    void fight(const std::vector<parameter::user::BattleCharacter>& deck, int64_t enemyUserId);
    void fightRival(const std::vector<parameter::user::BattleCharacter*>& enemies, int64_t pvpEnemyGroupId);
};

class PvpResult : public ApiHttp {
public:
    static PvpResult* create() { return make<PvpResult>(); }
    void request(const scene::BattleResult& result);
};
class PvpRivalResult : public ApiHttp {
public:
    static PvpRivalResult* create() { return make<PvpRivalResult>(); }
    // Ends the tutorial of the arena.
    void request(const scene::BattleResult& result);
};

// The defence. A place may be empty.
class PvpDeckUpdate : public ApiHttp {
public:
    static PvpDeckUpdate* create() { return make<PvpDeckUpdate>(); }
    void request(const std::vector<parameter::user::BattleCharacter*>& deck);
};

// Fills a week's ranking.
class PvpRankGet : public ApiHttp {
public:
    static PvpRankGet* create() { return make<PvpRankGet>(); }
    void request(bool thisWeek, const std::function<void()>& callback);
};

// What a ranked player fought with.
class GetUserDeck : public ApiHttp {
public:
    using Deck = std::array<std::shared_ptr<parameter::user::BattleCharacter>, 4>;

    static GetUserDeck* create() { return make<GetUserDeck>(); }
    void request(int64_t targetUserId, bool thisWeek, const std::function<void(Deck&&)>& callback);
};

class PvpBattleLog : public ApiHttp {
public:
    static PvpBattleLog* create() { return make<PvpBattleLog>(); }
    // Battles that the player began, or those of others against the player.
    void getList(bool attackLogGetFlag, const std::function<void(std::vector<parameter::user::BattleLog>&&)>& callback);
    // Adds the opponent's deck. The log has to stay until then.
    void getDetail(parameter::user::BattleLog* log, bool attack, const std::function<void()>& callback);
};

// A player's defence.
class DeckInfoGet : public ApiHttp {
public:
    static DeckInfoGet* create() { return make<DeckInfoGet>(); }
    void request(int64_t targetUserId) { ask("pvp/deck/get", VariantMap{{"targetUserId", targetUserId}}); }
};

}  // namespace talvek::api
