#pragma once

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// The content of a popup: the two ways to bring the account to another device.
class AccountShiftContainer : public BuilderPart {
public:
    static AccountShiftContainer* create() { return make<AccountShiftContainer>(); }
    bool init() override;
};

}  // namespace talvek::parts
