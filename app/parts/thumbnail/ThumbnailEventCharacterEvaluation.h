#pragma once

#include <functional>

#include "app/parts/novel/CharacterAnimation.h"
#include "app/parts/thumbnail/ThumbnailBase.h"

namespace talvek::parameter::user {
class AcquaintanceCharacter;
}

namespace talvek::parts {

// Somebody whom the main character met in a run, and what they think of each other. Only to look at.
class ThumbnailEventCharacterEvaluation : public ThumbnailBase {
public:
    static constexpr auto KEY_CLASS_NAME = "ThumbnailEventCharacterEvaluation";
    using AcquaintanceCharacter = parameter::user::AcquaintanceCharacter;

    static ThumbnailEventCharacterEvaluation* create();
    void setCharacter(const AcquaintanceCharacter* character, int value);
    void animateGauge();
    void onEnter() override { BuilderNode::onEnter(); }

    // Shows the gauge of their friendship in this place, rising if wanted. The run's room sets it at launch.
    static std::function<void(SceneNode* place, const AcquaintanceCharacter& character, int value, bool isRising)> s_showGauge;

private:
    void showGauge(bool isRising) const;

    const AcquaintanceCharacter* _character = nullptr;
    int _value = 0;
};

}  // namespace talvek::parts
