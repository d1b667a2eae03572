#pragma once

#include "app/parameter/user/FollowUser.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// Asks whether to follow a player. The owner gives the right button what "yes" does.
class PopupAddFollow : public PopupFrame {
public:
    bool init() override;
    void setUser(const parameter::user::FollowUser* user);
};

}  // namespace talvek::parts
