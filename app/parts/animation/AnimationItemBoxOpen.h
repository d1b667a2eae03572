#pragma once

#include <functional>

#include "app/parts/BuilderPart.h"

namespace talvek::parameter::user {
class Reward;
}

namespace talvek::parts {

// A box that opens in front of everything, in the middle of the screen. Nothing else can be touched until then.
class AnimationItemBoxOpen : public BuilderPart {
public:
    // Nothing of the reward is shown. `done` is called before the box goes.
    static AnimationItemBoxOpen* create(const parameter::user::Reward* reward, std::function<void()> done);
    using BuilderPart::init;
    bool init(const parameter::user::Reward* reward, std::function<void()> done);
    void onEnter() override;

private:
    const parameter::user::Reward* _reward = nullptr;
    std::function<void()> _done;
};

}  // namespace talvek::parts
