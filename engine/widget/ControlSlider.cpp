/*
 * Turns a number between two ends into the width of a cropped picture and the place of a thumb,
 * and turns a finger's place back into the number. Code and finger both go through setValue, which
 * limits the value, redraws and then tells the targets.
 */
#include "engine/widget/ControlSlider.h"

#include <algorithm>

#include "engine/draw/Sprite.h"

namespace engine {

ControlSlider* ControlSlider::create(const std::string& track, const std::string& progress, const std::string& thumb) {
    return create(Sprite::create(track), Sprite::create(progress), Sprite::create(thumb));
}

ControlSlider* ControlSlider::create(Sprite* track, Sprite* progress, Sprite* thumb) {
    return make<ControlSlider>(track, progress, thumb);
}

bool ControlSlider::init(Sprite* track, Sprite* progress, Sprite* thumb) {
    if (!Control::init()) return false;
    _progress = progress;
    _thumb = thumb;
    // Kept before the first crop, since updateBar cuts each new width out of the whole picture.
    _bar = progress->getTextureRect();
    const Size size = track->getContentSize();
    setContentSize(size);
    track->setPosition(Vec2(size) / 2);
    // Anchored at its left edge, the cropped bar loses width at the right alone.
    progress->setAnchor({0, 0.5f});
    progress->setPosition(0, size.height / 2);
    addChild(track);
    addChild(progress);
    addChild(thumb);
    updateBar();
    return true;
}

void ControlSlider::setMinimum(float minimum) {
    _minimum = minimum;
    // Even an unchanged value needs this call, as its share of the range has moved.
    setValue(_value);
}

void ControlSlider::setMaximum(float maximum) {
    _maximum = maximum;
    setValue(_value);
}

void ControlSlider::setValue(float value) {
    // While the ends are crossed, as with minimum 5 and maximum 1, top is 5 and the value becomes
    // 5.
    const float top = std::max(_minimum, _maximum);
    // In this order a value that is no number becomes the maximum, and never one that differs from itself.
    const float kept = std::max(_minimum, std::min(top, value));
    const bool changed = kept != _value;
    _value = kept;
    // Drawn before the event, so that a target finds bar and value in agreement.
    updateBar();
    if (changed) sendEvent(ValueChanged);
}

void ControlSlider::updateBar() {
    // From 10 to 30 a value of 15 gives 0.25, so a bar 200 wide shows 50.
    const float share = _maximum > _minimum ? (_value - _minimum) / (_maximum - _minimum) : 0;
    _progress->setTextureRect(Rect(_bar.origin, Size(_bar.size.width * share, _bar.size.height)));
    _thumb->setPosition(getContentSize().width * share, getContentSize().height / 2);
}

bool ControlSlider::onTouchBegan(Touch* touch, Event* event) {
    if (!Control::onTouchBegan(touch, event)) return false;
    follow(touch);
    return true;
}

void ControlSlider::onTouchMoved(Touch* touch, Event* event) {
    Control::onTouchMoved(touch, event);
    follow(touch);
}

void ControlSlider::follow(const Touch* touch) {
    if (!isEnabled() || getContentSize().width <= 0) return;
    // A finger beyond either edge gives a value outside the range, which setValue brings back to
    // the end.
    setValue(_minimum + (_maximum - _minimum) * toLocal(touch->location()).x / getContentSize().width);
}

}  // namespace engine
