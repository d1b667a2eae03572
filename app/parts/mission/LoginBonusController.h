#pragma once

#include <functional>
#include <memory>

#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace talvek::parts {

// Planned: shows today's login bonuses, one popup after another.
class LoginBonusController {
public:
    static std::unique_ptr<LoginBonusController> create(SceneNode* /*parent*/, const std::function<void()>& onFinished) {
        call(onFinished);
        return std::make_unique<LoginBonusController>();
    }
};

}  // namespace talvek::parts
