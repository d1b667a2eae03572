#pragma once

#include <string>

#include "engine/widget/Control.h"

namespace engine {

class Sprite;

// A value between two ends, shown as a bar that fills from the left. Mostly a gauge; a finger may drag it. Tells
// `ValueChanged` whenever the value really changed, by finger or code. At first 0, between 0 and 1.
class ControlSlider : public Control {
public:
    static ControlSlider* create(const std::string& track, const std::string& progress, const std::string& thumb);
    static ControlSlider* create(Sprite* track, Sprite* progress, Sprite* thumb);
    using Control::init;
    virtual bool init(Sprite* track, Sprite* progress, Sprite* thumb);

    // The ends may be set in any order. While the maximum is not above the minimum the bar is empty.
    void setMinimum(float minimum);
    float getMinimum() const { return _minimum; }
    void setMaximum(float maximum);
    float getMaximum() const { return _maximum; }
    // Kept between the ends.
    void setValue(float value);
    float getValue() const { return _value; }

    bool onTouchBegan(Touch* touch, Event* event) override;
    void onTouchMoved(Touch* touch, Event* event) override;

private:
    void follow(const Touch* touch);
    void updateBar();

    RefPtr<Sprite> _progress, _thumb;
    // The whole progress picture.
    Rect _bar;
    float _minimum = 0, _maximum = 1, _value = 0;
};

}  // namespace engine
