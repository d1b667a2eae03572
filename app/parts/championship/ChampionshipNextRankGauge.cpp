/*
 * Shows battle points on a slider that runs from the start of the current rank to the start of the
 * next. It is disabled, so the player cannot drag it.
 */
#include "app/parts/championship/ChampionshipNextRankGauge.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "engine/widget/ControlSlider.h"

namespace talvek::parts {

bool ChampionshipNextRankGauge::init() {
    _slider =
        engine::ControlSlider::create("2d/eventBase/championship/championship_rankGauge_w184_base.png",
                                      "2d/eventBase/championship/championship_rankGauge_w184.png", "2d/common/ui_dummy.png");
    if (!SceneNode::init() || !_slider) return false;
    _slider->setEnabled(false);
    _slider->setAnchor({0.5f, 0.5f});
    addChild(_slider);
    return true;
}

// With ranks starting at 1000 and 1500, 1200 points fill 200 of 500. Where no current rank is
// found, the range starts at the points themselves and the gauge is empty.
void ChampionshipNextRankGauge::setBattlePoint(int eventId, int battlePoint) {
    const auto* const current = rules().findPvpEventRank(eventId, battlePoint);
    const auto* const next = rules().findPvpEventNextRank(eventId, battlePoint);
    if (!next) return setMax();
    show(current ? current->pointFrom : battlePoint, next->pointFrom, battlePoint);
}

void ChampionshipNextRankGauge::show(int from, int to, int value) {
    _slider->setMinimum(float(from));
    _slider->setMaximum(float(to));
    _slider->setValue(float(value));
}

}  // namespace talvek::parts
