/*
 * Shows a skill discount's name and plate, and tells a tap on the plate from a scroll. The
 * listener is registered in init, but it takes no touch until onNodeLoaded has found the plate. A
 * tap then goes to tapCallback if one is set, otherwise to a popup with the description.
 */
#include "app/parts/skill/CellDiscountSkill.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/master/SkillTables.h"
#include "app/parts/skill/PopupSkillDiscountDescription.h"
#include "engine/event/EventDispatcher.h"
#include "engine/event/Touch.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {
// A finger that went as far meant to scroll.
constexpr float DRAG_DISTANCE = 5;
}  // namespace

bool CellDiscountSkill::init() {
    if (!BuilderNode::init()) return false;
    TouchListener* const listener = TouchListener::create();
    listener->onTouchBegan = [this](Touch* touch, Event*) {
        _isTap = true;
        return isShown() && _plate && _plate->worldBox().contains(touch->start());
    };
    listener->onTouchMoved = [this](Touch* touch, Event*) {
        // Once the finger has been 5 away the touch is no tap any more, even if it comes back to
        // where it began.
        if (touch->location().distance(touch->start()) >= DRAG_DISTANCE) _isTap = false;
    };
    listener->onTouchEnded = [this](Touch* touch, Event*) {
        // The distance is measured again, because the finger may be lifted farther away than the
        // last move told.
        if (_isTap && touch->location().distance(touch->start()) < DRAG_DISTANCE) onTap(touch);
    };
    Engine::getInstance()->dispatcher()->add(listener, this);
    return true;
}

void CellDiscountSkill::onNodeLoaded(SceneNode*, NodeLoader*) { _plate = getVariable("bg"); }

void CellDiscountSkill::setup(const parameter::master::SkillDiscount* skillDiscount) {
    if (!ASSERTED(skillDiscount)) return;
    _skillDiscount = skillDiscount;
    setLabelText("text", skillDiscount->discountName);
    // A discount without an element keeps the plate's present texture.
    if (skillDiscount->element)
        setSpriteTexture(
            "bg", gui::util::getSkillDiscountBasePath(skillDiscount->element->elementType, skillDiscount->skillRarityType));
}

void CellDiscountSkill::onTap(Touch* touch) {
    // Any callback replaces the popup, even one that does nothing, and it is called whether or not
    // the description is enabled.
    if (tapCallback) return call(tapCallback, this, touch);
    if (!isDescriptionEnabled || !_skillDiscount) return;
    auto* const popup = PopupSkillDiscountDescription::create();
    if (!popup) return;
    popup->setSkillDiscount(_skillDiscount);
    popup->open();
}

}  // namespace talvek::parts
