#include "app/scene/home/HomeRefresh.h"

#include <algorithm>

#include "app/api/DataDownload.h"
#include "app/api/StartupFlow.h"
#include "app/parameter/user/Forgetting.h"
#include "app/parts/Loading.h"
#include "app/parts/chat/Chat.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/net/HttpClient.h"
#include "engine/scene/Engine.h"
#include "lib/cc/TransitionNode.h"

namespace talvek::scene {

namespace {

bool isFading() {
    const SceneNode* const top = Engine::getInstance()->notificationNode();
    if (!top) return false;
    const auto children = top->getChildren();
    return std::any_of(children.begin(), children.end(),
                       [](const auto& child) { return dynamic_cast<const TransitionNode*>(child.get()); });
}

}  // namespace

bool HomeRefresh::init() {
    if (!Base::init()) return false;
    setChatAllowed(false);
    _flow = api::StartupFlow::create();
    _flow->_onGivenUp = whileAlive(this, [] { Manager::getInstance()->changeScene("Title"); });
    return true;
}

void HomeRefresh::onEnter() {
    Base::onEnter();
    startUpdate();
}

void HomeRefresh::onExit() {
    parts::Loading::remove();
    Base::onExit();
}

void HomeRefresh::update(float) {
    // The fade still holds the scene before, which points to what is freed now, and to requests that may still be lost.
    if (isFading()) return;
    parts::Loading::show();
    // That may have been another refresh, whose download is under way, or still fills the stores.
    if (HttpClient::getInstance()->isBusy() || api::DataDownload::isBuilding()) return;
    stopUpdate();
    downloadPlayer(_flow, whileAlive(this, [this] { Manager::getInstance()->changeScene("Home", getArgument<HomeArgument>()); }));
}

void downloadPlayer(const std::shared_ptr<api::StartupFlow>& flow, const std::function<void()>& then) {
    parameter::user::releaseRecords();
    flow->downloadData([flow, then](const VariantMap& answer) {
        parameter::user::compareWithServer(answer);
        parts::Chat::getInstance()->invalidate();
        if (!TutorialManager::getInstance()->isTutorialFinished()) return then();
        flow->homeBefore(then);
    });
}

}  // namespace talvek::scene
