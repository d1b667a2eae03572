/*
 * Shows a `LimitTrainingCondition` as a ring with a number on a button. `setLimitTrainingConditon`
 * stores the condition and sets ring and label, then `updateButtonView` derives the button's
 * picture and effects from it. A tap runs the callback and derives them again. The condition is
 * kept as a plain pointer, so it must outlive its use here.
 */
#include "app/parts/produce/training/ProduceLimitTrainingButton.h"

#include "app/parameter/produce/ProduceTraining.h"
#include "app/parts/ControlButton.h"
#include "app/parts/produce/Presenting.h"
#include "engine/base/Text.h"
#include "engine/draw/ProgressNode.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

// `ring` is the last part of a file name: "to49" leads to "..._spartaGauge_to49.png".
struct Look {
    const char* ring;
    Color4B text, outline;
};
constexpr Look FULL{"100", {255, 255, 255}, {255, 0, 0}};
constexpr Look AVAILABLE{"over50", {255, 255, 0}, {0, 0, 0}};
constexpr Look LOW{"to49", {94, 228, 227}, {0, 0, 0}};

}  // namespace

// The ring is a child of the button, and so shrinks with it under the finger.
bool ProduceLimitTrainingButton::init() {
    if (!BuilderPart::init("ccbi/parts/produce/top/ProduceLimitTrainingButton.ccbi")) return false;
    setAnchor({0.5f, 0.5f});
    _button = layout()->getVariableAs<ControlButton*>("_button");
    setHandler("_button", [this] {
        if (!_isEnabled) return;
        // The callback comes first because it may change the condition, which the redraw then
        // reads.
        call(_tapCallback);
        updateButtonView();
    });
    return true;
}

void ProduceLimitTrainingButton::setLimitTrainingConditon(const parameter::LimitTrainingCondition* condition) {
    _condition = condition;
    // Full is tested first, so it wins even where the condition also counts as available.
    const Look& look = condition->isFull() ? FULL : condition->isAvailable() ? AVAILABLE : LOW;
    if (!_ring) {
        SceneNode* const groove = layout()->getVariable("_progressCircleBg");
        _ring = ProgressNode::create(
            Sprite::create(format("2d/produce/home/produce_home_gauge_tatara_spartaGauge_%s.png", look.ring)));
        // Half the groove's size is its middle in the groove's own coordinates.
        _ring->setPosition(Vec2(groove->getContentSize()) / 2);
        groove->addChild(_ring);
    }
    // Ring and label share the whole number, so they agree: 49.9 would give 49 in both.
    const int value = int(condition->value);
    _ring->setPercentage(float(value));
    auto* const label = layout()->getVariableAs<Label*>("_valueLabel");
    label->setString(std::to_string(value));
    label->setTextColor(look.text);
    label->setOutline(look.outline, label->outlineWidth());
    updateButtonView();
}

// Full outranks active, and active outranks available; what is left looks unavailable. Effects are
// made on first need and kept, so repeated calls don't stack them.
void ProduceLimitTrainingButton::updateButtonView() {
    if (!_condition) return;
    const char* image = "unavailable";
    if (_condition->isFull()) {
        image = "burst";
        if (!_stateEffect) _stateEffect = addEffect("Burst");
        showMembers(layout(), false, {"_progressCircleNode"});
    } else if (_condition->isActive) {
        image = "on";
        if (!_stateEffect) _stateEffect = addEffect("On");
    } else if (_condition->isAvailable()) {
        image = "available";
        if (!_availableEffect) _availableEffect = addEffect("Available");
    }
    if (_stateEffect) _stateEffect->setVisible(isDue());
    _button->setBackground(format("2d/produce/home/produce_home_btn_tatara_extremeTraining_%s.png", image));
}

// False before a condition is set, so the sub menu can ask at any time.
bool ProduceLimitTrainingButton::isDue() const { return _condition && _condition->isDue(); }

SceneNode* ProduceLimitTrainingButton::addEffect(const char* name) {
    return addLayout(_button, format("ccbi/parts/produce/animation/SpartaTrainingBtn%s.ccbi", name), 1);
}

}  // namespace talvek::parts
