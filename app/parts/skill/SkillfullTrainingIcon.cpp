/*
 * Shows a training menu with a background, mark and animation that depend on whether an event
 * waits there. The setters store state and updateIcon() applies it.
 */
#include "app/parts/skill/SkillfullTrainingIcon.h"

#include "engine/action/Actions.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

void SkillfullTrainingIcon::onEnter() {
    BuilderNode::onEnter();
    updateIcon();
}

void SkillfullTrainingIcon::setTraining(const parameter::master::TrainingMenu* training, bool hasEvent) {
    setTraining(training);
    setHasEvent(hasEvent);
    updateIcon();
}

void SkillfullTrainingIcon::updateIcon() {
    setSpriteTexture("_bg", std::string(_hasEvent ? HAS_EVENT_BG_FILE_PATH : NORMAL_BG_FILE_PATH));
    showMembers(this, _hasEvent, {"_exclamationIcon"});
    if (_training) setSpriteTexture("_trainingName", _training->nameImagePath);
    // The animation starts only on stage, so onEnter() calls updateIcon() again for an icon that
    // was set up earlier.
    if (isOnStage()) runAnimation(_hasEvent ? "hasEvent" : "normal");
}

void SkillfullTrainingIcon::runJumpAction() {
    SceneNode* const icon = getVariable("_bg");
    if (!icon) return;
    const Vec2 middle = Vec2(getContentSize()) / 2;
    // Ends a jump still under way, so that two do not pull at the icon together.
    icon->stopActions();
    icon->setScale(0.5f);
    icon->setPositionY(middle.y - 4);
    icon->runAction(ScaleTo::create(0.18f, 1));
    // Rises to 7 above the middle and settles in 0.12 + 0.06 seconds, just as the growth of 0.18
    // seconds ends.
    icon->runAction(Sequence::create({MoveTo::create(0.12f, middle + Vec2(0, 7)), MoveTo::create(0.06f, middle)}));
}

}  // namespace talvek::parts
