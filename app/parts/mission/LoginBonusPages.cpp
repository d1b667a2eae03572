/*
 * Holds back the wish to go on until today's stamp is down; subclasses decide in goOn() what
 * follows. stamp() sets _isReady, and advance(), reached by the back key or from a subclass, uses
 * it up. The back key handler is registered in initWithCount() and taken off again in the
 * destructor.
 */
#include "app/parts/mission/LoginBonusPages.h"

#include "app/parts/Layers.h"
#include "app/parts/mission/CellLoginBonus.h"
#include "app/scene/SceneManager.h"
#include "engine/action/Actions.h"
#include "engine/scene/Engine.h"
#include "lib/cc/LayoutNodes.h"

namespace talvek::parts {

namespace {
constexpr float FADE_SECONDS = 0.05f;
}

LoginBonusPages::~LoginBonusPages() { LoginBonusPages::onBackKeyListenerDestroy(); }

bool LoginBonusPages::initWithCount(size_t entryCount) {
    if (entryCount == 0 || !SceneNode::init()) return false;
    _entryCount = entryCount;
    scene::Manager::getInstance()->addBackKeyHandler(this, false);
    setLocalZOrder(layer::POPUP);
    auto* const background = make<SpriteScaleFit>();
    background->setMode(SpriteScaleFit::Cover);
    background->setTexture("2d/common/fullColorBG/common_fullBlack.png");
    background->setPosition(Vec2(Engine::getInstance()->visibleSize()) / 2);
    background->runAction(FadeIn::create(FADE_SECONDS));
    addChild(background);
    _background = background;
    return true;
}

void LoginBonusPages::stamp() {
    if (_todaysCell) _todaysCell->stamp();
    _isReady = true;
}

void LoginBonusPages::advance() {
    // goOn() may take this popup off the scene; the reference keeps it alive until the call is
    // over.
    const RefPtr<SceneNode> kept(this);
    // Cleared before goOn(), so a second tap does nothing until the next stamp.
    if (std::exchange(_isReady, false)) goOn();
}

bool LoginBonusPages::onBackKeyEventRecieved() {
    advance();
    return true;
}

void LoginBonusPages::onBackKeyListenerDestroy() { scene::Manager::getInstance()->removeBackKeyHandler(this); }

}  // namespace talvek::parts
