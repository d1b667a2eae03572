#pragma once

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parameter {
class TrainingRainbow;
}

namespace talvek::parts {

// The weather of a run with its four gauges and the two things that full ones buy; under the rainbow, its drops.
class PopupRainbowMiracle : public PopupFrame {
public:
    bool init() override;

    // Only for what the run allows: the popup refuses the rest itself. It stays open.
    Callback _bridgeCallback, _pointCallback;

private:
    void showWeather(const parameter::TrainingRainbow& rainbow);
    void showButtons(const parameter::TrainingRainbow& rainbow);
    void onTappedBridge();
    void onTappedPoint();
};

}  // namespace talvek::parts
