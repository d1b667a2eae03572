/*
 * Wires three buttons to the owner's callbacks and picks their pictures. Taps on them, and on the
 * two optional controls, pass through `guarded`, which decides when the tap comes whether it
 * counts. The setters store what the pictures depend on and then call `updateView`, which chooses
 * active or inactive looks; `setButtonImage` adds the size.
 */
#include "app/parts/produce/training/ProduceHomeSubMenu.h"

#include "app/parameter/produce/ThisRun.h"
#include "app/parts/ControlButton.h"
#include "app/parts/produce/Presenting.h"
#include "app/parts/produce/training/ProduceLimitTrainingButton.h"
#include "app/parts/produce/training/ProduceRainbow.h"
#include "engine/base/Text.h"

namespace talvek::parts {

void ProduceHomeSubMenu::onNodeLoaded(SceneNode*, NodeLoader*) {
    setHandler("_buttonSleep", guarded([this] { call(_sleepCallback); }));
    setHandler("_buttonRefresh", guarded([this] { call(_refreshCallback); }));
    setHandler("_buttonTeacher", guarded([this] { call(_teacherCallback); }));
}

std::function<void()> ProduceHomeSubMenu::guarded(std::function<void()> tap) const {
    // Both conditions are read at the tap, not here, so a later `setEnabled(false)` also stops
    // handlers made before it.
    return [this, tap = std::move(tap)] {
        if (_isEnabled && thisRun::isUnderWay()) call(tap);
    };
}

void ProduceHomeSubMenu::setRainbowButton(const std::function<void()>& tap) {
    runAnimation("rainbow");
    _isSmall = true;
    // A gauge settles on bars or counter when it is built, so it is replaced to follow a change of
    // weather.
    if (_rainbow) _rainbow->removeFromParent();
    _rainbow = ProduceRainbow::createGaugeWithInfo();
    _rainbow->_touchCallback = guarded(tap);
    getVariable("_optionNode")->addChild(_rainbow);
    updateView();
}

void ProduceHomeSubMenu::setLimitTrainingButton(const parameter::LimitTrainingCondition* condition, std::function<void()> tap) {
    runAnimation("limitTraining");
    _isSmall = true;
    if (!_limitButton) getVariable("_optionNode")->addChild(_limitButton = ProduceLimitTrainingButton::create());
    // The condition goes in before `updateView`, which asks this button whether it is due.
    _limitButton->setLimitTrainingConditon(condition);
    _limitButton->_tapCallback = guarded(std::move(tap));
    updateView();
}

void ProduceHomeSubMenu::setSmallButtonFlag(bool isSmall) {
    if (std::exchange(_isSmall, isSmall) != isSmall) updateView();
}

// Camp outranks a due training: with both, sleep alone looks active. Due without camp greys out
// all three.
void ProduceHomeSubMenu::updateView() {
    const bool mustTrain = _limitButton && _limitButton->isDue();
    setSleepButtonEnabled(_campFlag || !mustTrain);
    setRefreshButtonEnabled(!_campFlag && !mustTrain);
    setTeacherButtonEnable(!_campFlag && !mustTrain && _masterFlag);
}

void ProduceHomeSubMenu::setSleepButtonEnabled(bool isActive) {
    setButtonImage("_buttonSleep", isActive ? "sleep" : "sleep_inactive");
}

void ProduceHomeSubMenu::setRefreshButtonEnabled(bool isActive) {
    setButtonImage("_buttonRefresh", isActive ? "play" : "play_inactive");
}

void ProduceHomeSubMenu::setTeacherButtonEnable(bool isActive) {
    setButtonImage("_buttonTeacher", isActive ? "teacher_active" : "teacher_inactive");
}

void ProduceHomeSubMenu::setButtonImage(const char* member, const char* name) {
    auto* const button = getVariableAs<ControlButton*>(member);
    // "sleep" with `_isSmall` ends in "sleep_s.png". The size is taken again afterwards, since the
    // new picture may differ in size.
    button->setBackground(format("2d/produce/home/produce_home_btn_%s_%s.png", name, _isSmall ? "s" : "m"));
    button->setPreferredSize(button->naturalSize(Control::State::Normal));
}

void ProduceHomeSubMenu::setEnabled(bool enabled) {
    _isEnabled = enabled;
    if (_limitButton) _limitButton->setEnabledButton(enabled);
}

}  // namespace talvek::parts
