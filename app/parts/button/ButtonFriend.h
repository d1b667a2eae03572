#pragma once

#include "app/parts/button/CommonButton.h"

namespace talvek::parts {

// The button of a row in the friend list: follow, stop following, invite.
class ButtonFriend : public CommonButton {
public:
    static constexpr auto KEY_CLASS_NAME = "ButtonFriend";
    static constexpr auto LAYOUT_FILE_PATH = "ccbi/parts/common/btn/ButtonFriend.ccbi";
};

}  // namespace talvek::parts
