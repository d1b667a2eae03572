/*
 * Sorts the server's flat list of goods into the shop's tabs and places those tabs on the strip.
 * splitIntoTabs takes over the entries, drops expired goods and unsuitable trainer skills, sorts
 * each tab and leaves out the empty ones. The order of the types in one table governs both the
 * order of the tabs and the places that getTabPlace computes.
 */
#include "app/parts/shop/ShopTabs.h"

#include <algorithm>
#include <tuple>
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/shop/GoodsState.h"
#include "lib/Assert.h"
#include "lib/UnixTime.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;
using master::ShopType;
using Entry = std::unique_ptr<api::ShopInfoResponse>;

// A shop type must be listed here to get a tab. For others indexOf returns the table's size, and
// splitIntoTabs skips their goods.
constexpr ShopType ORDER[] = {ShopType::DEFAULT,       ShopType::GEM, ShopType::COIN,
                              ShopType::TRAINER_SKILL, ShopType::PVP, ShopType::ENERGY};

size_t indexOf(ShopType type) { return std::find(std::begin(ORDER), std::end(ORDER), type) - std::begin(ORDER); }

// Whether an entry gives its tab the sale badge. In the DEFAULT shop a sale type alone isn't
// enough: the remaining count must be 0 and no time be left until the reset.
bool marksTab(const api::ShopInfoResponse& entry) {
    const master::Goods& goods = *entry.goods;
    if (goods.shopType != ShopType::DEFAULT) return goods.isSale();
    return goods.saleType != master::SaleType::NONE && goods.remainingCount == 0 && getSecondsUntilReset(entry) <= 0;
}

// An unknown skill is offered at level 1. One known at level 3 is offered at level 4, and its
// maximum level passes as well, whatever level is known.
bool isOffered(const master::TrainerSkill& skill) {
    const auto* const known = player().findTrainerSkill(skill.trainerSkillType, skill.trainerSkillKey);
    if (!known) return skill.level == 1;
    return skill.level == known->level + 1 || rules().isMaxLevelTrainerSkill(&skill);
}

// Of each skill the lowest level stays.
void addSkill(ShopTab& tab, Entry entry, const master::TrainerSkill& skill) {
    // If levels 4 and 10 of a skill both pass isOffered, 4 takes the place of 10 or keeps it,
    // whichever comes first. At equal levels the later entry wins.
    for (Entry& other : tab.entries) {
        const master::TrainerSkill* const listed = other->goods->getTrainerSkill();
        if (!listed || listed->trainerSkillType != skill.trainerSkillType || listed->trainerSkillKey != skill.trainerSkillKey)
            continue;
        if (skill.level <= listed->level) other = std::move(entry);
        return;
    }
    tab.entries.push_back(std::move(entry));
}

// Skills at their maximum level go last, then the lower displayId leads. The goodsId of a and b
// are swapped on purpose of order: with equal displayId, goods 9 come before goods 7.
bool comesBefore(const Entry& a, const Entry& b) {
    return std::tuple(a->hasMaxLevelTrainerSkill(), a->goods->displayId, b->goods->goodsId) <
           std::tuple(b->hasMaxLevelTrainerSkill(), b->goods->displayId, a->goods->goodsId);
}

}  // namespace

std::vector<ShopTab> splitIntoTabs(std::list<Entry>&& entries) {
    ShopTab all[std::size(ORDER)];
    for (Entry& entry : entries) {
        const master::Goods& goods = *entry->goods;
        // Goods without an end stay, and so do those that end in this very second.
        if (goods.remainingTermEnd && *goods.remainingTermEnd < UnixTime::getInstance()->getUnixTime()) continue;
        const size_t index = indexOf(goods.shopType);
        if (!ASSERTED(index < std::size(ORDER))) continue;

        ShopTab& tab = all[index];
        tab.shopType = goods.shopType;
        // When several entries mark the tab, the last one in the list sets the badge.
        if (marksTab(*entry)) tab.saleType = goods.saleType;
        const master::TrainerSkill* const skill = goods.shopType == ShopType::TRAINER_SKILL ? goods.getTrainerSkill() : nullptr;
        if (!skill)
            tab.entries.push_back(std::move(entry));
        else if (isOffered(*skill))
            addSkill(tab, std::move(entry), *skill);
    }

    std::vector<ShopTab> tabs;
    tabs.reserve(std::size(all));
    for (ShopTab& tab : all) {
        tab.entries.sort(comesBefore);
        if (!tab.entries.empty()) tabs.push_back(std::move(tab));
    }
    return tabs;
}

// With six types the steps are 0.2: GEM is at 0.2 and ENERGY at 1. The remainder puts a type that
// isn't listed at the top instead of beyond the strip.
float getTabPlace(ShopType type) { return float(indexOf(type) % std::size(ORDER)) / (std::size(ORDER) - 1); }

}  // namespace talvek::parts
