#pragma once

#include <memory>
#include <vector>

#include "app/parameter/user/Rune.h"
#include "app/parameter/user/SortDir.h"

namespace talvek::parameter::user {

// Runes in an order. A copy of the list shares the runes.
class RunePtrList : public std::vector<std::shared_ptr<Rune>> {
public:
    enum class SortType { UserRuneId, PlusCount, Rarity };

    using std::vector<std::shared_ptr<Rune>>::vector;

    void addRune(std::shared_ptr<Rune> rune);
    // By its id.
    void deleteRune(const Rune* rune);
    void removeRune(int64_t userRuneId);

    // Without the runes that are equipped.
    RunePtrList getFilteredList(master::RuneType type) const;
    RunePtrList getFilteredListPosition(int position) const;
    // Runes of equal keys keep their order, so a second key is sorted by first.
    void sort(SortType type, SortDir dir);
};

}  // namespace talvek::parameter::user
