/*
 * Shows one status with its value, coloured by comparison with an original value, and reports taps
 * to its owner. The status has to be set before the values, because it decides whether they get a
 * percent sign.
 */
#include "app/parts/produce/menu/ProduceStatusUpGraphButton.h"

#include "app/parameter/master/Data.h"
#include "app/parts/produce/Presenting.h"
#include "engine/text/Label.h"
#include "lib/StringUtil.h"

namespace talvek::parts {

namespace {

// This and the later ones are percentages.
constexpr int FIRST_RATE_TYPE = 5;
constexpr Color4B UNCHANGED(255, 255, 255), CHANGED(0, 255, 0);

}  // namespace

std::string formatStatusValue(const parameter::master::BattleStatus* status, float value) {
    // The fraction is cut off, not rounded: 12.9 gives "12%" for type 5 and "12" for type 4. A
    // null status gets no percent sign.
    return StringUtil::toStringWithComma(int(value)) + (status && int(status->type) >= FIRST_RATE_TYPE ? "%" : "");
}

void ProduceStatusUpGraphButton::onNodeLoaded(SceneNode*, NodeLoader*) {
    // The callback is read at the time of the tap, so it can be assigned after loading.
    setHandler("_button", [this] { call(_tapCallback, this, Control::TouchUpInside); });
}

void ProduceStatusUpGraphButton::setBattleStatus(const parameter::master::BattleStatus* status) {
    _status = status;
    setSpriteTexture("_statusName", status->getTextSpriteFilePath());
}

void ProduceStatusUpGraphButton::setOrigenalStatus(int value) {
    // Storing the original first makes the comparison in setChangedStatus come out equal, so the
    // label turns white.
    _originalValue = value;
    setChangedStatus(value);
}

void ProduceStatusUpGraphButton::setChangedStatus(int value) {
    setLabelText("_statusLabel", formatStatusValue(_status, float(value)));
    getVariableAs<Label*>("_statusLabel")->setTextColor(value == _originalValue ? UNCHANGED : CHANGED);
}

void ProduceStatusUpGraphButton::setBtnSprite(bool selected) {
    setButtonImage(this, "_button",
                   selected ? "2d/common/01_btn/common_btn_sub_s_p_w130.png" : "2d/common/01_btn/common_btn_sub_s_g_w130.png");
}

}  // namespace talvek::parts
