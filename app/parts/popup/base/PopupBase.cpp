/*
 * Carries a popup from loading to removal. Each way of loading puts a dark background in place and
 * registers the popup for the back key; open adds it above its parent's other popups and, if it is
 * modal, gives it a touch listener. The close button, the return button and the back key lead to
 * close, which takes effect once: it tells closeCallback, drops the listeners, hides the popup and
 * has an action remove it. The destructor takes it off the back key list if that has not happened
 * before.
 */
#include "app/parts/popup/base/PopupBase.h"

#include "app/parts/ButtonReturn.h"
#include "app/parts/Layers.h"
#include "app/parts/cell/TapListener.h"
#include "app/parts/popup/base/OnTop.h"
#include "app/scene/SceneManager.h"
#include "engine/action/Actions.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scheduler.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/Localized.h"
#include "lib/cc/LayoutNodes.h"

namespace talvek::parts {

namespace {

// Indexed by Type, so the sequence has to match: Medium is 1 and gives
// "ccbi/parts/popup/base/PopupMedium.ccbi".
constexpr const char* LAYOUTS[] = {"Small", "Medium", "Large", "Ellipse"};
constexpr auto BACKGROUND_IMAGE = "2d/common/fullColorBG/common_fullBlack.png";
constexpr auto KEY_SILENCE = "PopupBase::silence";
constexpr float SILENCE = 0.5f;

// Keeps touches and keys from everybody for a moment, as long as the popup is on stage. The time is the engine's own,
// so that a popup which stands still can't leave the whole game deaf.
void silence(SceneNode* popup) {
    SceneNode* const guard = SceneNode::create();
    popup->addChild(guard);
    Engine* const engine = Engine::getInstance();
    engine->dispatcher()->hold(guard);
    // The guard may have gone with its popup by then; whileAlive keeps the timer from touching it.
    const auto end = whileAlive(guard, [guard](float) { guard->removeFromParent(); });
    engine->scheduler()->scheduleOnce(end, static_cast<void*>(guard), KEY_SILENCE, SILENCE);
}

}  // namespace

PopupBase* PopupBase::create(Type type, ButtonNum buttons) { return make<PopupBase>(type, buttons); }

PopupBase::~PopupBase() { PopupBase::onBackKeyListenerDestroy(); }

void PopupBase::initCommon() {
    // This comes before the layout is loaded. If loading fails, the destructor takes the popup off
    // the list again.
    scene::Manager::getInstance()->addBackKeyHandler(this, false);
    setLocalZOrder(layer::POPUP);
    auto* const background = make<SpriteScaleFit>();
    background->setMode(SpriteScaleFit::Cover);
    background->setTexture(BACKGROUND_IMAGE);
    background->setPosition(Vec2(Engine::getInstance()->visibleSize()) / 2);
    background->runAction(FadeIn::create(0.05f));
    addChild(background);
    _background = background;
}

bool PopupBase::load(const std::string& layoutFile) {
    if (!SceneNode::init()) return false;
    initCommon();
    auto* const layout = BuilderNode::createFromFile(layoutFile.c_str());
    if (!ASSERTED(layout)) return false;
    setLayout(layout);
    return true;
}

void PopupBase::centre() {
    // Anchor and position work together: with a visible size of 640 by 960, the middle of the
    // layout lands on (320, 480).
    layout()->setAnchor({0.5f, 0.5f});
    layout()->setWorldPosition(Vec2(Engine::getInstance()->visibleSize()) / 2);
}

bool PopupBase::init(const std::string& layoutFile) {
    if (!load(layoutFile)) return false;
    centre();
    setupReturnButton();
    return true;
}

bool PopupBase::initWithCCBNode(const std::string& layoutFile, bool isCentred) {
    if (!load(layoutFile)) return false;
    if (isCentred) centre();
    return true;
}

bool PopupBase::init(Type type, ButtonNum buttons) {
    if (!ASSERTED(size_t(type) < std::size(LAYOUTS))) return false;
    if (!load(std::string("ccbi/parts/popup/base/Popup") + LAYOUTS[int(type)] + ".ccbi")) return false;
    centre();
    setTitle(localized(Localized::CONFIRM));
    // The other types get no more than a close button here, so the number of buttons has no effect
    // on them.
    if (type != Type::Small) {
        setHandler("_closeButton", [this] { close(); });
        return true;
    }
    layout()->getVariable("_oneButtonNode")->setVisible(buttons == ButtonNum::One);
    layout()->getVariable("_twoButtonNode")->setVisible(buttons == ButtonNum::Two);
    setHandler("_closeButton", [this] { close(); });
    // A callback takes the place of close(), so it has to close the popup itself if the popup
    // should go.
    setHandler("_leftButton", [this] { leftButtonCallback ? call(leftButtonCallback) : close(); });
    setHandler("_rightButton", [this] { call(rightButtonCallback); });
    return true;
}

void PopupBase::setTitle(const std::string& text) { layout()->setLabelText("_titleLabel", text); }

void PopupBase::setDetail(const std::string& text) { layout()->setLabelText("_detailLabel", text); }

void PopupBase::addContent(SceneNode* node) {
    SceneNode* const locator = layout()->getVariable("_locator");
    if (!ASSERTED(locator)) return;
    node->setContentSize(locator->getContentSize());
    locator->addChild(node);
}

void PopupBase::setupReturnButton() {
    _returnButton = ButtonReturn::create();
    if (ASSERTED(_returnButton)) addChild(_returnButton);
}

void PopupBase::setReturnButtonEnable(bool isEnabled) {
    // There is none after initWithCCBNode or in a standard dialog, unless setupReturnButton was
    // called as well.
    if (_returnButton) _returnButton->setVisible(isEnabled);
}

void PopupBase::hideBackGround(bool isHidden) { _background->setVisible(!isHidden); }

// --- Opened and closed.

void PopupBase::open(SceneNode* parent, bool isModal) {
    if (!ASSERTED(parent)) return;
    if (_returnButton) _returnButton->returnCallback = [this] { close(); };
    addOnTop(parent, this);
    if (isModal) addModalLayer();
    Audio::getInstance()->playSE("se_1007");
}

const SceneNode* PopupBase::box() const {
    const SceneNode* const locator = layout()->getVariable("_locator");
    // Without a locator the whole layout counts, so a tap anywhere on it is inside.
    return locator ? locator : layout();
}

void PopupBase::addModalLayer() {
    addModalListener(this, [this](Touch* touch) {
        // The callback may close the popup and drop its last reference, but isVisible() is still
        // read afterwards. Once hidden, the popup answers false and no longer claims the touch.
        const RefPtr<PopupBase> kept(this);
        if (outsideTapCallback && !box()->worldBox().contains(touch->location())) call(outsideTapCallback);
        return isVisible();
    });
}

void PopupBase::onEnter() {
    BuilderPart::onEnter();
    silence(this);
}

void PopupBase::close() {
    if (_isClosed) return;
    // Set before closeCallback runs, so that a callback which calls close() again returns at once
    // instead of going round in circles.
    _isClosed = true;
    const RefPtr<PopupBase> kept(this);
    call(closeCallback, this);
    if (_hasCloseSound) Audio::getInstance()->playSE("se_1004");
    Engine::getInstance()->dispatcher()->removeAll(this);
    setVisible(false);
    // The popup stays its parent's child until this action is carried out, but hidden and without
    // listeners.
    runAction(RemoveSelf::create());
}

bool PopupBase::onBackKeyEventRecieved() {
    if (!isOnStage() || !isVisible()) return false;
    // Unregistered first, so that a further back key does not come here while the popup waits for
    // its removal.
    onBackKeyListenerDestroy();
    close();
    return true;
}

void PopupBase::onBackKeyListenerDestroy() { scene::Manager::getInstance()->removeBackKeyHandler(this); }

}  // namespace talvek::parts
