#pragma once

#include "app/parameter/user/Possessions.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// Tells about an item that the player has in a produce run.
class PopupProduceItemDetail : public PopupFrame {
public:
    bool init() override;
    void setItem(const parameter::user::Item* item);
};

}  // namespace talvek::parts
