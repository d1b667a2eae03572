#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "app/parameter/master/ItemTables.h"
#include "app/parameter/user/Rune.h"

namespace talvek::parameter::user {

// Something that the server gave, to be credited with `Data::saveReward`.
class Reward {
public:
    int32_t giftId = 0;
    master::GiftType giftType{};
    int32_t count = 0;
    // The character given, or the one that the item awakens; 0 for none.
    int32_t characterId = 0;
    std::vector<std::shared_ptr<Rune>> runes;
};

}  // namespace talvek::parameter::user
