/*
 * Runs the buttons under a story: speed, automatic play and the log. The footer keeps the chosen
 * speed and the automatic flag itself; a press changes them, redraws the buttons, shows a short
 * alert and then tells the owner through a callback. The setters only store and redraw, so an
 * owner can bring the footer in line without being called back. The layout must be loaded before
 * the x4 button can be added.
 */
#include "app/parts/novel/NovelFooter.h"

#include "app/parts/AlertMessage.h"
#include "app/parts/ControlButton.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"
#include "lib/Audio.h"

namespace talvek::parts {

namespace {

constexpr float ALERT_HEIGHT = 50;

// The picture's name is put together from its parts: "x2_" and true give
// novel_config_text_x2_on.png. A null button is passed over, as the x4 one is until it has been
// added.
void light(ControlButton* button, const char* name, bool isOn) {
    if (button) button->setBackground(format("2d/novel/novel_config_text_%s%s.png", name, isOn ? "on" : "off"));
}

}  // namespace

std::string getSpeedMessage(NovelSpeedType type) {
    switch (type) {
        case NovelSpeedType::X1: return "스피드 x1";
        case NovelSpeedType::X2: return "스피드 x2";
        case NovelSpeedType::X4: return "스피드 x4";
    }
    (void)ASSERTED(false);
    return "";
}

// Null if the root of the layout is not a `NovelFooter`.
NovelFooter* NovelFooter::create() { return dynamic_cast<NovelFooter*>(createFromFile(LAYOUT_FILE_PATH)); }

void NovelFooter::onNodeLoaded(SceneNode*, NodeLoader*) {
    _doubleSpeedButton = getVariableAs<ControlButton*>("_doubleSpeedButton");
    _autoButton = getVariableAs<ControlButton*>("_autoButton");
    _logButton = getVariableAs<ControlButton*>("_logButton");
    setHandler("_doubleSpeedButton", [this] { toggleSpeed(NovelSpeedType::X2); });
    setHandler("_autoButton", [this] { toggleAuto(); });
    setHandler("_logButton", [this] { call(logCallback); });
}

void NovelFooter::onEnter() {
    BuilderNode::onEnter();
    SceneNode* const place = getVariable("_alertLocator");
    // Entering again keeps the first alert message instead of adding a second.
    if (_alertMessage || !ASSERTED(place)) return;
    _alertMessage = AlertMessage::create();
    place->addChild(_alertMessage);
}

void NovelFooter::addQuadSpeedButton() {
    SceneNode* const place = getVariable("_quadSpeedButtonNode");
    SceneNode* const ground = getVariable("_speedButtonBg");
    const SceneNode* const both = getVariable("_speedButtonNode");
    if (_quadSpeedButton || !ASSERTED(place && ground && both && _doubleSpeedButton)) return;
    _quadSpeedButton = ControlButton::create();
    _quadSpeedButton->setPreferredSize(_doubleSpeedButton->preferredSize());
    // Silent because its handler plays the sound itself.
    _quadSpeedButton->soundKind = ControlButton::SILENT;
    assignMember(this, "_quadSpeedButton", _quadSpeedButton);
    setHandler("_quadSpeedButton", [this] {
        Audio::getInstance()->playSE("se_1001");
        toggleSpeed(NovelSpeedType::X4);
    });
    _quadSpeedButton->setName("_quadSpeedButton");
    // The ground behind the buttons grows to the size of the node for both speeds.
    ground->setContentSize(both->getContentSize());
    place->addChild(_quadSpeedButton);
    // The speed may have been set before this button existed, so its picture is brought up to date
    // now.
    updateTempoButton();
}

void NovelFooter::setSpeedType(NovelSpeedType type) {
    _speedType = type;
    updateTempoButton();
}

void NovelFooter::setAuto(bool isAuto) {
    _isAuto = isAuto;
    updateAutoButton();
}

void NovelFooter::setTouchEnabled(bool enabled) {
    for (ControlButton* const button : {_doubleSpeedButton, _quadSpeedButton, _autoButton, _logButton})
        if (button) enabled ? button->resume() : button->pause();
}

void NovelFooter::toggleSpeed(NovelSpeedType type) {
    // A press on the speed that is already on goes back to x1: at x2, the x2 button gives x1,
    // while the x4 button gives x4.
    setSpeedType(_speedType == type ? NovelSpeedType::X1 : type);
    alert(getSpeedMessage(_speedType));
    call(speedCallback, _speedType);
}

void NovelFooter::toggleAuto() {
    setAuto(!_isAuto);
    alert(_isAuto ? "자동ON" : "자동OFF");
    call(autoCallback, _isAuto);
}

void NovelFooter::alert(const std::string& text) {
    // Keeps the message's own x and sets only its height. Before `onEnter` has made the message,
    // nothing is shown.
    if (_alertMessage) _alertMessage->alert({_alertMessage->getPositionX(), ALERT_HEIGHT}, text);
}

// Both are redrawn from the one stored speed, so they are never lit together, and at x1 both are
// off.
void NovelFooter::updateTempoButton() {
    light(_doubleSpeedButton, "x2_", _speedType == NovelSpeedType::X2);
    light(_quadSpeedButton, "x4_", _speedType == NovelSpeedType::X4);
}

void NovelFooter::updateAutoButton() { light(_autoButton, "", _isAuto); }

}  // namespace talvek::parts
