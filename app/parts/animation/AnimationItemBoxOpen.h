#pragma once

#include <functional>

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// A box that opens in front of everything, in the middle of the screen. Nothing else can be touched until then.
class AnimationItemBoxOpen : public BuilderPart {
public:
    // `done` is called before the box goes.
    static AnimationItemBoxOpen* create(std::function<void()> done);
    using BuilderPart::init;
    bool init(std::function<void()> done);
    void onEnter() override;

private:
    std::function<void()> _done;
};

}  // namespace talvek::parts
