#pragma once

#include <cstdint>

#include "app/parameter/master/ItemTables.h"

namespace talvek::parameter::master {

// Something that a gacha gave. No table brings it: the server's answers do.
class GachaResultInfo {
public:
    GiftType giftType{};
    int32_t giftId = 0;
    int32_t characterId = 0;
};

}  // namespace talvek::parameter::master
