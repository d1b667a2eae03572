/*
 * Gathers short helpers with which the screens of a run show words, play sounds and timelines,
 * load layouts and change button images. They keep no state of their own: what lasts is set on the
 * node that is passed in.
 */
#include "app/parts/produce/Presenting.h"

#include "app/parts/AlertMessage.h"
#include "app/parts/ControlButton.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/Audio.h"

namespace talvek::parts {

Vec2 screenCentre() { return Vec2(Engine::getInstance()->visibleSize()) / 2; }

void showAlert(const std::string& text) { AlertMessage::showInMiddle(text); }

void playSound(const std::string& cue) { Audio::getInstance()->playSE(cue); }

BuilderNode* addLayout(SceneNode* parent, const std::string& file, int z) {
    BuilderNode* const layout = BuilderNode::createFromFile(file.c_str());
    if (ASSERTED(layout && parent)) parent->addChild(layout, z);
    return layout;
}

void playTimeline(BuilderNode* node, const std::string& name, std::function<void()> done) {
    // Set before the timeline starts, so that its end can't be missed. The callback stays on the
    // node: `done` runs again whenever a timeline of that name ends, while the end of another one
    // is ignored.
    node->_animationCompletedCallback = [name, done = std::move(done)](const std::string& finished) {
        if (finished == name) call(done);
    };
    node->runAnimation(name.c_str());
}

void setButtonImage(const BuilderNode* layout, const char* member, const std::string& image) {
    auto* const button = layout->getVariableAs<engine::ControlButton*>(member);
    if (!button) return reportMissingMember(layout, member);
    button->setBackground(image);
}

}  // namespace talvek::parts
