/*
 * Shows a box with a centred mark over it and keeps its state in the mark's visibility alone, so
 * there is no flag to hold in step.
 */
#include "engine/widget/CheckBox.h"

#include "engine/draw/Sprite.h"

namespace engine {

CheckBox* CheckBox::create(const std::string& background, const std::string& mark) { return make<CheckBox>(background, mark); }

bool CheckBox::init(const std::string& background, const std::string& mark) {
    if (!Control::init()) return false;
    Sprite* box = Sprite::create(background);
    _mark = Sprite::create(mark);
    setContentSize(box->getContentSize());
    for (Sprite* sprite : {box, _mark.get()}) {
        sprite->setPosition(Vec2(getContentSize()) / 2);
        addChild(sprite);
    }
    setSelected(false);
    return true;
}

void CheckBox::setSelected(bool selected) { _mark->setVisible(selected); }

bool CheckBox::isSelected() const { return _mark->isVisible(); }

void CheckBox::onTouchEnded(Touch* touch, Event* event) {
    const RefPtr<CheckBox> keep(this);
    const bool tapped = isEnabled() && isTouchInside(touch);
    // Flipped before the base class sends its touch event, so targets of both events see the new
    // state. `keep` holds the control in case one of them lets go of it.
    if (tapped) setSelected(!isSelected());
    Control::onTouchEnded(touch, event);
    if (tapped) sendEvent(ValueChanged);
}

}  // namespace engine
