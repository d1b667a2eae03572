#pragma once

#include "app/parts/popup/base/PlannedPopup.h"

namespace talvek::parts {

// Planned: asks for the player's birthday before the first purchase.
class PopupRegisterBirthday {
public:
    static PopupFrame* create(const std::function<void()>& onDone) {
        PopupFrame* const popup = make<PlannedPopup>();
        popup->setCloseCallback(onDone);
        return popup;
    }
};

}  // namespace talvek::parts
