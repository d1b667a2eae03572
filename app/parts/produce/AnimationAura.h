#pragma once

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// The glow round a character. Its owner starts it: `runAnimation(KEY_ANIMATION_START)`.
class AnimationAura : public BuilderPart {
public:
    static constexpr auto KEY_ANIMATION_START = "start";
    static AnimationAura* create() { return make<AnimationAura>(); }
    bool init() override {
        if (!BuilderPart::init("ccbi/parts/produce/animation/SpecialTugCharaEf.ccbi")) return false;
        setVisible(false);
        return true;
    }
};

}  // namespace talvek::parts
