#pragma once

#include <functional>
#include <memory>

#include "app/scene/SceneBase.h"

namespace talvek {

namespace api {
class StartupFlow;
}

namespace scene {

// Stands in for the home when an answer that told of the player's belongings has been lost: brings all data anew, and then
// opens the home as it was asked for. Where that fails for good, the title takes over.
class HomeRefresh : public Base {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;

private:
    std::shared_ptr<api::StartupFlow> _flow;
};

// The rules, the player's data and what greets him at home. Nobody may show any of it until `then` is called; a failure
// goes to the flow's owner.
void downloadPlayer(const std::shared_ptr<api::StartupFlow>& flow, const std::function<void()>& then);

}  // namespace scene
}  // namespace talvek
