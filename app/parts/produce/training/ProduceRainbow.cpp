/*
 * Draws the power of the run's weathers, as bars or as a counter; `initGauge` fixes which for the
 * life of the node. `reflesh` draws what a training would add, while the present values live in
 * `_values` and are drawn by `update`. `runUpAnimation` only prepares a rise: it starts at once or
 * when the first effect from `addUpgradeEffect` lands. From then on `update` moves the numbers
 * until they reach their ends. The static methods work without a gauge.
 */
#include "app/parts/produce/training/ProduceRainbow.h"

#include <algorithm>
#include <cmath>

#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/produce/Presenting.h"
#include "engine/action/Actions.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

using Weather = parameter::TrainingRainbow::Weather;
using Rules = parameter::TrainingRainbow;

// Set by `showWeatherEffect` so that `removeWeatherEffect` can find the notices again.
constexpr auto NOTICE_NAME = "WEATHER_EFFECT_NODE_NAME";
// By weather.
constexpr const char* EFFECT_SUFFIXES[] = {"", "Red", "Blue", "Green", "Yellow", ""};
// The finished callback comes 0.7 seconds after the start, which leaves 0.2 seconds of rest after
// the rise.
constexpr float RISE_SECONDS = 0.5f, RISE_AND_REST_SECONDS = 0.7f, FLIGHT_SECONDS = 0.17f;
// A character without an element feeds all four bars, each a little.
constexpr int NO_ELEMENT = 5;
constexpr float SHARED_EFFECT_SCALE = 0.6f;
constexpr int DROPS_A_TIER = 300, TIER_COUNT = 3;
// Marks the light that `setGaugeLight` added, so that the next one can replace it.
constexpr int LIGHT_TAG = 0;

std::string layoutPath(const std::string& name) { return "ccbi/parts/produce/specified/03/" + name + ".ccbi"; }

std::string picturePath(const char* name, Weather weather) {
    return format("2d/produce/specified/03/home/%s_%s.png", name, Rules::getWeatherColor(weather).c_str());
}

bool contains(const std::vector<int32_t>& weathers, Weather weather) {
    return std::find(weathers.begin(), weathers.end(), weather) != weathers.end();
}

// Power beyond a full gauge counts as full, so the share stops at 1.
float shareOfGauge(int power) { return float(std::min(power, Rules::FULL_GAUGE)) / Rules::FULL_GAUGE; }

// Of the whole picture, whatever part of it shows.
Size wholeSize(const Sprite* sprite) { return sprite->getTexture() ? sprite->getTexture()->size() : Size(); }

}  // namespace

// Fails when the run has no weather. The layout comes first because the gauges and the button hang
// on its nodes, and the values must be set before the first drawing at the end.
bool ProduceRainbow::initGauge(bool withInfo, bool small) {
    const Rules* const rules = thisRun::rainbow();
    if (!SceneNode::init() || !ASSERTED(rules)) return false;
    _layout = addLayout(this, layoutPath("ProduceRainbowBtn"));
    for (size_t weather = 0; weather < _values.size(); ++weather) {
        _values[weather].from = _values[weather].to = rules->power[weather];
        // Fast at first, then slowing: halfway through the time, 1 - 0.5 * 0.5 * 0.5 = 0.875 of
        // the rise is done.
        _values[weather].easing = [](float t) { return 1 - (1 - t) * (1 - t) * (1 - t); };
    }
    _isCounter = rules->weather == Rules::RAINBOW;
    _isCounter ? addCounter(withInfo, small) : addBars();
    if (withInfo) addCommandButton();
    reflesh(nullptr, nullptr);
    // No value is moving yet, so without this `update(0)` would draw nothing.
    _needsRedraw = true;
    update(0);
    return true;
}

void ProduceRainbow::addCounter(bool withInfo, bool small) {
    _gauges[0] = addLayout(_layout->getVariable(withInfo || small ? "gauge" : "gaugeRainbow"),
                           layoutPath(withInfo ? "ProduceRainbowGaugeRainbowSmart" : "ProduceRainbowGaugeRainbow"));
}

void ProduceRainbow::addBars() {
    _gauges[0] = addLayout(_layout->getVariable("gauge"), layoutPath("ProduceRainbowGaugeList"));
    // The weather's number is both the index and the end of the member's name: 2 is found as
    // "gauge2". Index 0 holds the list itself.
    for (const Weather weather : Rules::BasicWeathers)
        _gauges[weather] = _gauges[0]->getVariableAs<BuilderNode*>(format("gauge%d", weather).c_str());
}

void ProduceRainbow::addCommandButton() {
    const Rules& rules = *thisRun::rainbow();
    const bool isReady = !_isCounter && rules.canPerformEvent();
    const char* const name = _isCounter ? "ProduceRainbowBtn03" : isReady ? "ProduceRainbowBtn02" : "ProduceRainbowBtn01";
    BuilderNode* const button = addLayout(_layout->getVariable("btn"), layoutPath(name));
    // The callback is looked up at the tap, so the owner can set it after the gauge is built, as
    // `ProduceHomeSubMenu` does.
    button->setHandler("btn", [this] { call(_touchCallback); });
    if (_isCounter) return;
    button->setSpriteTexture("weather", picturePath("icon_btn_status", rules.weather));
    // The button for a ready event takes just the weather's icon; the other one also gets a
    // description and a background by weather.
    if (isReady) return;
    initWeatherIcons(button);
    setButtonImage(button, "btn", picturePath("home_btn_rainbowMiracle", rules.weather));
}

// --- Previews.

void ProduceRainbow::reflesh(const parameter::user::Menu* menu, const Power* values) {
    Rules* const rules = thisRun::rainbow();
    if (!rules) return;
    const Rules::Estimate* const estimate = menu ? &rules->addValueList[menu] : nullptr;
    // A menu's own estimate replaces values that were passed along with it.
    if (estimate) values = &estimate->result;
    if (!_isCounter) {
        for (const Weather weather : Rules::BasicWeathers) previewBar(weather, estimate, values);
        return;
    }
    if (values) _rainbowPlus = (*values)[Rules::RAINBOW];
    if (estimate) setGaugeLight(int(estimate->activeWeathers.size()), _gauges[0], "ProduceRainbowGaugeRainbowLightEff");
    // The counter is drawn by `update`, unlike the preview of the bars, which is set at once.
    _needsRedraw = true;
}

void ProduceRainbow::previewBar(Weather weather, const Rules::Estimate* estimate, const Power* values) {
    const Rules& rules = *thisRun::rainbow();
    BuilderNode* const bar = _gauges[weather];
    // Without values the preview equals the present power. Power 40 with 20 to come draws
    // "gaugeAdd" at 60, while "gauge" stays at 40 until the rise.
    const int preview = rules.power[weather] + (values ? (*values)[weather] : 0);
    setGaugeWidth(bar->getVariableAs<Sprite*>("gaugeAdd"), shareOfGauge(preview));
    showMembers(bar, preview >= Rules::FULL_GAUGE, {"max"});
    // If the training could change the weather, the candidates are marked as active; otherwise it
    // is the present weather.
    const bool mayTurn = estimate && !estimate->nextWeathers.empty();
    const bool isActive = mayTurn ? contains(estimate->nextWeathers, weather) : weather == rules.weather;
    bar->runAnimation(isActive ? "active" : "normal");
    const bool isLit = estimate && contains(estimate->activeWeathers, weather);
    // The light tells how many weathers are active together: with three, those three bars get type
    // 3 and the fourth gets 0, which hides its light.
    setGaugeLight(isLit ? int(estimate->activeWeathers.size()) : 0, bar, "ProduceRainbowGaugeLightEff");
}

// Type 0 hides the light, 3 and 4 have layouts of their own, and other positive types share the
// plain one. Nodes without a "light" member are left alone.
void ProduceRainbow::setGaugeLight(int type, BuilderNode* node, const std::string& name) {
    SceneNode* const light = node->getVariable("light");
    if (!light) return;
    light->setVisible(type > 0);
    if (type <= 0) return;
    // Without this, lights from earlier previews would pile up.
    light->removeChildByTag(LIGHT_TAG);
    addLayout(light, layoutPath(name + (type == 3 ? "x3" : type == 4 ? "x4" : "")))->setTag(LIGHT_TAG);
}

// --- Rises.

void ProduceRainbow::runUpAnimation(const Power& values, bool immediately) {
    // The values are copied because the rise may start long after this call. A second call before
    // that replaces the first.
    _pendingRise = [this, values] {
        for (size_t weather = 0; weather < values.size(); ++weather) {
            ProgressiveNumber<int>& shown = _values[weather];
            // Starts from the end of the last rise, not from what shows, so no gain is lost: 100
            // with +30 and then +20 ends at 150 even if the second interrupts the first.
            if (values[weather] > 0) shown.start(shown.to, shown.to + values[weather], RISE_SECONDS);
        }
        if (_isCounter) _gauges[0]->runAnimation("dripAnimation");
        // Looked at when the rise starts, so the callback must be set by then.
        if (_upFinishedCallback)
            runAction(
                Sequence::create({Delay::create(RISE_AND_REST_SECONDS), Call::create([this] { call(_upFinishedCallback); })}));
    };
    if (immediately) runPendingRise();
}

// Emptied before it runs. When four effects land, the first starts the rise and the others find
// nothing, so the values are added once.
void ProduceRainbow::runPendingRise() { call(std::exchange(_pendingRise, nullptr)); }

void ProduceRainbow::addUpgradeEffect(const Vec2& worldPosition, const parameter::master::Element* element) {
    const Vec2 from = toLocal(worldPosition);
    // Tested before the conversion, since this value stands for no single weather. The four
    // effects that follow leave from the same point.
    if (int(element->elementType) != NO_ELEMENT) return launchEffect(from, Rules::getWeatherFromElement(element->elementType), 1);
    for (const Weather weather : Rules::BasicWeathers) launchEffect(from, weather, SHARED_EFFECT_SCALE);
}

// The holder does the flying while the effect inside plays "in", "loop" and "out". After "in" it
// flies for 0.17 seconds, on landing it triggers the pending rise, and after "out" the holder is
// removed with the effect.
void ProduceRainbow::launchEffect(const Vec2& from, Weather weather, float scale) {
    SceneNode* const holder = SceneNode::create();
    holder->setPosition(from);
    addChild(holder);
    BuilderNode* const effect =
        addLayout(holder, layoutPath(std::string("animation/RainbowGaugeAnm") + EFFECT_SUFFIXES[weather]));
    effect->setScale(scale);
    // On the counter, effects of different weathers share one target. Among bars the rainbow has
    // none of its own, so it heads for the list.
    const SceneNode* const target =
        _isCounter ? _gauges[0]->getVariable("icon1") : _gauges[weather == Rules::RAINBOW ? 0 : weather];
    const auto arrive = [this, holder, effect] {
        runPendingRise();
        playTimeline(effect, "out", [holder] { holder->removeFromParent(); });
    };
    playTimeline(effect, "in", [this, holder, effect, target, arrive] {
        effect->runAnimation("loop");
        // The target's position is read here, after "in", so a gauge that moved in the meantime is
        // still hit.
        holder->runAction(
            Sequence::create({MoveTo::create(FLIGHT_SECONDS, toLocal(target->getWorldPosition())), Call::create(arrive)}));
    });
}

void ProduceRainbow::onEnter() {
    SceneNode::onEnter();
    startUpdate();
}

void ProduceRainbow::update(float seconds) {
    for (ProgressiveNumber<int>& value : _values) {
        // Asked before the step; asked after it, the step that ends a rise would not be drawn.
        _needsRedraw |= value.isMoving();
        value.advance(seconds);
    }
    if (!std::exchange(_needsRedraw, false)) return;
    if (_isCounter) return setRainbowPointCcb(_gauges[0], _values[Rules::RAINBOW].value(), _rainbowPlus);
    for (const Weather weather : Rules::BasicWeathers)
        setGaugeWidth(_gauges[weather]->getVariableAs<Sprite*>("gauge"), shareOfGauge(_values[weather].value()));
}

// --- For all screens.

void ProduceRainbow::showWeatherEffect(Weather weather) {
    playSound("se_2002");
    BuilderNode* const notice = addLayout(Engine::getInstance()->notificationNode(), layoutPath("ProduceRainbowNotifyWeather"));
    notice->autoReleaseWithAnimation();
    notice->setName(NOTICE_NAME);
    notice->setSpriteTexture("icon", picturePath("icon_btn_status", weather));
    notice->setSpriteTexture("desc", picturePath("home_icon_weather_effect", weather));
}

void ProduceRainbow::showReservedWeatherEffect(Weather weather) {
    Rules* const rules = thisRun::rainbow();
    // The reservation is cleared as it is read, so it leads to one notice.
    if (rules && std::exchange(rules->weatherNotifyReserved[weather], false)) showWeatherEffect(weather);
}

void ProduceRainbow::removeWeatherEffect() {
    // Several notices can bear the name at once, so the search repeats until none is left.
    SceneNode* const notices = Engine::getInstance()->notificationNode();
    while (notices && notices->getChildByName(NOTICE_NAME)) notices->removeChildByName(NOTICE_NAME);
}

void ProduceRainbow::initWeatherIcons(BuilderNode* node) {
    if (const Rules* const rules = thisRun::rainbow())
        node->setSpriteTexture("desc", picturePath("home_icon_weather_effect", rules->weather));
}

void ProduceRainbow::setGaugeWidth(Sprite* sprite, float ratio) {
    sprite->setVisible(ratio > 0);
    if (ratio <= 0) return;
    Rect part = sprite->getTextureRect();
    // Measured on the whole texture, because the sprite's own rectangle may already be cut by an
    // earlier call. A picture 200 wide at a ratio of 0.333 shows 67; rounding up keeps a tiny
    // ratio visible.
    part.size.width = std::ceil(ratio * wholeSize(sprite).width);
    sprite->setTextureRect(part);
}

void ProduceRainbow::setGaugeHeight(Sprite* sprite, float ratio) {
    sprite->setVisible(ratio > 0);
    if (ratio <= 0) return;
    Rect part = sprite->getTextureRect();
    part.size.height = std::ceil(ratio * wholeSize(sprite).height);
    // Keeps the end of the picture instead of its start: a height of 120 at 0.25 shows 30, from 90
    // to 120.
    part.origin.y = wholeSize(sprite).height - part.size.height;
    sprite->setTextureRect(part);
}

void ProduceRainbow::setRainbowPointCcb(BuilderNode* node, int value, int plus) {
    // The gauge starts over with each tier of 300: 450 gives 150, which is half. From 900 on it
    // stays at 299, since 900 % 300 is 0 and would hide it.
    const int fill = value < TIER_COUNT * DROPS_A_TIER ? value % DROPS_A_TIER : DROPS_A_TIER - 1;
    node->setLabelText("v0", "%d방울", std::min(value, Rules::MAX_DROPS));
    setGaugeHeight(node->getVariableAs<Sprite*>("gauge"), float(fill) / DROPS_A_TIER);
    node->setLabelText("v1", "+%d", plus);
    showMembers(node, plus > 0, {"v1"});
    showMembers(node, true, {"icon1"});
    // The icons count the tiers begun: 450 shows two, 650 shows three.
    showMembers(node, value > DROPS_A_TIER, {"icon2"});
    showMembers(node, value > 2 * DROPS_A_TIER, {"icon3"});
}

}  // namespace talvek::parts
