/*
 * Builds a slider from two header pictures and hangs it on a holder as a plain gauge.
 */
#include "app/parts/common/Gauge.h"

#include "engine/widget/ControlSlider.h"
#include "lib/Assert.h"

namespace talvek::parts {

engine::ControlSlider* addHeaderGauge(engine::SceneNode* holder, const std::string& background, const std::string& bar) {
    if (!ASSERTED(holder)) return nullptr;
    const std::string folder = "2d/common/header/";
    auto* const gauge =
        engine::ControlSlider::create(folder + background + ".png", folder + bar + ".png", "2d/common/ui_dummy.png");
    gauge->setAnchor({0, 0.5f});
    // A slider would otherwise follow the player's finger; here only the code moves it.
    gauge->setEnabled(false);
    holder->addChild(gauge);
    return gauge;
}

}  // namespace talvek::parts
