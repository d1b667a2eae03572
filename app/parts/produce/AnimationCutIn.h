#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// One to five characters rush through the middle of the screen. A tap skips it.
class AnimationCutIn : public BuilderPart {
public:
    static AnimationCutIn* create() { return make<AnimationCutIn>(); }
    bool init() override;
    void runAnimation(const std::vector<std::string>& images, std::function<void()> done);

private:
    void selectSprite(const std::vector<std::string>& images);
    void finish();
    std::function<void()> _done;
};

}  // namespace talvek::parts
