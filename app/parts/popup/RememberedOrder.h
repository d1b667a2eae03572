#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/parameter/user/SortAlgorithm.h"
#include "engine/base/RefCounted.h"
#include "lib/Names.h"

namespace talvek::parts {

// How the player wants a list to be sorted, kept between launches.
//
//     FighterOrder _order{"TeamList::KEY_SORT_ORDER", "TeamList::KEY_SORT_DIR"};
//     setHandler("sort", [this] { _order.ask(this, [this] { sort(); }); });
template <class Key>
class RememberedOrder {
public:
    using SortDir = parameter::user::SortDir;

    // Reads what is stored under these names, which have to outlive it.
    RememberedOrder(const char* keyName, const char* directionName, Key usual = {});
    // Stores nothing: the list always opens so.
    RememberedOrder(Key key, SortDir direction) : key(key), direction(direction) {}

    Key key;
    SortDir direction;

    // As the screens name it.
    std::string getCaption() const;
    // Offers what most lists of this kind do, or these. The choice is stored before the owner, which has to hold this, is told.
    void ask(RefCounted* owner, std::function<void()> onChosen, const std::vector<Key>& offered = {});

private:
    const char* _keyName = nullptr;
    const char* _directionName = nullptr;
};

using CharacterOrder = RememberedOrder<parameter::user::EventCharacterSortOrder>;
using FighterOrder = RememberedOrder<parameter::user::BattleCharacterSortOrder>;
using RuneOrder = RememberedOrder<parameter::user::RuneSortOrder>;

}  // namespace talvek::parts
