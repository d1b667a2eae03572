#pragma once

#include <functional>
#include <vector>

#include "app/parameter/user/SortAlgorithm.h"
#include "engine/base/RefCounted.h"
#include "lib/Names.h"

namespace talvek::parts {

// The order in which the player wants a list of characters, kept between launches.
class CharacterSortChoice {
public:
    using Order = parameter::user::EventCharacterSortOrder;

    // Reads it from the keys that begin so.
    CharacterSortChoice(std::string keyPrefix, Order usual);

    Order order;
    parameter::user::SortDir direction;

    std::string getText() const;
    // Offers these orders. The choice is stored before the owner, which has to hold this, is told.
    void ask(RefCounted* owner, const std::vector<Order>& offered, std::function<void()> onChosen);

private:
    std::string _keyPrefix;
};

}  // namespace talvek::parts
