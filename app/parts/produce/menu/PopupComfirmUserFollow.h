#pragma once

#include <memory>

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parameter::user {
class FollowUser;
}

namespace talvek::parts {

// Another player's card, with the question whether to follow. The owner gives the buttons what they do.
class PopupComfirmUserFollow : public PopupFrame {
public:
    bool init() override;
    void initUserData(std::shared_ptr<parameter::user::FollowUser> user);

private:
    void showLeaders();

    std::shared_ptr<parameter::user::FollowUser> _user;
};

}  // namespace talvek::parts
