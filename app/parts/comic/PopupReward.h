#pragma once

#include "app/parameter/master/ItemTables.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// What the player gets for reading a comic to its end.
class PopupReward : public PopupFrame {
public:
    static PopupReward* create(const parameter::master::Reward* reward) { return make<PopupReward>(reward); }
    bool init(const parameter::master::Reward* reward);
};

}  // namespace talvek::parts
