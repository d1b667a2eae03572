#pragma once

#include "app/parameter/master/BonusTables.h"
#include "app/parameter/master/Goods.h"
#include "app/parameter/master/ItemTables.h"
#include "app/parameter/master/SkillTables.h"
#include "app/parameter/user/Booster.h"
#include "app/parameter/user/RecordList.h"

namespace talvek::parameter::user {

// A stack of an item.
class Item {
public:
    const master::Item* master = nullptr;
    int32_t count = 0;

    void read(const VariantMap& row);
};

// How far the player has come with a step bonus of the shop.
class StepBonus {
public:
    int32_t stepBonusId = 0;
    int32_t step = 0;

    const master::StepBonus* getMaster() const;
};

// Money and items, and what they bought.
class Possessions {
public:
    // Prices in gems take the free ones first.
    int64_t paidGem = 0;
    int64_t freeGem = 0;
    int64_t coin = 0;
    int64_t friendPoint = 0;
    int64_t gvgPoint = 0;
    int64_t pvpPoint = 0;
    int64_t trainerPoint = 0;
    // Real money spent.
    int32_t totalPurchaseAmount = 0;
    int32_t monthlyTotalPurchaseAmount = 0;
    RecordList<Item> items;
    std::vector<Booster> boosters;
    std::vector<const master::TrainerSkill*> trainerSkills;
    RecordList<StepBonus> stepBonuses;

    // The balances that an answer brings with it.
    void setUserMoney(const VariantMap& map);
    bool canUsePrice(master::PriceType type, int amount) const;
    // Adds to the balance, or takes from it if the amount is negative. The headers follow.
    void updatePrice(master::PriceType type, int amount);
    void setPrice(master::PriceType type, int amount);

    Item* findItem(int itemId) const;
    int getItemCount(int itemId) const;
    std::vector<Item*> findItemTypePtrList(master::Item::PurposeType type) const;
    void addItem(int itemId, int count);
    // An empty stack is removed. False when the player has none.
    bool subItem(int itemId, int count);

    Booster* findBooster(master::BoosterType type);
    Booster* findBooster(master::Item::PurposeType purpose);
    // One that the server tells of. If the type runs already, only its end changes.
    void addBooster(int itemId, master::BoosterType type, int64_t startDatetime, int64_t endDatetime);
    // Starts one with an item.
    void boost(const master::Item* item);
    void removeBooster(master::BoosterType type);

    void addTrainerSkill(int trainerSkillId);
    bool hasTrainerSkill(int trainerSkillId) const;
    // The highest level that the player has of it.
    const master::TrainerSkill* findTrainerSkill(master::TrainerSkill::TrainerSkillType type, int key) const;
    bool hasMaxLevelTrainerSkill(master::TrainerSkill::TrainerSkillType type, int key) const;

    void addStepBonus(int stepBonusId, int step);
    const StepBonus* findStepBonus(int stepBonusId) const;
    void clearStepBonus() { stepBonuses.clear(); }

protected:
    static void updateHeader();
};

}  // namespace talvek::parameter::user
