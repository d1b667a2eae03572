#pragma once

#include <string>

#include "engine/widget/Control.h"

namespace engine {

class Sprite;

// A mark that a tap sets and takes away, which is told as `ValueChanged`. Off at first.
class CheckBox : public Control {
public:
    static CheckBox* create(const std::string& background, const std::string& mark);
    using Control::init;
    virtual bool init(const std::string& background, const std::string& mark);

    // By code it is not told.
    void setSelected(bool selected);
    bool isSelected() const;
    void onTouchEnded(Touch* touch, Event* event) override;

private:
    RefPtr<Sprite> _mark;
};

}  // namespace engine
