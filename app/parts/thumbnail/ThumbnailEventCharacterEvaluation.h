#pragma once

#include <functional>

#include "app/parts/novel/CharacterAnimation.h"
#include "app/parts/thumbnail/ThumbnailBase.h"

namespace talvek::parameter::user {
class AcquaintanceCharacter;
}

namespace talvek::parts {

class GaugeAcquaintanceEvaluation;

// Somebody whom the main character met in a run, and what they think of each other. Only to look at.
class ThumbnailEventCharacterEvaluation : public ThumbnailBase {
public:
    static constexpr auto KEY_CLASS_NAME = "ThumbnailEventCharacterEvaluation";
    using AcquaintanceCharacter = parameter::user::AcquaintanceCharacter;

    static ThumbnailEventCharacterEvaluation* create();
    void setCharacter(const AcquaintanceCharacter* character, int value);
    void animateGauge();
    void onEnter() override { BuilderNode::onEnter(); }

private:
    GaugeAcquaintanceEvaluation* _gauge = nullptr;
};

}  // namespace talvek::parts
