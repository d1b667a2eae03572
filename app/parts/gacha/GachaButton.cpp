/*
 * Wraps a layout with a single button and forwards its taps to _drawCallback. The setters only
 * change pictures, labels and visibility, so they can be called again whenever the offer changes.
 */
#include "app/parts/gacha/GachaButton.h"

#include "engine/widget/ControlButton.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

// Null when the part can't be made or its layout fails to load.
GachaButton* GachaButton::createWithType(bool isMini) {
    auto* const button = make<GachaButton>();
    return button && button->initWithType(isMini) ? button : nullptr;
}

bool GachaButton::initWithType(bool isMini) {
    if (!BuilderPart::init(isMini ? "ccbi/parts/gacha/GachaButtonMini.ccbi" : "ccbi/parts/gacha/GachaButton.ccbi")) return false;
    setAnchor(layout()->getAnchor());
    layout()->setPosition(Vec2(getContentSize()) / 2);
    // The callback is looked up at each tap, so it may be set or replaced after creation.
    setHandler("_btn", [this] { call(_drawCallback); });
    return true;
}

void GachaButton::setup(const std::string& priceText, int drawCount) {
    // The text "0" selects picture 0 whatever the count: ten draws for "0" load the picture ending
    // in 0, for "300" the one ending in 10.
    layout()->setSpriteTexture("_draw", "2d/home/gacha/gacha_home_text_gacha_%d.png", priceText == "0" ? 0 : drawCount);
    layout()->setLabelText("_count", priceText);
}

void GachaButton::setupOneMore(const std::string& priceText) {
    showMembers(layout(), false, {"_badge"});
    layout()->setSpriteTexture("_draw", "2d/gacha/btn_text_onemore.png");
    layout()->setLabelText("_count", priceText);
}

// An empty path hides the badge.
void GachaButton::setBadgeInfo(const std::string& imagePath, const std::string& comment) {
    showMembers(layout(), !imagePath.empty(), {"_badge"});
    if (!imagePath.empty()) layout()->setSpriteTexture("_badge", imagePath);
    layout()->setLabelText("_badgeComment", comment);
}

void GachaButton::setButtonBgType(bool isPurple) {
    layout()->getVariableAs<engine::ControlButton*>("_btn")->setBackground(isPurple ? "2d/home/gacha/gacha_btn_p_w168_purple.png"
                                                                                    : "2d/home/gacha/gacha_btn_p_w168_pink.png");
}

void GachaButton::setAvaiable(bool isAvailable) {
    SceneNode* const cover = layout()->getVariable("_nodeInactive");
    // A layout without this cover keeps its button as it is.
    if (!cover) return;
    cover->setVisible(!isAvailable);
    layout()->getVariableAs<Control*>("_btn")->setEnabled(isAvailable);
}

// Only the look changes; a tap still runs _drawCallback.
void GachaButton::changeTutorialView() {
    showMembers(layout(), true, {"okbtn"});
    showMembers(layout(), false, {"bg", "_draw", "_badge", "_icon", "_count"});
}

}  // namespace talvek::parts
