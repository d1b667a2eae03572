/*
 * Fills a small popup with one icon per status, graded from 1 to 4 by the values of a growth id.
 * setGrowthId finds the adjustment record and walks STATUSES, which pairs an icon's name in the
 * layout with the field to read, and growthTypeOf turns that value into the number in the image's
 * name. init comes first, since it loads the content that holds the icons.
 */
#include "app/parts/produce/PopupProducePolicy.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"

namespace talvek::parts {

using Adjustment = parameter::master::CharacterStatusUpAdjustment;

namespace {

constexpr struct {
    const char* member;
    float Adjustment::*value;
} STATUSES[] = {
    {"_hpIcon", &Adjustment::hpValue},
    {"_attackIcon", &Adjustment::attackValue},
    {"_defenseIcon", &Adjustment::defenseValue},
    {"_speedIcon", &Adjustment::speedValue},
    {"_criticalHitRateIcon", &Adjustment::criticalHitRateValue},
    {"_criticalDamageIcon", &Adjustment::criticalDamageValue},
    {"_effectHitRateIcon", &Adjustment::effectHitRateValue},
    {"_effectResistanceIcon", &Adjustment::effectResistanceValue},
};

// 1.4f lies below 1.4, and counts so.
int growthTypeOf(double value) { return value >= 1.4 ? 4 : value >= 1.15 ? 3 : value >= 0.7 ? 2 : 1; }

}  // namespace

bool PopupProducePolicy::init() {
    if (!PopupFrame::init(PopupType::Small, ButtonNum::One, "ccbi/parts/popup/PopupProducePolicy.ccbi")) return false;
    setTitle("수행방침");
    setButton(ButtonType::Center, ButtonSprite::Close);
    setButtonColor(ButtonType::Center, ButtonColor::Negative);
    return true;
}

void PopupProducePolicy::setGrowthId(int growthId) {
    const auto* const adjustment = rules().findCharacterStatusUpAdjustmentByGrowthId(growthId);
    // For an unknown id the icons stay as they were.
    if (!ASSERTED(adjustment)) return;
    // A value of 1.2f gives type 3 and 0.5f gives type 1. The float widens to double on the way,
    // so 1.4f becomes about 1.39999998 and gives 3, not 4.
    for (const auto& status : STATUSES)
        content()->setSpriteTexture(status.member, "2d/storyCharacter/storycharacter_icon_ growth_type_%d.png",
                                    growthTypeOf(adjustment->*status.value));
}

}  // namespace talvek::parts
