#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "app/parameter/user/Missions.h"
#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace talvek::parts {

// Shows today's login bonuses, one popup after another, and then forgets them. It lives as long as its popups' parent.
class LoginBonusController {
public:
    static constexpr auto KEY_STATE_MACHINE = "LoginBonusController::KEY_STATEMACHINE";

    static std::unique_ptr<LoginBonusController> create(SceneNode* parent, const std::function<void()>& onFinished);
    ~LoginBonusController();

private:
    using Handler = void (LoginBonusController::*)();
    void init(SceneNode* parent, const std::function<void()>& onFinished);
    // A function that has this handler run in the next frame.
    std::function<void()> goingTo(Handler next) const;

    void stampStateHandlerShortLogin();
    void stampStateHandler();
    void characterEvolutionBonusStateHandler();
    void firstTimeRankBonusStateHandler();
    void finishedStateHandler();

    SceneNode* _parent = nullptr;
    std::function<void()> _onFinished;
    parameter::user::LoginBonus _bonus;
    // Null while a popup is shown. Shared with the popups' callbacks, which may outlive the controller.
    std::shared_ptr<Handler> _handler = std::make_shared<Handler>();
};

}  // namespace talvek::parts
