/*
 * Shows a title and a way out, so that a flow passing through this scene can go on. The button and
 * the back key both end in leave, which picks one of three exits: the opener's callback, the next
 * step of the tutorial, or the previous scene.
 */
#include "app/scene/Planned.h"

#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "app/scene/TutorialControllers.h"
#include "app/scene/TutorialManager.h"
#include "engine/widget/Control.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::scene {

namespace {
constexpr auto LAYOUT_FILE_PATH = "ccbi/scene/Planned.ccbi";

void finishLesson() {
    auto* const run = TutorialManager::getInstance()->getProduceTutorialController();
    // Decided before finish is called, from the state the lesson ended in. At COMPLETION or later
    // nothing more is started.
    const bool hasNextStep = run && run->_produceTutorialState < TutorialProduceController::COMPLETION;
    TutorialManager::getInstance()->finish();
    if (hasNextStep) run->start();
}
}  // namespace

bool Planned::init(const std::string& title) {
    BuilderNode* const layout = BuilderNode::createFromFile(LAYOUT_FILE_PATH);
    if (!Base::init() || !layout) return false;
    layout->setLabelText("_nameLabel", title);
    if (auto* const button = layout->getVariableAs<Control*>("_returnButton"))
        button->addTarget(
            this, [this](Ref*, Control::EventType) { leave(); }, Control::TouchUpInside);
    addChild(layout);
    return true;
}

bool Planned::onBackKeyEventRecieved() {
    leave();
    return true;
}

// As if the player had done what the scene is for.
void Planned::leave() {
    const auto* const ending = getArgument<EndingArgument>();
    // A copy, so the function being called doesn't depend on the argument staying alive. Without
    // an argument it is empty and the next exit is tried.
    const auto finish = ending ? ending->finishCallback : nullptr;
    if (finish)
        finish();
    else if (!TutorialManager::getInstance()->isTutorialFinished())
        finishLesson();
    else
        Manager::getInstance()->returnScene();
}

}  // namespace talvek::scene
