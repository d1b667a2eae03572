#pragma once

#include <utility>
#include <vector>

#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace engine {
class ClipNode;
class NineSliceSprite;
}  // namespace engine

namespace talvek::parts {

// A gauge whose colour tells how full it is. It begins at its position and reaches to the right.
class HpGauge : public SceneNode {
public:
    // Each is shown up to a share of the maximum, the lowest first. The second is the blinking light on the first.
    using Bars = std::vector<std::pair<float, NineSliceSprite*>>;

    static HpGauge* create() { return make<HpGauge>(); }

    void setup(Bars&& bars, NineSliceSprite* background);
    void setMaxValue(float value) { _maxValue = value; }
    // Above 1 the gauge is longer.
    void setMaxRate(float rate);
    // A change makes a sound.
    void setCurrentValue(float value, bool animated);

    void updateVisible();
    void checkVisibleBar();
    void update(float seconds) override;

private:
    float _currentValue = 0, _maxValue = 0;
    float _maxRate = 1;
    bool _isAnimating = false;
    NineSliceSprite* _bg = nullptr;
    ClipNode* _clip = nullptr;
    Bars _barList;
};

}  // namespace talvek::parts
