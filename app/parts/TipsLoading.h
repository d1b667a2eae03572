#pragma once

#include <functional>
#include <vector>

#include "app/parts/BuilderPart.h"

namespace engine {
class Scene;
}

namespace talvek {
class AssetBundle;
}

namespace talvek::parts {

class BigDownloadGauge;

// A screen to wait on, with tips that a tap pages through. It can show a download and help it over errors.
class TipsLoading : public BuilderPart {
public:
    static TipsLoading* create() { return make<TipsLoading>(); }
    // A scene of its own. The callback is called once, when all assets are there.
    static Scene* createAssetDownloadScene(AssetBundle* bundle, std::function<void()> callback);

    TipsLoading();
    ~TipsLoading() override;
    bool init() override;

    void setDownloadProgress(AssetBundle* bundle, std::function<void()> callback);
    void setVisibleProgress(bool isVisible);
    // Whether the player is told what keeps the download from going on; it tries again when he has read it.
    void correctAssetBundleError(bool isEnabled);
    // The next tip, fading in if it takes time.
    void changeBG(float fadeSeconds);
    void update(float seconds) override;

private:
    BigDownloadGauge* _gauge = nullptr;
    SceneNode* _frontTip = nullptr;
    std::vector<int> _tipOrder;
    size_t _tipIndex = 0;
    bool _correctErrors = false;
};

}  // namespace talvek::parts
