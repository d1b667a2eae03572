/*
 * Draws a bond as a bar over a background, cut to the share of the maximum that is reached. The
 * bar is made when the layout is loaded, so setData and setRate need a loaded node. setData shows
 * the share before the latest gain, and animate then starts the updates that raise it to the
 * present one and stop by themselves.
 */
#include "app/parts/produce/gauge/GaugeAcquaintanceEvaluation.h"

#include "app/AppData.h"
#include "app/parameter/produce/AcquaintanceCharacter.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

constexpr auto LAYOUT_FILE_PATH = "ccbi/parts/produce/GaugeAcquaintanceEvaluation.ccbi";
constexpr float RISE_SECONDS = 0.5f;

}  // namespace

GaugeAcquaintanceEvaluation* GaugeAcquaintanceEvaluation::create() {
    const auto data = appData().getFileDataCache(LAYOUT_FILE_PATH, true);
    return dynamic_cast<GaugeAcquaintanceEvaluation*>(createFromData(data, LAYOUT_FILE_PATH));
}

void GaugeAcquaintanceEvaluation::onNodeLoaded(SceneNode*, NodeLoader*) {
    _back = getVariable("_gaugeBack");
    if (!ASSERTED(_back)) return;
    _bar = Sprite::create();
    _bar->setAnchor({0, 0});
    _back->addChild(_bar);
}

void GaugeAcquaintanceEvaluation::setRate(float rate) {
    // Only the width of the texture's visible part changes, so the picture is cut off and not
    // squeezed. A rate below 0 counts as 0.
    Rect shown = _bar->getTextureRect();
    shown.size.width = std::max(rate, 0.f) * _back->getContentSize().width;
    _bar->setTextureRect(shown);
}

void GaugeAcquaintanceEvaluation::setData(const parameter::user::AcquaintanceCharacter* character, int gained) {
    if (!ASSERTED(character && _bar)) return;
    _bar->setTexture(format("2d/produce/trainingSelect/evaluation/produce_gauge_friendry_lv_%02d.png",
                            character->getEvaluationRankByValue() + 1));
    const float maximum = character->getMaxEvaluation();
    const float share = float(character->evaluation) / maximum;
    // Equal numbers divide to exactly 1, so the comparison holds at the maximum.
    showMembers(this, share == 1, {"_maxIcon"});
    // With 60 of 100 and 15 just gained, the bar starts at 0.45 and rises to 0.6 in half a second.
    // Without a gain the time is 0.
    _rate.start(share - float(gained) / maximum, share, gained < 1 ? 0 : RISE_SECONDS);
    setRate(_rate.value());
}

void GaugeAcquaintanceEvaluation::update(float seconds) {
    _rate.advance(seconds);
    setRate(_rate.value());
    if (!_rate.isMoving()) stopUpdate();
}

}  // namespace talvek::parts
