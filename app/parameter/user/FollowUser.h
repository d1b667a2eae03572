#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "app/parameter/user/BattleCharacter.h"
#include "app/parameter/user/ProduceCharacter.h"

namespace talvek::parameter::user {

// Another player, as the lists of followed, following and recommended players show them.
class FollowUser {
public:
    int64_t userId = 0;
    int32_t level = 0;
    std::string name;
    int32_t totalProduceCompleteCount = 0;
    int32_t followCount = 0;
    int32_t followerCount = 0;
    // Both may be missing.
    std::shared_ptr<ProduceCharacter> leaderProduceCharacter;
    std::shared_ptr<BattleCharacter> leaderBattleCharacter;
    // Seconds since the last login.
    int64_t etfll = 0;
    // Channel of the chat.
    int32_t ch = 0;
    // Arena.
    int32_t pRate = 0;
    int32_t pRank = 0;
    // Championship.
    int32_t pep = 0;
    int32_t per = 0;
    bool ff = false;
};

}  // namespace talvek::parameter::user
