/*
 * Checks that a RunePtrList sorts stably, leaves runes in use out of its filtered lists and
 * removes by id, with four runes set up by hand and compared as lists of ids.
 */
#include "app/parameter/user/RunePtrList.h"

#include <gtest/gtest.h>

namespace talvek::parameter::user {

using SortType = RunePtrList::SortType;

TEST(RunePtrList, SortsFiltersAndRemoves) {
    // The runes point at these two, so they are declared before the list and outlive it.
    master::Rune common, rare;
    common.rarityType = 1;
    rare.rarityType = 5;
    rare.runeType = master::RuneType::ATTACK;
    RunePtrList runes;
    const auto add = [&](int64_t id, const master::Rune* kind, int32_t plusCount) {
        runes.addRune(std::make_shared<Rune>());
        runes.back()->userRuneId = id;
        runes.back()->master = kind;
        runes.back()->plusCount = plusCount;
        runes.back()->positionNo = Rune::TOP_LEFT;
    };
    add(1, &common, 3);
    add(2, &rare, 9);
    add(3, &common, 1);
    add(4, &rare, 2);
    const auto ids = [](const RunePtrList& list) {
        std::vector<int64_t> found;
        for (const auto& rune : list) found.push_back(rune->userRuneId);
        return found;
    };
    runes.sort(SortType::PlusCount, SortDir::Ascending);
    // The plus count alone gives 3, 4, 1, 2. This second sort has to be stable, so that the rare
    // runes stay as 4, 2 and the common ones as 3, 1.
    runes.sort(SortType::Rarity, SortDir::Descending);
    EXPECT_EQ(ids(runes), std::vector<int64_t>({4, 2, 3, 1}));
    // Rune 2 is now in use and drops out of both filters, while the others keep their sorted
    // order.
    runes[1]->useFlag = true;
    EXPECT_EQ(ids(runes.getFilteredList(master::RuneType::ATTACK)), std::vector<int64_t>({4}));
    EXPECT_EQ(ids(runes.getFilteredListPosition(Rune::TOP_LEFT)), std::vector<int64_t>({4, 3, 1}));
    runes.removeRune(3);
    // Removing an id that is already gone changes nothing.
    runes.removeRune(3);
    EXPECT_EQ(ids(runes), std::vector<int64_t>({4, 2, 1}));
}

}  // namespace talvek::parameter::user
