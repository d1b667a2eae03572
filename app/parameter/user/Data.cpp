/*
 * Holds the operations on the player's data that cross several record families. Rewards of every
 * kind go through `saveReward`, which spreads them over currencies, items, characters and runes
 * and then updates the header. Leaders, rival strength and story missions are worked out on each
 * call from ids and counts kept here together with the master data, so nothing has to be refreshed
 * when those change.
 */
#include "app/parameter/user/Data.h"

#include "app/parameter/EnergyHelper.h"
#include "app/parameter/EventManager.h"
#include "app/parameter/SafeMap.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Forgetting.h"
#include "lib/Assert.h"
#include "lib/Singleton.h"

namespace talvek::parameter::user {

namespace {
constexpr size_t MAX_ATTACK_BATTLE_LOGS = 11;

Singleton<Data> instance;
}  // namespace

// Remembers which build of the master data is current, so that a later build can be told apart
// from the one that the records link to.
Data::Data() : _masterBuildCount(master::Data::getBuildCount()) { readAuthId(); }
Data* Data::getInstance() { return instance.get(); }
void Data::destroyInstance() { instance.destroy(); }

void Data::clear() { forgetAccount(); }

void Data::clearGuildData() {
    setGuildId(0);
    setGuildMemberListReadDate(0);
    setGuildLastRequestedDate(0);
    setGuildLastInvitedDate(0);
}

// The present value is passed as the fallback for each key, so an answer may carry only some of
// them. With `energyOnly` level and experience stay untouched even if the map has them. The
// notification is set last, once the new energies are stored.
void Data::setUserState(const VariantMap& map, bool energyOnly) {
    if (!energyOnly) {
        state.level = getSafeMapI32(map, "l", state.level);
        state.totalExp = getSafeMapI64(map, "te", state.totalExp);
    }
    state.firstEnergy = getSafeMapI32(map, "fe", state.firstEnergy);
    state.maxFirstEnergy = getSafeMapI32(map, "mfe", state.maxFirstEnergy);
    state.firstEnergyMaxRecoveryDatetime = getSafeMapI64(map, "femrd", state.firstEnergyMaxRecoveryDatetime);
    state.secondEnergy = getSafeMapI32(map, "se", state.secondEnergy);
    state.secondEnergyMaxRecoveryDatetime = getSafeMapI64(map, "semrd", state.secondEnergyMaxRecoveryDatetime);
    EnergyHelper::setFirstEnergyLocalNotification();
}

// --- Rewards.

bool Data::saveItem(const Reward& reward) {
    // The total must be taken before `addItem` changes the count, or the reward would be counted
    // twice. The sum is made in 64 bits so that it can't overflow an int.
    const int64_t total = int64_t(getItemCount(reward.giftId)) + reward.count;
    addItem(reward.giftId, reward.count);
    ProduceCharacter* awakened = reward.characterId > 0 ? findProduceCharacter(reward.characterId) : nullptr;
    // An item reward that names a character the player owns awakens it by one step, whatever the
    // item count, and never past the maximum.
    if (awakened) awakened->awakenCount = std::min(awakened->awakenCount + 1, ProduceCharacter::MAX_AWAKEN_COUNT);
    const Item* const item = findItem(reward.giftId);
    // With 95 held, 10 more and a maximum of 99, the total of 105 gives false.
    return !item || total <= item->master->maxCount;
}

void Data::saveCharacter(int characterId) {
    if (!ASSERTED(characterId != 0)) return;
    std::unique_ptr<ProduceCharacter> character = ProduceCharacter::create(characterId);
    // The new character belongs to the signed-in account, so `auth.userId` has to be known by now.
    character->userId = auth.userId;
    addProduceCharacter(std::move(character));
}

// Only items can make the result false; the other kinds are added without a limit here. The header
// is updated after the switch, so it sees the new amounts.
bool Data::saveReward(const Reward* reward) {
    bool isAllSaved = true;
    switch (reward->giftType) {
        case master::GiftType::ITEM: isAllSaved = saveItem(*reward); break;
        case master::GiftType::PVP_POINT: pvpPoint += reward->count; break;
        case master::GiftType::COIN: coin += reward->count; break;
        // All three kinds go into the same balance, and only free gems are kept apart.
        case master::GiftType::PAID_GEM:
        case master::GiftType::STAFF_GEM:
        case master::GiftType::BONUS_GEM: paidGem += reward->count; break;
        case master::GiftType::FREE_GEM: freeGem += reward->count; break;
        case master::GiftType::TRAINER_POINT: trainerPoint += reward->count; break;
        case master::GiftType::CHARACTER: saveCharacter(reward->characterId); break;
        case master::GiftType::RUNE:
            for (const auto& rune : reward->runes) {
                // Stamps the shared rune object itself, so whoever else holds the reward's runes
                // sees the new time as well.
                rune->registerDatetime = UnixTime::getInstance()->getUnixTime();
                runes.addRune(rune);
            }
            break;
        // Energies come with the state of the same answer.
        default: break;
    }
    updateHeader();
    return isAllSaved;
}

bool Data::saveRewards(const std::vector<const Reward*>& rewards) {
    for (const Reward* reward : rewards) saveReward(reward);
    return true;
}

// Coins and gems are added first, because the `saveReward` call at the end also updates the header
// for them. The result speaks only of the strength balls.
bool Data::saveBattleReward(int coinCount, int strengthBallCount, int freeGemCount) {
    coin += coinCount;
    freeGem += freeGemCount;
    Reward reward;
    reward.giftId = master::Item::STRENGTH_BALL_ID;
    reward.giftType = master::GiftType::ITEM;
    reward.count = strengthBallCount;
    return saveReward(&reward);
}

// --- What needs several families.

ProduceCharacter* Data::getProduceLeader() const { return findProduceCharacter(int(state.leaderProduceCharacterId)); }
BattleCharacter* Data::getBattleLeader() const { return findBattleCharacterById(state.leaderUserBattleCharacterId); }

void Data::removeBattleCharacterById(int64_t userBattleCharacterId) {
    const BattleCharacter* character = findBattleCharacterById(userBattleCharacterId);
    if (!character) return;
    // The decks must let go first: removing the record destroys the character, and a deck would be
    // left with a dangling pointer. If it was the leader, `getBattleLeader` finds nothing from
    // then on.
    EventManager::getInstance()->removeFromDecks(character);
    removeRecord(battleCharacters, character);
}

bool Data::isMaxFollowUser() const { return followUsers.size() == size_t(state.maxFollowCount); }

std::vector<const master::StoryMissionGroup*> Data::getSortedActiveMasterStoryMissionGroups() const {
    auto groups =
        master::findAll(rules().getStoryMissionGroups(), [this](const auto& group) { return group.isActive(registerDatetime); });
    // The stable sort keeps groups with the same `displayId` in the order of the master table.
    std::stable_sort(groups.begin(), groups.end(), [](const auto* a, const auto* b) { return a->displayId < b->displayId; });
    return groups;
}

// --- Arena.

void Data::addAttackBattleLog(std::unique_ptr<BattleLog> log) {
    // Makes room before the insertion: with 11 logs the oldest, at the back, goes and the new one
    // at the front makes 11 again.
    if (attackBattleLogs.size() >= MAX_ATTACK_BATTLE_LOGS) attackBattleLogs.pop_back();
    attackBattleLogs.insert(attackBattleLogs.begin(), std::move(log));
}

PvpWinCount* Data::findPvpWinCount(int pvpEnemyGroupId) const {
    return findRecord(pvpWinCounts, [=](const PvpWinCount& wins) { return wins.pvpEnemyGroupId == pvpEnemyGroupId; });
}

// Strength is 1 when the player has no win record for the group or no condition fits the win
// count. Otherwise the condition row found for that count decides.
int Data::getPvpEnemyStrength(const master::PvpEnemyGroup* group) const {
    const PvpWinCount* wins = findPvpWinCount(group->pvpEnemyGroupId);
    if (!wins) return 1;
    const master::PvpEnemyGroupCondition* condition =
        rules().findPvpEnemyGroupConditionWithWinCount(group->pvpEnemyGroupId, wins->winCount);
    return condition ? condition->pvpEnemyStrength : 1;
}

// The area to be cleared depends on the group's present strength, so it can change as wins add up.
// Without a condition row for that strength the group stays closed.
bool Data::isReleasedPvpEnemyGroup(const master::PvpEnemyGroup* group) const {
    const master::PvpEnemyGroupCondition* condition =
        rules().findPvpEnemyGroupCondition(group->pvpEnemyGroupId, getPvpEnemyStrength(group));
    return condition && isAreaCleared(condition->conditionQuestAreaId);
}

// Gives a rate only when there is exactly one; with none or several the result is null, so callers
// must check it.
PvpRate* Data::getUserPvpRate() const { return pvpRates.size() == 1 ? pvpRates.front().get() : nullptr; }

}  // namespace talvek::parameter::user
