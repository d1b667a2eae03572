/*
 * Draws a level as a set of full-length bars behind a clip whose width is the level's share of the
 * maximum. setup comes first, then the maximum value and length, since setCurrentValue divides by
 * the maximum and reads the bars' width. A still change picks the bar at once; an animated one
 * runs update until the clip arrives. Both end by starting the blink if the first bar shows.
 */
#include "app/parts/produce/header/HpGauge.h"

#include "engine/action/Actions.h"
#include "engine/draw/ClipNode.h"
#include "engine/draw/Sprite.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/cc/Actions.h"

namespace talvek::parts {

namespace {

constexpr auto SE_FALL = "se_3028", SE_RISE = "se_3029";
constexpr float WIDTH_PER_RATE = 40, CLIP_MARGIN = 10;
constexpr float MOVE_SECONDS = 0.5f, BLINK_SECONDS = 0.8f;
// Widths are rounded on their way, and a value at a threshold must stay below it.
constexpr float TOLERANCE = 1e-4f;

}  // namespace

void HpGauge::setup(Bars&& bars, NineSliceSprite* background) {
    if (!ASSERTED(background && !bars.empty())) return;
    _barList = std::move(bars);
    _bg = background;
    const Size size = _barList.front().second->getContentSize();
    _clip = ClipNode::create({Vec2(), size});
    _clip->setPosition({0, -size.height / 2});
    _bg->setAnchor({0, 0.5f});
    for (const auto& [threshold, bar] : _barList) {
        bar->setAnchor({0, 0.5f});
        bar->setPosition({0, bar->getContentSize().height / 2});
        _clip->addChild(bar);
    }
    addChild(_bg);
    addChild(_clip);
}

void HpGauge::setMaxRate(float rate) {
    if (!ASSERTED(_bg && _barList.size() > 0)) return;
    // Only the difference from the last rate is added, so the same rate twice changes nothing:
    // from 1 to 1.2 adds 8, a second 1.2 adds 0.
    const Size growth((rate - std::exchange(_maxRate, rate)) * WIDTH_PER_RATE, 0);
    for (const auto& [threshold, bar] : _barList) bar->setPreferredSize(bar->getContentSize() + growth);
    _bg->setPreferredSize(_bg->getContentSize() + growth);
}

void HpGauge::setCurrentValue(float value, bool animated) {
    if (!ASSERTED(_bg && _barList.size() > 0) || !ASSERTED(_maxValue > 0.f)) return;
    if (value != _currentValue) Audio::getInstance()->playSE(value < _currentValue ? SE_FALL : SE_RISE);
    _currentValue = value;
    const Size full = _barList.front().second->getPreferredSize();
    const Size shown(value / _maxValue * full.width, full.height + CLIP_MARGIN);
    // Stopping the old movement also drops its closing call, which would otherwise end the new
    // one's updates early.
    _clip->stopActions();
    _isAnimating = animated;
    if (animated) {
        _clip->runAction(
            Sequence::create({ClippingRegionTo::create(MOVE_SECONDS, shown), Call::create([this] { _isAnimating = false; })}));
        return startUpdate();
    }
    _clip->setClippingRegion({Vec2(), shown});
    updateVisible();
    checkVisibleBar();
}

void HpGauge::updateVisible() {
    const float share = _clip->getClippingRegion().size.width / _barList.front().second->getPreferredSize().width;
    bool isCovered = false;
    for (size_t i = 0; i < _barList.size(); ++i) {
        const auto& [threshold, bar] = _barList[i];
        bar->setVisible(!isCovered && share <= threshold + TOLERANCE);
        // The first bar covers nothing, so the light can show with it; from the second on, the
        // first one visible hides the rest. With thresholds 0.47, 0.47, 0.62 and 1, a share of 0.5
        // shows only the third.
        isCovered = isCovered || (i >= 1 && bar->isVisible());
    }
}

void HpGauge::checkVisibleBar() {
    if (_barList.size() < 2 || !_barList[0].second->isVisible()) return;
    NineSliceSprite* const light = _barList[1].second;
    light->stopActions();
    light->runAction(Repeat::create(Sequence::create({FadeIn::create(BLINK_SECONDS), FadeOut::create(BLINK_SECONDS)})));
}

void HpGauge::update(float) {
    // Comes before the check, so the final width is still judged in the last update.
    updateVisible();
    if (_isAnimating) return;
    stopUpdate();
    checkVisibleBar();
}

}  // namespace talvek::parts
