#pragma once

#include <functional>

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

class CellNamed;

// The content of a popup: the two ways to bring the account to another device.
class AccountShiftContainer : public BuilderPart {
public:
    static AccountShiftContainer* create() { return make<AccountShiftContainer>(); }
    bool init() override;
    // Called when an account has moved to this device.
    void setCompleteCallback(std::function<void()> done);

private:
    CellNamed* _codeCell = nullptr;
    CellNamed* _snsCell = nullptr;
};

}  // namespace talvek::parts
