/*
 * Offers the rainbow of a run and lets the player spend it on a bridge or on a conversion of
 * points. The popup leads either to runRainbowBridge, which applies the event between two halves
 * of a cut-in, or to a list whose chosen entry is booked by showPointConvPopup. Both ways end in
 * onWeatherSpent, which recalculates the training, refreshes the hub and saves the run.
 */
#include "app/3d/CharacterModel.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/produce/Presenting.h"
#include "app/parts/produce/hub/ProduceHome.h"
#include "app/parts/produce/training/ProduceRainbow.h"
#include "app/parts/produce/weather/PointConversionCutin.h"
#include "app/parts/produce/weather/PopupPointConversion.h"
#include "app/parts/produce/weather/PopupRainbowMiracle.h"
#include "app/scene/produce/ProduceHome.h"
#include "lib/Audio.h"
#include "lib/cc/NodeUtil.h"
#include "lib/cc/graphics/MultiCamera.h"

namespace talvek::scene {

namespace {

using parameter::PointConversion;
using parameter::TrainingRainbow;

constexpr auto BRIDGE_CUT_IN = "ccbi/parts/produce/specified/03/animation/ProduceRainbowBridgeCutin.ccbi";
constexpr auto BRIDGE_FILM = "3d/models/bg/bg_produce03/bg_produce03_training_rainbow_cam_9.c3b";
constexpr float MUSIC_FADE_SECONDS = 0.3f;

void playFilm(MultiCamera* camera, const std::string& file, bool loop) {
    camera->getAnimation()->load(file, true);
    camera->getAnimation()->play("camera", loop);
}

}  // namespace

void ProduceHome::setRainbowView() {
    const TrainingRainbow* const rainbow = thisRun::rainbow();
    // A rainbow whose finished count is above 0 is not offered again. The reserved effect below is
    // shown in either case.
    if (rainbow && rainbow->finished <= 0) _produceHome->showRainbow([this] { showRainbowMiracle(); });
    parts::ProduceRainbow::showReservedWeatherEffect(TrainingRainbow::RAIN);
}

void ProduceHome::showRainbowMiracle() {
    auto* const popup = make<parts::PopupRainbowMiracle>();
    if (!popup) return;
    // The popup closes before the bridge starts, since the cut-in takes over the screen.
    popup->_bridgeCallback = whileAlive(this, [this, close = popup->closer()] {
        close();
        runRainbowBridge();
    });
    // Here the popup stays open under the list. Its closer is passed on and called after a
    // conversion, so leaving the list without one returns to the choice.
    popup->_pointCallback = whileAlive(this, [this, close = popup->closer()] { showPointConvList(close); });
    popup->open();
}

void ProduceHome::onWeatherSpent() {
    thisRun::training().calculateRainbowPowerAll();
    setRainbowView();
    reloadEnvironment();
    // Saved last, so that the recalculated training is part of what is stored.
    thisRun::localSave().save();
}

// --- The bridge.

void ProduceHome::runRainbowBridge() {
    Audio::getInstance()->stopBGM(MUSIC_FADE_SECONDS);
    parts::playSound("se_3051");
    // The cut-in hangs under a touch guard, which keeps taps from the scene until raiseRainbow
    // removes it.
    BuilderNode* const cutIn = parts::addLayout(NodeUtil::createTouchGuard(this), BRIDGE_CUT_IN);
    parts::playTimeline(cutIn, "in", [this, cutIn] { raiseRainbow(cutIn); });
}

void ProduceHome::raiseRainbow(BuilderNode* cutIn) {
    // The back key may have left the run meanwhile.
    if (!thisRun::rainbow()) return;
    thisRun::rainbow()->applyEvent();
    onWeatherSpent();
    // Hub and character stay hidden while the film moves the camera, and return when "out" has
    // ended.
    _produceHome->setVisible(false);
    _characterModel->setVisible(false);
    playFilm(getCamera(), BRIDGE_FILM, false);
    parts::playTimeline(cutIn, "out", [this, cutIn] {
        _produceHome->setVisible(true);
        _characterModel->setVisible(true);
        // The film ran once; the scene's usual camera path is put back as a loop.
        playFilm(getCamera(), getCameraPath(), true);
        // Removing the parent takes away the touch guard together with the cut-in.
        cutIn->getParent()->removeFromParent();
    });
}

// --- The conversion of points.

void ProduceHome::initPointConvList() {
    // A list already found is kept, so opening the popup again offers the same entries. An empty
    // result is looked up again.
    if (!_pointConversionList.empty()) return;
    _pointConversionList = PointConversion::findAll(thisRun::progress().produceId, thisRun::condition().getExperiencePoint());
}

void ProduceHome::showPointConvList(const std::function<void()>& onConverted) {
    initPointConvList();
    auto* const list = make<parts::PopupPointConversion>(_pointConversionList);
    list->_convertCallback = whileAlive(this, [this, onConverted](const PointConversion& conversion) {
        showPointConvPopup(conversion);
        onConverted();
    });
    list->open();
}

void ProduceHome::showPointConvPopup(const PointConversion& conversion) {
    // A copy, because addExperimentPoint changes the original. The cut-in and getTotalChange both
    // have to start from the points held before.
    const parameter::master::ExperimentPoint before = thisRun::condition().getExperiencePoint();
    addChild(make<parts::PointConversionCutin>(conversion, before));
    thisRun::condition().addExperimentPoint(conversion.getTotalChange(before));
    thisRun::rainbow()->clearBasic();
    onWeatherSpent();
    _produceHome->updateHintFlg();
}

}  // namespace talvek::scene
