#pragma once

#include "app/parameter/user/ProduceCharacter.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// The player got a character to raise. One that the player has already grows by an awakening instead, and brings the item
// for it.
class PopupGetProduceCharacter : public PopupFrame {
public:
    static PopupGetProduceCharacter* create() { return make<PopupGetProduceCharacter>(); }
    bool init() override;
    // As it is now.
    void setProduceCharacter(const parameter::user::ProduceCharacter* character);
};

}  // namespace talvek::parts
