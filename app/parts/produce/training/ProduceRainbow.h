#pragma once

#include <array>

#include "app/parameter/produce/TrainingRainbow.h"
#include "lib/ProgressiveNumber.h"
#include "lib/cc/BuilderNode.h"

namespace engine {
class Sprite;
}

namespace talvek::parts {

// The weather of a run: four bars, or under the rainbow a counter of drops. It shows what a training would add, and lets
// that rise. Only while the run has weather.
class ProduceRainbow : public SceneNode {
public:
    using TrainingRainbow = parameter::TrainingRainbow;
    using Power = TrainingRainbow::Power;

    static ProduceRainbow* createGauge(bool small) { return make<ProduceRainbow>(false, small); }
    // With the button of the rainbow's command.
    static ProduceRainbow* createGaugeWithInfo() { return make<ProduceRainbow>(true, false); }
    using SceneNode::init;
    bool init(bool withInfo, bool small) { return initGauge(withInfo, small); }
    virtual bool initGauge(bool withInfo, bool small);

    std::function<void()> _touchCallback, _upFinishedCallback;

    // Previews the menu, or else the values; both may be null.
    void reflesh(const parameter::user::Menu* menu, const Power* values);
    // Unless at once, when the first upgrade effect arrives.
    void runUpAnimation(const Power& values, bool immediately);
    // Flies from there to the element's bar.
    void addUpgradeEffect(const Vec2& worldPosition, const parameter::master::Element* element);

    // --- A notice over all scenes that a weather took effect.
    static void showWeatherEffect(TrainingRainbow::Weather weather);
    // If the rules have reserved it, which is cleared.
    static void showReservedWeatherEffect(TrainingRainbow::Weather weather);
    static void removeWeatherEffect();

    // --- For other screens that show the weather.
    static void initWeatherIcons(BuilderNode* node);
    static void setGaugeWidth(Sprite* sprite, float ratio);
    static void setGaugeHeight(Sprite* sprite, float ratio);
    static void setRainbowPointCcb(BuilderNode* node, int value, int plus);
    static void setGaugeLight(int type, BuilderNode* node, const std::string& name);

    void onEnter() override;
    void update(float seconds) override;

private:
    void addCounter(bool withInfo, bool small);
    void addBars();
    void addCommandButton();
    void previewBar(TrainingRainbow::Weather weather, const TrainingRainbow::Estimate* estimate, const Power* values);
    void launchEffect(const Vec2& from, TrainingRainbow::Weather weather, float scale);
    void runPendingRise();

    BuilderNode* _layout = nullptr;
    // The list of bars or the counter, then the bars by weather.
    std::array<BuilderNode*, 5> _gauges{};
    std::array<ProgressiveNumber<int>, TrainingRainbow::WEATHER_COUNT> _values;
    // What it was built as; the weather may have changed since.
    bool _isCounter = false;
    bool _needsRedraw = false;
    int _rainbowPlus = 0;
    std::function<void()> _pendingRise;
};

}  // namespace talvek::parts
