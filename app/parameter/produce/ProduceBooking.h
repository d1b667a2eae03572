#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "app/parameter/BattleResult.h"
#include "app/parameter/user/Missions.h"
#include "app/parameter/user/PointEvent.h"
#include "app/parameter/user/Reward.h"

// What a run costs the player and what it brings. No screen is needed: the answers are booked first, and shown afterwards.
namespace talvek::parameter::ProduceBooking {

// The first thing that stands in the way of a new run.
enum class Obstacle { NONE, SAVED_RUN, NO_ENERGY, ROSTER_FULL };
Obstacle findObstacle(int32_t produceId);
int32_t getConsumeEnergy(int32_t produceId);

// Deletes the saved run unless it is the one that is open on the server, empty for none, and tells whether it did.
bool dropEndedRun(const VariantMap& openRun);

// What each run brings, finished or not.
struct FixedReward {
    int32_t exp = 0;
    int32_t firstEnergy = 0;
    int32_t coin = 0;
    int32_t strengthBall = 0;
    int32_t freeGem = 0;
    int32_t trainerPoint = 0;
    // Of the coins, then of the balls.
    std::vector<parts::ActiveBoosterType> boosters;
};
// Credits all but the experience, which the caller adds when it can show a level-up. Ends the run.
FixedReward bookGiveUp(const VariantMap& answer);

struct Completion {
    int32_t produceId = 0;
    // The new fighter in the player's roster.
    const user::BattleCharacter* character = nullptr;
    // The player's.
    int32_t levelBefore = 0;
    int32_t levelAfter = 0;
    FixedReward fixedReward;
    // Null for none.
    std::shared_ptr<user::Reward> rankReward;
    std::vector<user::LoginBonus::Character> loginBonuses;
    std::vector<const master::ProduceRankFirstTimeReward*> firstTimeRewards;
    std::optional<user::PointEvent> eventPoint;
    // How near the next rank is, from 1 to 5.
    int32_t rankRatioType = 1;
    bool isTopRank = false;
    std::optional<int64_t> partnerUserId;
};
// Puts the main character into the roster, credits everything and ends the run. An answer that names no fighter, or one
// without a run, changes nothing.
std::optional<Completion> bookCompletion(const VariantMap& answer);

}  // namespace talvek::parameter::ProduceBooking
