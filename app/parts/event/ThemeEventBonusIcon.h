#pragma once

#include "app/parameter/master/ThemeEventTables.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// Marks a character that gains more points in a theme event, and says how much more.
class ThemeEventBonusIcon : public BuilderPart {
public:
    static ThemeEventBonusIcon* create() { return make<ThemeEventBonusIcon>(); }
    bool init() override;
    void setCharacterBonus(const parameter::master::ThemeEventCharacterEventBonus* bonus);
    // 0.15 is 15 percent.
    void setBonusValue(float bonus);
    void setIconTexture(const parameter::master::ThemeEvent* event);
    // Blinks from now on.
    void runAnimation();
};

}  // namespace talvek::parts
