/*
 * Shows the weather of the current run in a popup and passes on taps for the rainbow bridge and
 * the point conversion. init reads the run's rainbow data once and picks one of two layouts: under
 * the rainbow just the point gauge is filled, otherwise showWeather and showButtons fill the rest.
 * The tap handlers fetch the data again and test the conditions themselves, so a callback runs
 * just when its action is allowed.
 */
#include "app/parts/produce/weather/PopupRainbowMiracle.h"

#include <algorithm>

#include "app/parameter/produce/ThisRun.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/produce/Presenting.h"
#include "app/parts/produce/training/ProduceRainbow.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "lib/Assert.h"
#include "lib/Localized.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

using parameter::TrainingRainbow;

constexpr auto GAUGES_NOT_FULL = "모든 날씨 게이지가 최대가 되면\n발동됩니다.";

std::string layoutPath(const char* name) { return format("ccbi/parts/produce/specified/03/%s.ccbi", name); }

// The variant is the last part of the file name: "home_btn_conversion_m" with "active" gives
// 2d/produce/specified/03/home/home_btn_conversion_m_active.png.
std::string picturePath(const char* name, const std::string& variant) {
    return format("2d/produce/specified/03/home/%s_%s.png", name, variant.c_str());
}

// On LAST_BRIDGE_TURN itself the bridge still counts as open; it takes a later turn to clear it.
bool isBridgeCleared(const TrainingRainbow& rainbow) { return rainbow.turn > TrainingRainbow::LAST_BRIDGE_TURN; }

bool isConverterReleased(const TrainingRainbow& rainbow) { return rainbow.releasePointConverter > 0; }

void refuse(const char* reason) { PopupUtil::showTextPopup(localized(Localized::CONFIRM), reason); }

void showEffectList() {
    PopupUtil::showContentPopup_("날씨효과 일람", PopupFrame::PopupType::Medium,
                                 BuilderNode::createFromFile(layoutPath("PopupWeatherEffectList").c_str()));
}

void showGauge(BuilderNode* gauge, int32_t power, bool isCurrent) {
    // A negative power is drawn as an empty gauge. The cast to float comes before the division, so
    // half of FULL_GAUGE gives 0.5 and not 0.
    ProduceRainbow::setGaugeWidth(gauge->getVariableAs<Sprite*>("gauge"),
                                  float(std::max(power, 0)) / TrainingRainbow::FULL_GAUGE);
    showMembers(gauge, false, {"gaugeAdd"});
    // Tests for exactly FULL_GAUGE, so the mark relies on the power stopping there.
    showMembers(gauge, power == TrainingRainbow::FULL_GAUGE, {"max"});
    gauge->runAnimation(isCurrent ? "active" : "normal");
}

}  // namespace

bool PopupRainbowMiracle::init() {
    const TrainingRainbow* const rainbow = thisRun::rainbow();
    // Without rainbow data there is nothing to show, and init fails before the frame is built.
    if (!ASSERTED(rainbow)) return false;
    const bool isUnderRainbow = rainbow->weather == TrainingRainbow::RAINBOW;
    const std::string file = layoutPath(isUnderRainbow ? "PopupRainbowMiracleOn" : "PopupRainbowMiracle");
    if (!PopupFrame::init(PopupType::Medium, ButtonNum::One, file)) return false;
    setTitle(localized(Localized::RAINBOW_MIRACLE));
    setButton(ButtonType::Center, ButtonSprite::Close);
    setButtonColor(ButtonType::Center, ButtonColor::Negative);
    setHandler("btnHelp", [] { showEffectList(); });
    // The layout for the rainbow has its own single gauge, so init ends here and sets up neither
    // the weather list nor the two action buttons.
    if (isUnderRainbow) {
        ProduceRainbow::setRainbowPointCcb(content()->getVariableAs<BuilderNode*>("gauge"),
                                           rainbow->power[TrainingRainbow::RAINBOW], 0);
        return true;
    }
    showWeather(*rainbow);
    showButtons(*rainbow);
    return true;
}

void PopupRainbowMiracle::showWeather(const TrainingRainbow& rainbow) {
    const std::string color = TrainingRainbow::getWeatherColor(rainbow.weather);
    content()->setSpriteTexture("header", picturePath("popup_rainbowMiracle_header", color));
    content()->setSpriteTexture("icon", picturePath("icon_btn_status", color));
    content()->setSpriteTexture("desc", picturePath("home_icon_weather_effect", color));
    const auto* const list = content()->getVariableAs<BuilderNode*>("gaugeList");
    for (const TrainingRainbow::Weather weather : TrainingRainbow::BasicWeathers) {
        // The weather's number is part of the member's name in the layout, and is also the index
        // into power.
        auto* const gauge = list->getVariableAs<BuilderNode*>(format("gauge%d", weather).c_str());
        gauge->setLabelText("name", TrainingRainbow::getWeatherString(weather));
        showGauge(gauge, rainbow.power[weather], weather == rainbow.weather);
    }
}

void PopupRainbowMiracle::showButtons(const TrainingRainbow& rainbow) {
    // Changes the picture only. A button that looks inactive can still be tapped and then explains
    // itself through refuse.
    const auto look = [&](bool isOpen) { return isOpen && rainbow.canPerformEvent() ? "active" : "inactive"; };
    setButtonImage(content(), "btnRainbow", picturePath("home_btn_rainbowBridge", look(!isBridgeCleared(rainbow))));
    setButtonImage(content(), "btnPoint", picturePath("home_btn_conversion_m", look(isConverterReleased(rainbow))));
    // The lock depends on the release alone, not on the gauges: a released converter with gauges
    // that are not full looks inactive but has no lock.
    showMembers(content(), !isConverterReleased(rainbow), {"btnPointLock"});
    setHandler("btnRainbow", [this] { onTappedBridge(); });
    setHandler("btnPoint", [this] { onTappedPoint(); });
}

void PopupRainbowMiracle::onTappedBridge() {
    const TrainingRainbow& rainbow = *thisRun::rainbow();
    // A cleared bridge is named first, since filling the gauges would not help there.
    // onTappedPoint puts its lock first in the same way.
    if (isBridgeCleared(rainbow)) return refuse("무지개 다리는 이미 클리어했습니다.");
    if (!rainbow.canPerformEvent()) return refuse(GAUGES_NOT_FULL);
    call(_bridgeCallback);
}

void PopupRainbowMiracle::onTappedPoint() {
    const TrainingRainbow& rainbow = *thisRun::rainbow();
    if (!isConverterReleased(rainbow)) return refuse("포인트 변환은\n３권에서 해방됩니다.");
    if (!rainbow.canPerformEvent()) return refuse(GAUGES_NOT_FULL);
    call(_pointCallback);
}

}  // namespace talvek::parts
