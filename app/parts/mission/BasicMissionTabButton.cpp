/*
 * Runs a mission tab from two separate states, active and locked, for basic and story groups
 * alike. setActive and setLock each store their state and end in updateButton, which allows taps
 * only when neither holds. onNodeLoaded wires the button when the layout is loaded, and
 * setParameter then sets the image and the lock for a group.
 */
#include "app/parts/mission/BasicMissionTabButton.h"

#include "app/parameter/user/QuestProgress.h"
#include "app/parts/ControlButton.h"
#include "app/parts/common/Badge.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

BasicMissionTabButton* BasicMissionTabButton::create() {
    return dynamic_cast<BasicMissionTabButton*>(createFromFile("ccbi/parts/mission/BasicMissionTabButton.ccbi"));
}

void BasicMissionTabButton::onNodeLoaded(SceneNode*, NodeLoader*) {
    getVariableAs<ControlButton*>("_btn")->soundKind = ControlButton::TAB;
    setHandler("_btn", [this] { call(_tapCallback); });
    setLock(false);
}

void BasicMissionTabButton::setParameter(const parameter::master::BasicMissionGroup* group) {
    setSpriteTexture("_image", group->missionGroupImagePath);
    setLock(false);
}

void BasicMissionTabButton::setParameter(const parameter::master::StoryMissionGroup* group) {
    setSpriteTexture("_image", group->imagePath);
    // Only a story group of the type RUNE can be locked here, and only until its release condition
    // is met.
    const bool isRune = group->storyMissionGroupType == parameter::master::StoryMissionGroup::GroupType::RUNE;
    setLock(isRune && !parameter::user::release_condition::rune());
}

void BasicMissionTabButton::setActive(bool isActive) {
    // The animation runs only on a real change, so setting the same state twice doesn't restart
    // it. exchange has stored the new state by the time updateButton reads it.
    if (std::exchange(_active, isActive) != isActive) runAnimation(isActive ? "in" : "out");
    updateButton();
}

void BasicMissionTabButton::setLock(bool isLocked) {
    _locked = isLocked;
    showMembers(this, isLocked, {"_lockNode"});
    updateButton();
}

void BasicMissionTabButton::updateButton() { getVariableAs<Control*>("_btn")->setEnabled(!_active && !_locked); }

void BasicMissionTabButton::setBadgeCount(int count) { getVariableAs<Badge*>("_badge")->setString(count); }

}  // namespace talvek::parts
