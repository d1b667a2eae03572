#pragma once

#include <functional>
#include <string>

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// Announces that a status of the trainee has reached a new grade.
class AnimationRankUp : public BuilderPart {
public:
    static constexpr auto KEY_ANIMATION_START = "start";
    static AnimationRankUp* create() { return make<AnimationRankUp>(); }
    bool init() override;
    // Grades as in the names of their pictures: "g" to "ss".
    void setRankTexture(const std::string& grade);
    void run(const std::string& grade, std::function<void()> done);
};

}  // namespace talvek::parts
