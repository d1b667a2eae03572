#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "app/parameter/user/Missions.h"
#include "lib/cc/OneByOne.h"

namespace talvek::parts {

// Shows today's login bonuses, one popup after another, and then forgets them. It lives as long as its popups' parent.
class LoginBonusController {
public:
    static constexpr auto KEY_STATE_MACHINE = "LoginBonusController::KEY_STATEMACHINE";

    static std::unique_ptr<LoginBonusController> create(SceneNode* parent, const std::function<void()>& onFinished);
    ~LoginBonusController();

private:
    using Done = OneByOne::Done;
    void init(SceneNode* parent, const std::function<void()>& onFinished);

    void stampStateHandlerShortLogin(const Done& done);
    void stampStateHandler(const Done& done);
    void characterEvolutionBonusStateHandler(const Done& done);
    void firstTimeRankBonusStateHandler(const Done& done);
    void finishedStateHandler();

    SceneNode* _parent = nullptr;
    std::function<void()> _onFinished;
    parameter::user::LoginBonus _bonus;
    RefPtr<OneByOne> _steps;
};

}  // namespace talvek::parts
