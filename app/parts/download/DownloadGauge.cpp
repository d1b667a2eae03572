/*
 * Shows the progress of a download on a slider that fingers cannot move. The big gauge is given a
 * bundle by schedule; its update then polls the progress, glides towards it, and stops and calls
 * back once the bundle has been finished for a while. The tiny gauge has no update of its own and
 * shows what set is given.
 */
#include "app/parts/download/DownloadGauge.h"

#include "engine/draw/Sprite.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {

constexpr float GLIDE_SECONDS = 0.5f;
constexpr float SECONDS_TO_SEE = 0.75f;

// Only shows a value; a finger does not move it.
ControlSlider* addSlider(const BuilderNode* layout, const char* name) {
    SceneNode* const holder = layout->getVariable("_nodeGaugeParent");
    if (!ASSERTED(holder)) return nullptr;
    const std::string image = std::string("2d/download/") + name + ".png";
    Sprite* const track = Sprite::create(image);
    // The track uses the same image as the bar, so both have one size, but stays hidden.
    track->setVisible(false);
    auto* const slider = ControlSlider::create(track, Sprite::create(image), Sprite::create("2d/common/ui_dummy.png"));
    slider->setEnabled(false);
    holder->addChild(slider);
    return slider;
}

}  // namespace

// --- The big one.

BigDownloadGauge* BigDownloadGauge::create() {
    return dynamic_cast<BigDownloadGauge*>(BuilderNode::createFromFile("ccbi/parts/download/BigDownloadGauge.ccbi"));
}

void BigDownloadGauge::onNodeLoaded(SceneNode*, NodeLoader*) { _slider = addSlider(this, "resource_dl_gauge_body"); }

void BigDownloadGauge::set(float value) {
    if (_slider) _slider->setValue(value);
    setLabelText("_progressLabel", "%.2f%%", value * 100);
}

void BigDownloadGauge::schedule(AssetBundle* bundle, std::function<void()> callback) {
    _bundle = bundle;
    _callback = std::move(callback);
    _shownProgress = {};
    _finishedFor = 0;
    // Shows the first value at once. Even a finished bundle cannot call back from here, as 0
    // seconds are less than SECONDS_TO_SEE.
    update(0);
    startUpdate();
}

void BigDownloadGauge::update(float seconds) {
    if (!_bundle) return;
    const float progress = _bundle->getProgressRate();
    // A new target starts from the value on screen, not from the old target, so the gauge does not
    // jump. A fall from 0.8 to 0.1 gets a time of 0 instead of a glide.
    if (progress == _shownProgress.to)
        _shownProgress.advance(seconds);
    else
        // Less than before is a download that began anew.
        _shownProgress.start(_shownProgress.value(), progress, progress > _shownProgress.to ? GLIDE_SECONDS : 0);
    set(_shownProgress.value());

    if (!_bundle->isFinished()) return;
    // The wait of 0.75 seconds is longer than a glide of 0.5, so a last glide that starts with the
    // finish can end before the callback.
    _finishedFor += seconds;
    if (_finishedFor < SECONDS_TO_SEE) return;
    // The callback may remove the gauge, so it is kept alive until the method returns.
    const RefPtr<BigDownloadGauge> kept(this);
    stopUpdate();
    _bundle = nullptr;
    // Bundle and callback are cleared before the call, so the callback may schedule the next
    // bundle without losing it.
    call(std::exchange(_callback, nullptr));
}

// --- The tiny one.

bool TinyDownloadGauge::init() {
    if (!BuilderPart::init("ccbi/parts/download/TinyDownloadGauge.ccbi")) return false;
    _slider = addSlider(layout(), "tiny_resource_dl_gauge_body");
    return true;
}

void TinyDownloadGauge::set(float value) {
    if (_slider) _slider->setValue(value);
    // The cast cuts off and does not round: 0.996 shows 99%.
    layout()->setLabelText("_labelPercent", "%d%%", int(value * 100));
}

}  // namespace talvek::parts
