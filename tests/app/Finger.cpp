/*
 * Plays the part of a user: finds nodes among those shown, touches them and lets frames run until
 * the stage is at rest. Every search goes through shownNodes(), whose order from below to above
 * decides which node counts as topmost.
 */
#include "tests/app/Finger.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "app/parts/NodeLoaders.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/text/Label.h"

using namespace talvek;

namespace {

constexpr int BACK_KEY = 6;

// A parent comes before its children, and a hidden node hides its whole subtree. Null is accepted
// and adds nothing.
void collectShown(SceneNode* node, std::vector<SceneNode*>& found) {
    if (!node || !node->isVisible()) return;
    found.push_back(node);
    for (const auto& child : node->getChildren()) collectShown(child, found);
}

}  // namespace

Finger::Finger() {
    register_node_loader();
    // The manager is shared, so this state outlasts the Finger.
    scene::TutorialManager::getInstance()->_section = scene::TutorialManager::FINISHED;
}

void Finger::press(const std::string& name) {
    settle();
    const SceneNode* const node = find(name);
    // A failed ASSERT leaves only this method; the calling test runs on.
    ASSERT_TRUE(node) << name << " is not to be seen";
    tap(node);
    settle();
}

void Finger::press(const SceneNode* node) {
    // Holds the node while frames run, as closing parts could otherwise release it before the
    // check below.
    const RefPtr<SceneNode> kept(const_cast<SceneNode*>(node));
    settle();
    ASSERT_TRUE(node && node->isOnStage() && node->isShown()) << "the node is not to be seen";
    tap(node);
    settle();
}

void Finger::answer(ButtonType type) {
    settle();
    const parts::PopupFrame* const popup = topPopup();
    ASSERT_TRUE(popup) << "no popup is open";
    const Control* const button = popup->getButton(type);
    ASSERT_TRUE(button && button->isShown()) << "the popup \"" << popup->getTitle() << "\" has no such button";
    tap(button);
    settle();
}

void Finger::back() {
    settle();
    pressBack();
    settle();
}

void Finger::tap(const SceneNode* node) {
    // The touch goes to the middle of the box and not to the node itself, so something lying over
    // that point can catch it.
    const Rect box = node->worldBox();
    stage.tap({box.midX(), box.midY()});
}

void Finger::pressBack() {
    stage.dispatcher->key(BACK_KEY, true);
    stage.dispatcher->key(BACK_KEY, false);
}

void Finger::trigger(SceneNode* button) {
    // The cast gives null for a null node as well as for one that isn't a control.
    auto* const control = dynamic_cast<Control*>(button);
    ASSERT_TRUE(control) << "no button";
    control->sendEvent(Control::TouchUpInside);
}

SceneNode* Finger::find(const std::string& name) const {
    const std::vector<SceneNode*> nodes = shownNodes();
    // Searching from the end finds the topmost of several nodes with the same name.
    const auto found = std::find_if(nodes.rbegin(), nodes.rend(), [&](SceneNode* node) { return node->getName() == name; });
    return found != nodes.rend() ? *found : nullptr;
}

bool Finger::reads(const std::string& words) const {
    const std::vector<Label*> labels = findAll<Label>();
    return std::any_of(labels.begin(), labels.end(),
                       [&](const Label* label) { return label->getString().find(words) != std::string::npos; });
}

std::vector<SceneNode*> Finger::shownNodes() const {
    std::vector<SceneNode*> nodes;
    collectShown(stage.scene(), nodes);
    // Comes after the scene because it lies above it.
    collectShown(stage.engine->notificationNode(), nodes);
    return nodes;
}
