/*
 * Shows two energies, each as a gauge, a "value/maximum" label and a countdown to the next point.
 * Both go through the same methods; a `Display` says which function reads the energy and which
 * members show it. `updateInfo` starts a timer of one second for each, and `refresh` reads the
 * player's data anew at each tick until the energy is full. The `animate...` methods stop that
 * timer and show a value of their own until `updateInfo` starts it again.
 */
#include "app/parts/common/CommonEnergyHeader.h"

#include "app/parameter/EnergyHelper.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/common/Gauge.h"
#include "engine/base/Text.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Events.h"
#include "lib/UnixTime.h"
#include "lib/cc/Listen.h"

namespace talvek::parts {

using parameter::EnergyHelper;
using parameter::master::Config;

// A snapshot of one energy; `fullDatetime` is when it will be full, not when the next point comes.
struct CommonEnergyHeader::Energy {
    int value, max;
    int64_t fullDatetime;
    int secondsPerPoint;

    // Until the next point.
    int restSeconds() const {
        const int64_t left = UnixTime::getInstance()->getRemainingSecondsFrom(fullDatetime);
        // After the next point a whole number of intervals is left until full, so the remainder is
        // the wait for that point: 750 seconds left at 300 a point give 150, shown as 2:30. The
        // check keeps an interval of 0 from dividing by zero.
        return secondsPerPoint > 0 ? int(left % secondsPerPoint) : 0;
    }

    static Energy first() {
        const auto& state = player().state;
        return {EnergyHelper::getCurrentFirstEnegry(), state.maxFirstEnergy, state.firstEnergyMaxRecoveryDatetime,
                configInt(Config::Type::FIRST_ENERGY_INTERVAL)};
    }
    static Energy second() {
        const auto& state = player().state;
        return {EnergyHelper::getCurrentSecondEnegry(), configInt(Config::Type::MAX_SECOND_ENERGY),
                state.secondEnergyMaxRecoveryDatetime, configInt(Config::Type::SECOND_ENERGY_INTERVAL)};
    }
};

CommonEnergyHeader::CommonEnergyHeader()
    : _first{Energy::first, "_labelFirstEnergy", "_labelFirstEnergyRestTime", "%2d:%02d", "%d:%02d"},
      _second{Energy::second, "_labelSecondEnergy", "_labelSecondEnergyRestTime", "%02d:%02d", "%02d:%02d"} {}

CommonEnergyHeader* CommonEnergyHeader::createFromCCB() {
    return dynamic_cast<CommonEnergyHeader*>(createFromFile("ccbi/parts/common/CommonEnergyHeader.ccbi"));
}

void CommonEnergyHeader::onNodeLoaded(SceneNode*, NodeLoader*) {
    const std::string picture = "produce_home_header_energy_";
    _first.gauge = addHeaderGauge(getVariable("_nodeFirstEnergy"), picture + "quest_bg", picture + "quest_bar");
    _second.gauge = addHeaderGauge(getVariable("_nodeSecondEnergy"), picture + "arena_bg", picture + "arena_bar");
}

void CommonEnergyHeader::onEnter() {
    BuilderNode::onEnter();
    // The event isn't heard off screen, so the data is read again on each return.
    updateInfo();
    listen(this, event::ENERGY_CHANGED, [this] { updateInfo(); });
}

void CommonEnergyHeader::onExit() {
    BuilderNode::onExit();
    stopListening(this, event::ENERGY_CHANGED);
}

void CommonEnergyHeader::setSingleShowState(bool single) {
    for (const char* member : {"_spriteEnergyBg", "_elementSprite"}) {
        if (SceneNode* const node = getVariable(member)) node->setVisible(single);
    }
}

void CommonEnergyHeader::updateInfo() {
    start(_first);
    start(_second);
}

void CommonEnergyHeader::start(const Display& display) {
    // The label's name is the timer's key, so each energy has its own. Schedule before `refresh`,
    // which drops the timer at once if the energy is full.
    schedule([this, &display](float) { refresh(display, display.pattern); }, display.label, 1);
    refresh(display, display.firstPattern);
}

void CommonEnergyHeader::refresh(const Display& display, const char* restTimePattern) {
    const Energy energy = display.read();
    const bool isFull = energy.value >= energy.max;
    if (isFull) unschedule(display.label);
    show(display, energy.value, energy.max);
    const int seconds = energy.restSeconds();
    setLabelText(display.restTimeLabel, format(restTimePattern, seconds / 60, seconds % 60));
    if (SceneNode* const label = getVariable(display.restTimeLabel)) label->setVisible(!isFull);
}

void CommonEnergyHeader::show(const Display& display, int value, int max) {
    if (display.gauge) {
        display.gauge->setMaximum(float(max));
        display.gauge->setValue(float(value));
    }
    setLabelText(display.label, "%d/%d", value, max);
}

void CommonEnergyHeader::showChange(const Display& display, int value, const std::function<void()>& done) {
    // Otherwise the next tick would put the player's data back.
    unschedule(display.label);
    show(display, value, display.read().max);
    call(done);
}

void CommonEnergyHeader::animateFirstEnergy(int add, const std::function<void()>& done) {
    // Added to the player's data, not to what is shown, so two calls in a row don't add up.
    showChange(_first, Energy::first().value + add, done);
}

void CommonEnergyHeader::animateSecondEnergy(int add, const std::function<void()>& done) {
    showChange(_second, Energy::second().value + add, done);
}

void CommonEnergyHeader::animateSecondEnergyMoveTo(int value, const std::function<void()>& done) {
    showChange(_second, value, done);
}

}  // namespace talvek::parts
