#pragma once

#include <functional>

#include "app/parts/BuilderPart.h"
#include "engine/layout/NodeLoadedListener.h"
#include "engine/widget/ControlSlider.h"
#include "lib/AssetBundle/AssetBundle.h"
#include "lib/ProgressiveNumber.h"

namespace talvek::parts {

// Follows the download of assets by itself, gliding from one value to the next.
class BigDownloadGauge : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "BigDownloadGauge";

    static BigDownloadGauge* create();
    // The callback is called once, when the player has seen for a moment that all is there.
    void schedule(AssetBundle* bundle, std::function<void()> callback);
    AssetBundle* getBundle() const { return _bundle; }
    // From 0 to 1.
    void set(float value);

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
    void update(float seconds) override;

private:
    RefPtr<ControlSlider> _slider;
    RefPtr<AssetBundle> _bundle;
    std::function<void()> _callback;
    ProgressiveNumber<float> _shownProgress;
    float _finishedFor = 0;
};

// A small one for a corner of the screen. Its owner sets the value.
class TinyDownloadGauge : public BuilderPart {
public:
    static TinyDownloadGauge* create() { return make<TinyDownloadGauge>(); }
    bool init() override;
    // From 0 to 1. It says 100% only when all is there.
    void set(float value);

private:
    RefPtr<ControlSlider> _slider;
};

}  // namespace talvek::parts
