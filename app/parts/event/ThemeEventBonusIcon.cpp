/*
 * Loads a small badge from its layout and fills in a percentage and a picture from one bonus
 * record. The blinking is separate: whoever owns the badge has to start it.
 */
#include "app/parts/event/ThemeEventBonusIcon.h"

#include "engine/action/Actions.h"

namespace talvek::parts {

bool ThemeEventBonusIcon::init() { return BuilderPart::init("ccbi/parts/eventBase/themeEvent/ThemeEventBonusIcon.ccbi"); }

void ThemeEventBonusIcon::setCharacterBonus(const parameter::master::ThemeEventCharacterEventBonus* bonus) {
    setBonusValue(bonus->eventBonus);
    setIconTexture(bonus->themeEvent);
}

// One decimal is kept, so 0.125 shows as +12.5%.
void ThemeEventBonusIcon::setBonusValue(float bonus) { layout()->setLabelText("_bonusLabel", "+%.1f%%", double(bonus * 100)); }

void ThemeEventBonusIcon::setIconTexture(const parameter::master::ThemeEvent* event) {
    // Without an event the picture set before stays.
    if (event) layout()->setSpriteTexture("_icon", event->itemImagePath);
}

void ThemeEventBonusIcon::runAnimation() {
    // Lists fill their cards again at every tap.
    if (actionCount() > 0) return;
    // One round takes three seconds: one at rest, one fading out, one fading back.
    runAction(Repeat::create(Sequence::create(
        {Delay::create(1), EaseOut::create(FadeTo::create(1, 0), 2), EaseIn::create(FadeTo::create(1, 255), 2)})));
}

}  // namespace talvek::parts
