// What falls out of the fallen, and when it rises.

#include "app/parameter/master/ItemTables.h"
#include "app/parts/battle/BattleCharacter.h"
#include "app/parts/battle/BattleReward.h"
#include "app/scene/battle/Battle.h"
#include "engine/base/Random.h"

namespace talvek::scene {

using Purpose = parameter::master::Item::PurposeType;

namespace {

// countDownDrops lowers this by one per call, so a drop rises at the second call after it fell.
constexpr int TURNS_ON_GROUND = 2;
constexpr float LEAST_SHARE = 0.1f, SHARE_SPREAD = 0.3f;

// The first two shares are 10 to 40 percent each, cut to whole numbers, and the last takes the
// rest, so the sum is always exact. For 50 with both draws at 0.5 that is 12, 12 and 26. An amount
// of 1 gives 0, 0 and 1.
std::array<int, 3> splitInThree(int amount) {
    const int first = static_cast<int>(amount * (LEAST_SHARE + SHARE_SPREAD * randomFloat()));
    const int second = static_cast<int>(amount * (LEAST_SHARE + SHARE_SPREAD * randomFloat()));
    return {first, second, amount - first - second};
}

// Steeply up, a little forward, and to either side.
Vec3 randomLaunch() {
    const float sideways = 0.35f * randomInt(-10, 10);
    const float up = randomInt(60, 80);
    const float forward = 0.7f * randomInt(8, 12);
    return {sideways, up, forward};
}

}  // namespace

void Battle::onFallen(battle::FighterState& fighter) { showReward(*Fighter::of(&fighter)); }

void Battle::showReward(Fighter& fighter) {
    const Reward& reward = fighter._entry->reward;
    // Coins and strength balls fall as three drops, the other two kinds as a single one with the
    // full amount.
    const auto drop = [&](Purpose purpose, int amount) { addDrop(fighter, static_cast<int>(purpose), amount); };
    if (reward.coin > 0)
        for (const int share : splitInThree(reward.coin)) drop(Purpose::COIN_BOOSTER, share);
    if (reward.strengthBall > 0)
        for (const int share : splitInThree(reward.strengthBall)) drop(Purpose::STRENGTH_BALL, share);
    if (reward.fe > 0) drop(Purpose::FIRST_ENERGY, reward.fe);
    if (reward.fg > 0) drop(Purpose::FREE_GEM, reward.fg);
}

void Battle::addDrop(Fighter& fighter, int purpose, int amount) {
    parts::BattleReward* const drop = parts::BattleReward::create();
    drop->set2dLayer(getUILayer());
    get3dLayer()->addChild(drop);
    drop->startAt(&fighter, purpose, randomLaunch(), getEnemyGroupFor(&fighter).center - getFriendGroupFor(&fighter).center,
                  amount);
    drop->setTimer(fighter.getRewardTimer());
    // Raised here and lowered when the drop reports its end. stateWin shows no result before this
    // is back at 0, so a drop that never finished would hold the win.
    ++_pendingRewardCount;
    drop->_onFinished = [this] { --_pendingRewardCount; };
    _timedNodes.push_back({TURNS_ON_GROUND, drop});
}

void Battle::countDownDrops() {
    for (TimedDrop& drop : _timedNodes)
        if (--drop.turns == 0) drop.node->riseAfter(0);
    // Removed in a second pass, so that the list does not change while the loop above walks it.
    _timedNodes.remove_if([](const TimedDrop& drop) { return drop.turns == 0; });
}

void Battle::raiseDrops(float delay) {
    // The list is emptied before the first drop rises, so neither a second call nor countDownDrops
    // can raise the same drop again.
    for (const TimedDrop& drop : std::exchange(_timedNodes, {})) drop.node->riseAfter(delay);
}

}  // namespace talvek::scene
