/*
 * Keeps a button registered for the device's back key from `init` until destruction. The key sends
 * the bound control the same event as a tap, so both run one handler.
 */
#include "app/parts/BackKeyButton.h"

#include "app/scene/SceneManager.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "lib/Assert.h"

namespace talvek::parts {

BackKeyButton::~BackKeyButton() { BackKeyButton::onBackKeyListenerDestroy(); }

bool BackKeyButton::init() {
    if (!BuilderNode::init()) return false;
    scene::Manager::getInstance()->addBackKeyHandler(this, false);
    return true;
}

void BackKeyButton::bind(const char* member, std::function<void()> handler) {
    _control = getVariableAs<Control*>(member);
    setHandler(member, std::move(handler));
}

bool BackKeyButton::onBackKeyEventRecieved() {
    // The result says whether the button was showing. It is also true when a tutorial holds back
    // the press or no control is bound.
    if (!isOnStage() || !isShown()) return false;
    if (!scene::TutorialManager::getInstance()->isSomethingTutorialState() && _control)
        _control->sendEvent(Control::TouchUpInside);
    return true;
}

void BackKeyButton::onBackKeyListenerDestroy() { scene::Manager::getInstance()->removeBackKeyHandler(this); }

}  // namespace talvek::parts
