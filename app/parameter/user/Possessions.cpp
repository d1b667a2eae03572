/*
 * Keeps the player's balances, item stacks, boosters, skills and step bonuses, and changes them in
 * memory. Most money passes through balanceOf(), which turns a price type into a pointer to the
 * matching field; gems are handled apart because they lie in two fields. updatePrice() and
 * setPrice() finish with an event for the headers, while setUserMoney() sends none. Many records
 * point at rows of the master tables, so those rows have to outlive them.
 */
#include "app/parameter/user/Possessions.h"

#include <algorithm>

#include "app/parameter/SafeMap.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/Events.h"

namespace talvek::parameter::user {

namespace {
// The one balance that a price is taken from; null for gems, which have two, and for what is no money.
int64_t Possessions::*balanceOf(master::PriceType type) {
    switch (type) {
        case master::PriceType::PAID_GEM: return &Possessions::paidGem;
        case master::PriceType::COIN: return &Possessions::coin;
        case master::PriceType::FRIEND_POINT: return &Possessions::friendPoint;
        case master::PriceType::PVP_POINT: return &Possessions::pvpPoint;
        case master::PriceType::GUILD_POINT: return &Possessions::gvgPoint;
        case master::PriceType::TRAINER_POINT: return &Possessions::trainerPoint;
        default: return nullptr;
    }
}
}  // namespace

void Item::read(const VariantMap& row) {
    master = rules().findItemById(master::rowInt(row, "itemId"));
    count = master::rowInt(row, "count");
}

const master::StepBonus* StepBonus::getMaster() const { return rules().findStepBonus(stepBonusId); }

void Possessions::updateHeader() { Engine::getInstance()->dispatcher()->dispatch(event::POSSESSIONS_CHANGED); }

void Possessions::setUserMoney(const VariantMap& map) {
    // The old balance is the default, so a key that the map lacks changes nothing.
    paidGem = getSafeMapI64(map, "pg", paidGem);
    freeGem = getSafeMapI64(map, "fg", freeGem);
    coin = getSafeMapI64(map, "c", coin);
    pvpPoint = getSafeMapI64(map, "pp", pvpPoint);
    trainerPoint = getSafeMapI64(map, "tp", trainerPoint);
}

bool Possessions::canUsePrice(master::PriceType type, int amount) const {
    if (type == master::PriceType::GEM) return paidGem + freeGem >= amount;
    const auto balance = balanceOf(type);
    // The balance is tested first, so a type without one is refused before the null pointer is
    // used.
    return ASSERTED(balance) && this->*balance >= amount;
}

void Possessions::updatePrice(master::PriceType type, int amount) {
    if (type == master::PriceType::GEM) {
        // With 30 free and 100 paid gems, -50 brings the free ones to -20; these are set to 0 and
        // the -20 goes to the paid ones, leaving 80. The paid balance isn't clamped, so
        // canUsePrice() belongs before any spending.
        freeGem += amount;
        // What the free ones don't cover.
        if (freeGem < 0) paidGem += std::exchange(freeGem, 0);
    } else if (const auto balance = balanceOf(type)) {
        this->*balance += amount;
    }
    updateHeader();
}

void Possessions::setPrice(master::PriceType type, int amount) {
    // For gems only the free balance is overwritten; the paid one stays as it is.
    const auto balance = type == master::PriceType::GEM ? &Possessions::freeGem : balanceOf(type);
    if (balance) this->*balance = amount;
    updateHeader();
}

Item* Possessions::findItem(int itemId) const {
    // Stacks with a null master, whose id the rules didn't know, are passed over.
    return findRecord(items, [=](const Item& item) { return item.master && item.master->itemId == itemId; });
}

int Possessions::getItemCount(int itemId) const {
    const Item* item = findItem(itemId);
    return item ? item->count : 0;
}

std::vector<Item*> Possessions::findItemTypePtrList(master::Item::PurposeType type) const {
    std::vector<Item*> found;
    for (const auto& item : items)
        if (item->master && item->master->purposeType == type) found.push_back(item.get());
    return found;
}

// The sum is made in 64 bits so that it can't overflow before it is capped: with a maximum of 99,
// a stack of 95 plus 10 becomes 99.
void Possessions::addItem(int itemId, int count) {
    Item* item = findItem(itemId);
    if (!item) {
        const master::Item* master = rules().findItemById(itemId);
        if (!ASSERTED(master)) return;
        item = items.emplace_back(std::make_unique<Item>()).get();
        item->master = master;
    }
    // What is beyond the limit the server drops, too.
    item->count = int(std::min(int64_t(item->count) + count, int64_t(item->master->maxCount)));
}

bool Possessions::subItem(int itemId, int count) {
    Item* item = findItem(itemId);
    if (!item) return false;
    item->count -= count;
    // Taking more than there is empties the stack: 3 less 5 is -2, which is below 1. Pointers to
    // the item must not be used after this.
    if (item->count < 1) removeRecord(items, item);
    return true;
}

Booster* Possessions::findBooster(master::BoosterType type) {
    const auto found =
        std::find_if(boosters.begin(), boosters.end(), [=](const Booster& booster) { return booster.boosterType == type; });
    // Points into the vector, so adding or removing a booster can make it invalid.
    return found != boosters.end() ? &*found : nullptr;
}

Booster* Possessions::findBooster(master::Item::PurposeType purpose) {
    return findBooster(Booster::convertPurposeTypeToBoosterType(purpose));
}

void Possessions::addBooster(int itemId, master::BoosterType type, int64_t startDatetime, int64_t endDatetime) {
    if (Booster* booster = findBooster(type)) {
        // The item and the start of the running booster are kept.
        booster->endDatetime = endDatetime;
        return;
    }
    boosters.push_back({type, rules().findItemById(itemId), startDatetime, endDatetime});
}

void Possessions::boost(const master::Item* item) {
    const master::BoosterType type = Booster::convertPurposeTypeToBoosterType(item->purposeType);
    Booster* booster = findBooster(type);
    // A running one of the same type is reused. addBooster() looks for the type as well, so
    // neither makes a second entry for it.
    if (!booster) booster = &boosters.emplace_back(Booster{type, nullptr, 0, 0});
    booster->item = item;
    booster->fixBoostTime();
}

void Possessions::removeBooster(master::BoosterType type) {
    // The elements lie in one block, so the distance from data() is the index to erase.
    if (const Booster* booster = findBooster(type)) boosters.erase(boosters.begin() + (booster - boosters.data()));
}

void Possessions::addTrainerSkill(int trainerSkillId) {
    const master::TrainerSkill* skill = rules().findTrainerSkill(trainerSkillId);
    // No null is added here, which the searches below rely on when they read each skill.
    if (ASSERTED(skill)) trainerSkills.push_back(skill);
}

bool Possessions::hasTrainerSkill(int trainerSkillId) const {
    return std::any_of(trainerSkills.begin(), trainerSkills.end(),
                       [=](const auto* skill) { return skill->trainerSkillId == trainerSkillId; });
}

const master::TrainerSkill* Possessions::findTrainerSkill(master::TrainerSkill::TrainerSkillType type, int key) const {
    const master::TrainerSkill* best = nullptr;
    for (const master::TrainerSkill* skill : trainerSkills) {
        const bool fits = skill->trainerSkillType == type && skill->trainerSkillKey == key;
        // On equal levels the one found first stays.
        if (fits && (!best || skill->level > best->level)) best = skill;
    }
    return best;
}

bool Possessions::hasMaxLevelTrainerSkill(master::TrainerSkill::TrainerSkillType type, int key) const {
    const master::TrainerSkill* skill = findTrainerSkill(type, key);
    return skill && rules().isMaxLevelTrainerSkill(skill);
}

void Possessions::addStepBonus(int stepBonusId, int step) {
    stepBonuses.push_back(std::make_unique<StepBonus>(StepBonus{stepBonusId, step}));
}

const StepBonus* Possessions::findStepBonus(int stepBonusId) const {
    // A bonus that the rules don't have counts as not found, so a caller may use getMaster() on
    // the result.
    return findRecord(stepBonuses, [=](const StepBonus& bonus) { return bonus.stepBonusId == stepBonusId && bonus.getMaster(); });
}

}  // namespace talvek::parameter::user
