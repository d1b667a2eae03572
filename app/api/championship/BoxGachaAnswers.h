#pragma once

#include <map>
#include <vector>

#include "app/parameter/master/ChampionshipTables.h"
#include "engine/base/Variant.h"

// What the server answers to the requests of `PvpEventBoxGacha`.
namespace talvek::api {

struct BoxGachaState {
    int level = 0;
    int remainingCount = 0;
    // The player may ask for the next box.
    bool canChangeLevel = false;
};
BoxGachaState readBoxGachaState(const VariantMap& answer);

// How many are left of each reward, by its internal id.
std::map<int, int> readRemainingRewards(const VariantMap& answer);

struct BoxGachaDraw {
    // How many were taken out of the box.
    int count = 0;
    // Without those that the tables lack.
    std::vector<parameter::master::Reward> rewards;
};
// Takes the tickets, and notes the gifts that the rewards have become.
BoxGachaDraw bookBoxGachaDraw(const VariantMap& answer, int priceItemId, int price);

}  // namespace talvek::api
