#pragma once

#include "engine/layout/NodeLoadedListener.h"
#include "lib/ProgressiveNumber.h"
#include "lib/cc/BuilderNode.h"

namespace engine {
class Sprite;
}

namespace talvek::parameter::user {
class AcquaintanceCharacter;
}

namespace talvek::parts {

// What somebody thinks of the main character, in the colour of that rank.
class GaugeAcquaintanceEvaluation : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "GaugeAcquaintanceEvaluation";

    static GaugeAcquaintanceEvaluation* create();

    void setRate(float rate);
    // What was just gained is left out until `animate`.
    void setData(const parameter::user::AcquaintanceCharacter* character, int gained);
    void animate() { startUpdate(); }

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
    void update(float seconds) override;

private:
    SceneNode* _back = nullptr;
    Sprite* _bar = nullptr;
    ProgressiveNumber<float> _rate;
};

}  // namespace talvek::parts
