/*
 * Gathers what the stages of an area drop and sorts it into the lists that the drop popups show.
 * findDrops() walks the stages and their rewards and looks up the rune or fragment behind each
 * reward; the four find functions go over its result, each with its own rules for duplicates,
 * coins and order. The lists hold bare pointers and no copies, so the records they come from must
 * outlive them.
 */
#include "app/parts/quest/drop/QuestDrops.h"

#include <algorithm>
#include <set>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"

namespace talvek::parts::quest_drops {

namespace {

namespace master = parameter::master;
using master::GiftType;
using parameter::DifficultyType;

struct Drop {
    int stageId;
    const master::Reward* reward;
    // Of the reward: at most one of these is set.
    const master::Rune* rune;
    const master::CharacterAwaken* fragment;

    // Also one that the tables lack.
    bool isRune() const { return reward->giftType == GiftType::RUNE; }
};

std::vector<Drop> findDrops(int questAreaId, DifficultyType difficulty) {
    std::vector<Drop> drops;
    for (const master::QuestStage* stage : rules().findQuestStagePtrList(questAreaId, difficulty)) {
        for (const master::Reward* reward : rules().findQuestStageRewards(stage)) {
            // A rune that the tables lack leaves both pointers null, just like a plain item. That
            // is why isRune() asks for the gift type: a test of the rune pointer alone would list
            // such a reward among the items.
            if (reward->giftType == GiftType::RUNE)
                drops.push_back({stage->stageId, reward, rules().findRuneById(reward->giftId), nullptr});
            else
                drops.push_back({stage->stageId, reward, nullptr, reward->getCharacterAwaken()});
        }
    }
    return drops;
}

template <class Record>
void addOnce(std::vector<const Record*>& records, const Record* record) {
    // Compares addresses, so only the very same record counts as a duplicate; two rewards that
    // give the same item both stay. The search keeps the order in which the records were first
    // met.
    if (std::find(records.begin(), records.end(), record) == records.end()) records.push_back(record);
}

// The rows of a table lie side by side, so their addresses tell their order.
void sortByTable(Rewards& rewards) { std::sort(rewards.begin(), rewards.end()); }

Runes firstRuneOfEachType(const std::vector<Drop>& drops) {
    std::map<master::RuneType, const master::Rune*> byType;
    // emplace() leaves an existing entry alone, so the first rune of a type wins: if stages 1 and
    // 4 drop the same type, the rune of stage 1 is kept. The map then yields them by type.
    for (const Drop& drop : drops)
        if (drop.rune) byType.emplace(drop.rune->runeType, drop.rune);
    Runes runes;
    for (const auto& [type, rune] : byType) runes.push_back(rune);
    return runes;
}

void widen(Band& band, int rarity) {
    // An empty band starts from the rarity itself, not from 0. Rarities 3, 5 and 4 in turn give 3
    // to 3, then 3 to 5, and then no change.
    const Band::Rarities before = band.rarities.value_or(Band::Rarities{rarity, rarity});
    band.rarities = Band::Rarities{std::min(before.lowest, rarity), std::max(before.highest, rarity)};
}

}  // namespace

Normal findNormal(int questAreaId, DifficultyType difficulty) {
    Normal found;
    for (const Drop& drop : findDrops(questAreaId, difficulty)) {
        if (drop.isRune())
            found.hasRunes = true;
        else if (drop.fragment)
            addOnce(found.fragments, drop.fragment);
        else
            addOnce(found.items, drop.reward);
    }
    sortByTable(found.items);
    return found;
}

RuneSlots findRuneSlots(int questAreaId, DifficultyType difficulty) {
    RuneSlots found;
    for (const Drop& drop : findDrops(questAreaId, difficulty)) {
        // The first rune of a stage is kept; a later one ends in this branch too and is dropped by
        // emplace(), so it can't slip in among the items.
        if (drop.rune)
            found.runeOfStage.emplace(drop.stageId, drop.rune);
        else if (drop.isRune() || drop.reward->giftType == GiftType::COIN)
            continue;
        else if (drop.fragment)
            addOnce(found.fragments, drop.fragment);
        else
            addOnce(found.items, drop.reward);
    }
    return found;
}

Event findEvent(int questAreaId) {
    const std::vector<Drop> drops = findDrops(questAreaId, DifficultyType::NORMAL);
    Rewards items;
    for (const Drop& drop : drops)
        if (!drop.isRune()) items.push_back(drop.reward);
    // Sorted before the groups are thinned out, so a group is stood for by its earliest row in the
    // table, whichever stage named it. The same reward met twice also falls away there, as its
    // group is already taken.
    sortByTable(items);

    Event found;
    std::set<int64_t> groups;
    for (const master::Reward* item : items)
        if (groups.insert(item->rewardGroupId).second) found.items.push_back(item);
    found.runes = firstRuneOfEachType(drops);
    return found;
}

Extra findExtra(int questAreaId) {
    const std::vector<Drop> drops = findDrops(questAreaId, DifficultyType::NORMAL);
    Extra found;
    for (const Drop& drop : drops) {
        if (drop.fragment) found.fragments.push_back(drop.fragment);
        if (!drop.rune) continue;
        // The bands cover stages 1 to 2, 3 to 4 and 5 to 8. A rune of stage 6 widens the third,
        // and one of stage 9 would widen none but could still appear in the list of types.
        for (Band& band : found.bands)
            if (drop.stageId >= band.firstStage && drop.stageId <= band.lastStage) widen(band, drop.rune->rarityType);
    }
    found.runes = firstRuneOfEachType(drops);
    return found;
}

}  // namespace talvek::parts::quest_drops
