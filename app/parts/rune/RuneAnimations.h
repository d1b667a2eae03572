#pragma once

#include <functional>

#include "app/parameter/user/Rune.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// Makes the slot of a rune blink.
class AnimationBlinkRune : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "AnimationBlinkRune";

    static AnimationBlinkRune* create();
    void run(const parameter::user::Rune* rune);
};

// Shows on a rune how its enhancement went.
class AnimationEnhanceRune : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "AnimationEnhanceRune";

    static AnimationEnhanceRune* create();
    void setUserRune(const parameter::user::Rune* rune);
    void run(bool success, std::function<void()> finished);
};

}  // namespace talvek::parts
