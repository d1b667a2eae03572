#include "app/scene/Planned.h"

#include "app/scene/SceneManager.h"
#include "engine/widget/Control.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::scene {

namespace {
constexpr auto LAYOUT_FILE_PATH = "ccbi/scene/Planned.ccbi";
}

bool Planned::init(const std::string& title) {
    BuilderNode* const layout = BuilderNode::createFromFile(LAYOUT_FILE_PATH);
    if (!Base::init() || !layout) return false;
    layout->setLabelText("_nameLabel", title);
    if (auto* const button = layout->getVariableAs<Control*>("_returnButton"))
        button->addTarget(
            this, [](Ref*, Control::EventType) { Manager::getInstance()->returnScene(); }, Control::TouchUpInside);
    addChild(layout);
    return true;
}

bool Planned::onBackKeyEventRecieved() {
    Manager::getInstance()->returnScene();
    return true;
}

}  // namespace talvek::scene
