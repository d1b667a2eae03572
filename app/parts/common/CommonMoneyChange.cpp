/*
 * Shows two amounts with separators and picks the colour of the second one and the arrow from how
 * they compare.
 */
#include "app/parts/common/CommonMoneyChange.h"

#include <string>

#include "engine/text/Label.h"
#include "lib/StringUtil.h"

namespace talvek::parts {

CommonMoneyChange* CommonMoneyChange::create() {
    return dynamic_cast<CommonMoneyChange*>(createFromFile("ccbi/parts/common/CommonMoneyChange.ccbi"));
}

void CommonMoneyChange::setup(long long before, long long after) {
    struct Look {
        Color3B color;
        const char* arrow;
    };
    // The first match counts: 500 to 800 is a green plus, 500 to -200 a red shortage, 500 to 300 a
    // white minus. Equal amounts look like the last case.
    const Look look = after > before ? Look{Color3B::GREEN, "plus"}
                      : after < 0    ? Look{Color3B::RED, "shortage"}
                                     : Look{Color3B::WHITE, "minus"};
    setLabelText("before", StringUtil::toStringWithComma(before));
    setLabelText("after", StringUtil::toStringWithComma(after));
    if (auto* const label = getVariable("after")) label->setColor(look.color);
    setSpriteTexture("arrow", "2d/common/13_icon/common_icon_arrow_%s.png", look.arrow);
}

}  // namespace talvek::parts
