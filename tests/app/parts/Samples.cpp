/*
 * Keeps the list of all samples and puts a new node of one on the running scene. Constructing a
 * Sample enters its address in the list and nothing takes it out again, so whoever makes a
 * short-lived one has to remove the entry.
 */
#include "tests/app/parts/Samples.h"

#include "app/parts/popup/base/PopupBase.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"

using namespace talvek;

Sample::Sample(std::string name_, std::function<SceneNode*()> make_) : name(std::move(name_)), make(std::move(make_)) {
    all().push_back(this);
}

std::vector<const Sample*>& Sample::all() {
    // Samples in other files register before main() in no fixed order. A static inside the
    // function exists from the first call on, whichever file comes first.
    static std::vector<const Sample*> samples;
    return samples;
}

SceneNode* Sample::show() const {
    SceneNode* const scene = Engine::getInstance()->runningScene();
    SceneNode* const node = make();
    if (!node) return nullptr;
    if (auto* const popup = dynamic_cast<parts::PopupFrame*>(node)) {
        popup->open();
    } else if (auto* const dialog = dynamic_cast<parts::PopupBase*>(node)) {
        dialog->open(scene);
    } else {
        // Centres the node whatever its anchor: 100 x 40 on a scene of 320 x 480 with a middle
        // anchor gives (220, 440) / 2 + (50, 20) = (160, 240).
        node->setPosition((Vec2(scene->getContentSize()) - Vec2(node->getContentSize())) / 2 + node->getAnchorInPoints());
        scene->addChild(node);
    }
    return node;
}
