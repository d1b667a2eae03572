/*
 * Keeps the player's runes in order and picks out those free to equip. Filtering builds a new list
 * of shared pointers, while removing and sorting change the list itself.
 */
#include "app/parameter/user/RunePtrList.h"

#include <algorithm>

namespace talvek::parameter::user {

namespace {
template <class Test>
RunePtrList copyUnused(const RunePtrList& runes, Test test) {
    RunePtrList copied;
    for (const auto& rune : runes)
        if (!rune->useFlag && test(*rune)) copied.addRune(rune);
    return copied;
}

// As a float: ids that differ only beyond its precision are equal, and keep their order.
float sortKey(const Rune& rune, RunePtrList::SortType type) {
    // A float holds whole numbers exactly up to 16777216, so ids 16777216 and 16777217 tie here.
    switch (type) {
        case RunePtrList::SortType::UserRuneId: return float(rune.userRuneId);
        case RunePtrList::SortType::PlusCount: return float(rune.plusCount);
        case RunePtrList::SortType::Rarity: return float(rune.master ? rune.master->rarityType : 0);
    }
    return 0;
}
}  // namespace

void RunePtrList::addRune(std::shared_ptr<Rune> rune) { push_back(std::move(rune)); }

void RunePtrList::deleteRune(const Rune* rune) { removeRune(rune->userRuneId); }

void RunePtrList::removeRune(int64_t userRuneId) {
    // Only the first match goes; an unknown id changes nothing.
    const auto found = std::find_if(begin(), end(), [=](const auto& rune) { return rune->userRuneId == userRuneId; });
    if (found != end()) erase(found);
}

RunePtrList RunePtrList::getFilteredList(master::RuneType type) const {
    // A rune without a master matches no type.
    return copyUnused(*this, [=](const Rune& rune) { return rune.master && rune.master->runeType == type; });
}

RunePtrList RunePtrList::getFilteredListPosition(int position) const {
    return copyUnused(*this, [=](const Rune& rune) { return rune.positionNo == position; });
}

void RunePtrList::sort(SortType type, SortDir dir) {
    std::stable_sort(begin(), end(), [=](const auto& a, const auto& b) {
        const float first = sortKey(*a, type), second = sortKey(*b, type);
        // Each direction has its own strict comparison. Negating the ascending one would call
        // equal runes ordered both ways, which `stable_sort` forbids.
        return dir == SortDir::Ascending ? first < second : first > second;
    });
}

}  // namespace talvek::parameter::user
