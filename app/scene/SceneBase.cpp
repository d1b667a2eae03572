/*
 * Ties the life of a scene to the back key, the belt and the chat. `init` offers the scene as a
 * receiver of the key and the destructor takes it back, so no dead one is asked. Entering adds the
 * belt; once the transition is over, the chat comes up as `_chatOffset` and `_isChatVisible`
 * remember it, the second of which `onExit` stores.
 */
#include "app/scene/SceneBase.h"

#include "app/parts/chat/Chat.h"
#include "app/scene/SceneManager.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Localized.h"
#include "lib/platform/Device.h"
#include "lib/platform/Platform.h"
#include "lib/platform/SystemDialog.h"

namespace talvek::scene {

namespace {
constexpr auto KEY_RETURN = "Base::returnNextFrame";
constexpr auto TEXT_FINISH = "종료하시겠습니까?";
}  // namespace

Base::Base() = default;

Base::~Base() { Base::onBackKeyListenerDestroy(); }

bool Base::init() {
    if (!LayeredScene::init()) return false;
    Manager::getInstance()->addBackKeyHandler(this, false);
    return true;
}

bool Base::onBackKeyEventRecieved() {
    call(_backAction);
    return true;
}

void Base::onBackKeyListenerDestroy() { Manager::getInstance()->removeBackKeyHandler(this); }

void Base::setTransitionAllowed(bool allowed, const std::string& alert) {
    _isTransitionAllowed = allowed;
    _transitionAlert = alert;
}

void Base::onEnter() {
    LayeredScene::onEnter();
    // A scene that was covered enters again and still has its belt.
    if (_belt) return;
    _belt = Manager::getInstance()->createBelt();
    if (_belt) Scene::addChild(_belt, _belt->getLocalZOrder(), _belt->getName());
}

void Base::onEnterTransitionDidFinish() {
    Scene::onEnterTransitionDidFinish();
    if (!_isChatAllowed) return;
    parts::Chat::getInstance()->show();
    // The initial 1 leaves the chat folded. An offset of -120, stored when another scene was
    // pushed, opens it and scrolls back there.
    if (_chatOffset <= 0) {
        parts::Chat::getInstance()->open();
        parts::Chat::getInstance()->setContentOffset(_chatOffset);
    }
    parts::Chat::getInstance()->setVisible(_isChatVisible);
}

void Base::onExit() {
    _isChatVisible = parts::Chat::getInstance()->isVisible();
    Scene::onExit();
}

void Base::returnNextFrame() {
    // Otherwise the chat could still come up over a page that is about to go.
    setChatAllowed(false);
    // A tap meanwhile would meet what has gone, or leave the next page too.
    Engine::getInstance()->dispatcher()->hold(this);
    scheduleOnce([](float) { Manager::getInstance()->returnScene(); }, KEY_RETURN, 0);
}

void Base::finishApplication() {
    SystemDialog::create(localized(Localized::CONFIRM), TEXT_FINISH, [](SystemDialog::ButtonPressedCode code) {
        if (code == SystemDialog::Confirmed) Platform::getInstance()->device()->appFinish();
    })->show();
}

}  // namespace talvek::scene
