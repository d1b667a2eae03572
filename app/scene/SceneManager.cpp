/*
 * Builds scenes by name and brings them to the engine. `changeScene` replaces the running scene,
 * at once or through a transition node; `pushScene` lays one over it; `returnScene` goes back with
 * the help of `_history` and `_pushDepth`. New scenes come from `createScene`, which asks the
 * store and hands over the argument. While a transition is on its way `_isLeaving` is set and
 * further calls of `changeScene` are dropped, until the node's callback clears it just before the
 * replacement.
 */
#include "app/scene/SceneManager.h"

#include <algorithm>

#include "app/AppData.h"
#include "app/api/DataDownload.h"
#include "app/parts/AlertMessage.h"
#include "app/parts/chat/Chat.h"
#include "app/scene/SceneBase.h"
#include "app/scene/SceneStore.h"
#include "app/scene/produce/ProduceTransitions.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/action/Actions.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/TextureCache.h"
#include "engine/event/EventDispatcher.h"
#include "engine/host/GlView.h"
#include "engine/model/Camera.h"
#include "engine/model/Model.h"
#include "engine/model/Motion.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/CrashlyticsUtil.h"
#include "lib/cc/TransitionNode.h"

namespace talvek::scene {

namespace {

constexpr size_t HISTORY_LENGTH = 10;
constexpr auto SE_CHANGE_TURN = "se_3033";
constexpr float FADE_SECONDS = 0.3f;
constexpr float SLOW_FADE_SECONDS = 2;
constexpr unsigned BELT_CAMERA_FLAG = 256;
constexpr int BELT_Z = 0xFFFF;

Singleton<Manager> theManager;

TransitionNode* createFade(int type, Scene* scene) {
    const bool isSlow = type == Manager::SLOW_FADE_BLACK || type == Manager::SLOW_FADE_WHITE;
    const bool isWhite = type == Manager::FADE_WHITE || type == Manager::SLOW_FADE_WHITE;
    return TransitionNodeFade::create(isSlow ? SLOW_FADE_SECONDS : FADE_SECONDS, scene,
                                      isWhite ? Color3B::WHITE : Color3B::BLACK);
}

TransitionNode* createTransition(int type, Scene* scene) {
    switch (type) {
        case Manager::CHANGE_TURN: return TransitionChangeTurn::create(scene);
        case Manager::SECTION_START: return TransitionNodeSectionStart::create(scene);
        case Manager::PRODUCE_INJURY: return TransitionNodeProduceInjury::create(scene);
        case Manager::PRODUCE_PREPARATION: return TransitionNodeProducePreparation::create(scene);
        // FADE_USUAL and numbers without a case land here too, and `createFade` gives them the
        // short black fade of 0.3 seconds.
        default: return createFade(type, scene);
    }
}

// The scene that is left stays on stage to the end of the frame. A second tap on it would leave the next scene too.
void holdInputForThisFrame() {
    SceneNode* const parent = Engine::getInstance()->notificationNode();
    if (!parent) return;
    SceneNode* const holder = SceneNode::create();
    parent->addChild(holder);
    // Removes the holder when actions next run, which is what limits the hold to about a frame.
    holder->runAction(RemoveSelf::create());
    Engine::getInstance()->dispatcher()->hold(holder);
}

Sprite* createBeltSprite(const char* file, const Vec2& anchor, const Vec2& position) {
    Sprite* const sprite = Sprite::create(file);
    sprite->setAnchor(anchor);
    sprite->setPosition(position);
    return sprite;
}

}  // namespace

Manager* Manager::getInstance() { return theManager.get(); }

void Manager::destroyInstance() { theManager.destroy(); }

Manager::Manager() : _backKeyController(BackKeyController::create()) {}

void Manager::record(const std::string& name) {
    if (_history.size() == HISTORY_LENGTH) _history.pop_front();
    // A name that is in the list already keeps its old place: Home, QuestTop and Home again leave
    // Home, QuestTop.
    if (std::find(_history.begin(), _history.end(), name) == _history.end()) _history.push_back(name);
}

Scene* Manager::createScene(const std::string& wanted, RefCounted* argument) {
    // Whoever leads home need not know that an answer was lost, or that a new day has begun meanwhile.
    if (wanted == "Home" && !api::DataDownload::isBuilding()) appData().checkLastHomeDate();
    // Only the scene made here gets the other name. `changeScene` and `pushScene` record the
    // wanted one, so coming back asks for "Home" and decides anew whether a refresh is due.
    const std::string name = wanted == "Home" && api::DataDownload::s_isDue ? "HomeRefresh" : wanted;
    const auto generator = Store::getInstance()->findGeneratorByName(name);
    if (!generator) {
        assertFailed(format("no scene is called \"%s\"", name.c_str()).c_str(), __FILE__, __LINE__);
        return nullptr;
    }
    Scene* const scene = generator();
    if (!ASSERTED(scene)) return nullptr;
    scene->setName(name);
    // The argument arrives after the generator has run, so a scene can't use it while it is being
    // made. Scenes not derived from Base get none.
    if (auto* const base = dynamic_cast<Base*>(scene)) base->setArgument(argument);
    return scene;
}

void Manager::changeScene(const std::string& name, RefCounted* argument, int type) {
    // The player is on his way out: what a late answer or a closing popup wants would take him elsewhere.
    if (_isLeaving) return;
    // Made before the chat, the history or the stage is touched, so that an unknown name leaves
    // these as they were.
    Scene* const scene = createScene(name, argument);
    if (!scene) return;
    parts::Chat::getInstance()->close();
    record(name);
    CrashlyticsUtil::log(format("[changeScene] sceneName = %s", name.c_str()).c_str());

    Engine* const engine = Engine::getInstance();
    // Without a notification node a transition would have nowhere to live, so the scene is then
    // replaced at once.
    if (type == REPLACE || !ASSERTED(engine->notificationNode())) {
        engine->replace(scene);
        holdInputForThisFrame();
        // Making the scene may have taken long. With a step of zero its first frame doesn't jump
        // ahead by that time.
        engine->setNextDeltaTimeZero(true);
    } else {
        if (type == CHANGE_TURN) Audio::getInstance()->playSE(SE_CHANGE_TURN);
        addTransition(createTransition(type, scene));
    }
    purgeCachedData();
}

void Manager::changeScene(const std::string& name, std::function<void()> finished, RefCounted* argument) {
    if (_isLeaving) return;
    // Kept in a member because the other overload has no parameter for it. `addTransition` moves
    // it into the node and empties the member, so that the next change doesn't call it again.
    _finishedCallback = std::move(finished);
    changeScene(name, argument, FADE_BLACK);
}

void Manager::addTransition(TransitionNode* node) {
    if (!ASSERTED(node)) return;
    _isLeaving = true;
    // With two pages lying on Home the depth is 2: `popTo(1)` leaves Home alone on the stack, the
    // node then replaces it, and the depth starts again at 0.
    node->_beforeReplaceCallback = [this] {
        _isLeaving = false;
        // The new scene takes the place of the lowest one.
        if (_pushDepth > 0) Engine::getInstance()->popTo(1);
        _pushDepth = 0;
    };
    node->_finishedCallback = std::exchange(_finishedCallback, nullptr);
    // Hung outside the scenes, so that the node outlives the one it replaces.
    Engine::getInstance()->notificationNode()->addChild(node);
}

void Manager::pushScene(const std::string& name, RefCounted* argument) {
    if (!canTransition(true)) return;
    auto* const running = dynamic_cast<Base*>(Engine::getInstance()->runningScene());
    // Must be read before the chat closes. `Base::onEnterTransitionDidFinish` uses it to open the
    // list at the same place when the player returns.
    if (running) running->setChatOffset(parts::Chat::getInstance()->getContentOffset());
    parts::Chat::getInstance()->close();
    Scene* const scene = createScene(name, argument);
    if (!scene) return;
    record(name);
    if (auto* const base = dynamic_cast<Base*>(scene)) {
        base->setBackAction([] { getInstance()->returnScene(); });
        // Handed on from page to page, so `canLeave` finds the reason on the topmost scene however
        // many lie on the one that set it.
        if (running) base->setLeavingAlert(running->getLeavingAlert());
    }
    ++_pushDepth;
    Engine::getInstance()->push(scene);
    holdInputForThisFrame();
    purgeCachedData();
}

void Manager::returnScene() {
    // The last name is the scene being left. With Home, QuestTop in the list, Home remains: if
    // QuestTop was pushed, popping the engine uncovers the Home that still exists; if it had
    // replaced Home, a new Home is made from the name.
    if (!_history.empty()) _history.pop_back();
    if (_pushDepth > 0) {
        --_pushDepth;
        Engine::getInstance()->pop();
    } else if (!_history.empty()) {
        // Its name is last in the list already, so nothing is recorded. Its old argument wasn't
        // kept; it must cope with null.
        if (Scene* const scene = createScene(_history.back(), nullptr)) Engine::getInstance()->replace(scene);
    } else {
        changeScene("Home");
    }
    holdInputForThisFrame();
    purgeCachedData();
}

bool Manager::canTransition(bool) {
    const auto* const running = dynamic_cast<Base*>(Engine::getInstance()->runningScene());
    if (!running || running->isTransitionAllowed()) return true;
    parts::AlertMessage::showInMiddle(running->getTransitionAlert(), Engine::getInstance()->notificationNode());
    return false;
}

bool Manager::canLeave() {
    // Shows its own alert on refusal, so the player reads one text and not two.
    if (!canTransition(true)) return false;
    const auto* const running = dynamic_cast<Base*>(Engine::getInstance()->runningScene());
    if (!running || running->getLeavingAlert().empty()) return true;
    parts::AlertMessage::showInMiddle(running->getLeavingAlert(), Engine::getInstance()->notificationNode());
    return false;
}

SceneNode* Manager::createBelt() const {
    const Engine* const engine = Engine::getInstance();
    if (!_hasBelt || !engine->view()) return nullptr;
    const Size window = engine->windowSize();
    const Size frame = engine->view()->frameSize();
    const Size screen(window.width, window.width * frame.height / frame.width);
    // A window of 720 x 1280 on a frame of 1080 x 2340 gives a screen of 720 x 1560 and bars of
    // 140. The footer then ends at 140 and the header begins at 1419, one unit over the game's
    // edge.
    const float barHeight = (screen.height - window.height) * 0.5f;

    SceneNode* const belt = SceneNode::create();
    belt->setContentSize(screen);
    belt->setLocalZOrder(BELT_Z);
    // A camera of its own, since the pictures lie beyond the game's window and need the whole
    // frame as viewport.
    Camera* const camera = Camera::create();
    camera->setOrthographic(screen.width, screen.height, 0, 1);
    camera->setViewport({0, 0, frame.width, frame.height});
    camera->setFlag(BELT_CAMERA_FLAG);
    belt->addChild(camera);
    belt->addChild(createBeltSprite("2d/common/belt/portrait_belt_footer.png", {0.5f, 1}, {screen.width / 2, barHeight}));
    belt->addChild(createBeltSprite("2d/common/belt/portrait_belt_header.png", {0.5f, 0},
                                    {screen.width / 2, screen.height - barHeight - 1}));
    // Must match the camera's flag, or that camera wouldn't draw the pictures.
    belt->setCameraMask(BELT_CAMERA_FLAG);
    return belt;
}

void Manager::addBackKeyHandler(BackKeyRecievable* receiver, bool forced) {
    // Decided when the receiver is added: a scene made during the tutorial doesn't gain the back
    // key when the tutorial ends.
    if (!forced && !TutorialManager::getInstance()->isTutorialFinished()) return;
    if (_backKeyController) _backKeyController->add(receiver);
}

void Manager::popBackKeyHandler() {
    if (_backKeyController) _backKeyController->pop();
}

void Manager::removeBackKeyHandler(BackKeyRecievable* receiver) {
    if (_backKeyController) _backKeyController->remove(receiver);
}

void Manager::setBackKeyEnabled(bool enabled) {
    if (_backKeyController) _backKeyController->setEnabled(enabled);
}

void Manager::purgeCachedData() {
    TextureCache::dropUnused();
    Motion::dropUnused();
    Model::dropCachedData();
}

}  // namespace talvek::scene
