/*
 * Pages tip pictures through two sprites while the gauge follows a download. A tap runs
 * `changeBG`, which swaps the sprites and takes the next picture of a shuffled order. `update`
 * asks the gauge for its bundle and looks for errors; on finding one it stops looking, shows a
 * message, and once that is answered retries and looks again.
 */
#include "app/parts/TipsLoading.h"

#include <algorithm>
#include <numeric>

#include "app/parts/cell/TapListener.h"
#include "app/parts/download/DownloadGauge.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "engine/action/Actions.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "lib/Audio.h"
#include "lib/Localized.h"
#include "lib/platform/Device.h"
#include "lib/platform/Platform.h"

namespace talvek::parts {

namespace {

constexpr int TIP_COUNT = 4;
constexpr float FADE_SECONDS = 0.111f;
constexpr unsigned long long MEGABYTE = 1024 * 1024;
// Beside the assets themselves.
constexpr unsigned long long SPARE_SPACE = 32 * MEGABYTE;
constexpr auto TEXT_NO_SPACE =
    "디스크 공간이 부족합니다.\n%lluMB의 공간이 필요합니다. 여유 공간을 확보 후, 앱을 재시작해 주세요.";
constexpr auto TEXT_NO_NETWORK = "통신상태가 좋은 곳에서\n재시도해 주세요.";

// What the download waits for; empty when it doesn't.
std::string problemOf(const AssetBundle& bundle) {
    const unsigned long long missing = bundle._requiredFreeSpace;
    // Lack of space goes before network trouble. The message asks for the missing bytes plus the
    // spare: 100 MB missing gives 132, and storage errors with nothing missing give 32.
    if (missing > 0 || bundle.getStorageErrorCount() > 0) return format(TEXT_NO_SPACE, (missing + SPARE_SPACE) / MEGABYTE);
    return bundle.getNetworkErrorCount() > 0 ? TEXT_NO_NETWORK : "";
}

}  // namespace

// Tied to the object's life, not to its time on stage; the destructor lets the screen sleep again.
TipsLoading::TipsLoading() { Platform::getInstance()->device()->setKeepScreenEnabled(true); }

TipsLoading::~TipsLoading() { Platform::getInstance()->device()->setKeepScreenEnabled(false); }

Scene* TipsLoading::createAssetDownloadScene(AssetBundle* bundle, std::function<void()> callback) {
    Audio::getInstance()->playBGM("sound/bgm/bgm_mypage_01", 0.5f);
    auto* const tips = create();
    if (!tips) return nullptr;
    tips->setDownloadProgress(bundle, std::move(callback));
    tips->correctAssetBundleError(true);
    Scene* const scene = Scene::create();
    scene->addChild(tips);
    return scene;
}

bool TipsLoading::init() {
    if (!BuilderPart::init("ccbi/parts/common/TipsLoading.ccbi")) return false;
    _gauge = layout()->getVariableAs<BigDownloadGauge*>("_downloadGaugeBig");
    _frontTip = layout()->getVariable("sprite1");
    // `changeBG` uses both sprites untested, so a layout without either is refused here.
    if (!ASSERTED(_gauge) || !ASSERTED(_frontTip) || !ASSERTED(layout()->getVariable("sprite2"))) return false;

    // In any order, but the first tip first.
    _tipOrder.resize(TIP_COUNT);
    std::iota(_tipOrder.begin(), _tipOrder.end(), 1);
    // The shuffle leaves the first place alone. With 1, 3, 4, 2 the screen opens on 1, three taps
    // show 3, 4 and 2, and the fourth comes back to 1; the order isn't shuffled again.
    std::shuffle(_tipOrder.begin() + 1, _tipOrder.end(), randomGenerator());
    changeBG(0);

    addScreenTapListener(this, [this] {
        Audio::getInstance()->playSE("se_1001");
        changeBG(FADE_SECONDS);
    });
    return true;
}

void TipsLoading::changeBG(float fadeSeconds) {
    SceneNode* const back =
        std::exchange(_frontTip, layout()->getVariable(_frontTip->getName() == "sprite1" ? "sprite2" : "sprite1"));
    // A tap may come in the middle of a fade, so both sprites are first put back to full opacity.
    // The comparison gives 1 for the front and 0 for the back.
    for (SceneNode* const tip : {back, _frontTip}) {
        tip->stopActions();
        tip->setOpacity(255);
        tip->setLocalZOrder(tip == _frontTip);
    }
    if (fadeSeconds > 0) {
        _frontTip->setOpacity(0);
        _frontTip->runAction(FadeIn::create(fadeSeconds));
    }
    const std::string picture = format("2d/common/11_tips/common_tips_bg_%02d.png", _tipOrder[_tipIndex]);
    // Only the front gets a new picture; the back keeps the last tip, which shows through during
    // the fade.
    layout()->setSpriteTexture(_frontTip->getName().c_str(), picture);
    _tipIndex = (_tipIndex + 1) % _tipOrder.size();
}

void TipsLoading::setDownloadProgress(AssetBundle* bundle, std::function<void()> callback) {
    _gauge->schedule(bundle, std::move(callback));
}

void TipsLoading::setVisibleProgress(bool isVisible) { _gauge->setVisible(isVisible); }

void TipsLoading::correctAssetBundleError(bool isEnabled) {
    _correctErrors = isEnabled;
    if (isEnabled) startUpdate();
}

void TipsLoading::update(float) {
    const RefPtr<AssetBundle> bundle = _gauge->getBundle();
    if (!_correctErrors || !bundle) return;
    const std::string problem = problemOf(*bundle);
    if (problem.empty()) return;
    // One message at a time.
    _correctErrors = false;
    // The message may outlast this screen. It holds the bundle itself, so the retry still happens,
    // while watching resumes only if the screen is alive.
    const auto watchAgain = whileAlive(this, [this] { correctAssetBundleError(true); });
    PopupUtil::showTextPopup(localized(Localized::CONFIRM), problem, [bundle, watchAgain] {
        bundle->retry();
        watchAgain();
    });
}

}  // namespace talvek::parts
