/*
 * Puts a content node over a black background on the running scene and animates it between a start
 * point and the middle. The start point and both nodes are kept from show, since close needs them
 * for the way back.
 */
#include "app/parts/home/MovingPopup.h"

#include "engine/action/Actions.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "lib/cc/LayoutNodes.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

namespace {

constexpr float MOVE_SECONDS = 0.15f, FADE_SECONDS = 0.05f;

IntervalAction* moveAndScale(const Vec2& position, float scale) {
    return Together::create({MoveTo::create(MOVE_SECONDS, position), ScaleTo::create(MOVE_SECONDS, scale)});
}

}  // namespace

void MovingPopup::show(const Vec2& startPosition, SceneNode* content) {
    // Still true while the popup shrinks, so a new show is ignored until close has removed it.
    if (getParent()) return;
    Engine& engine = *Engine::getInstance();
    // Closing leaves the last content attached, so it is cleared out before the next is added.
    removeAllChildren();
    engine.runningScene()->addChild(this);
    NodeUtil::createTouchGuard(this);

    auto* const background = make<SpriteScaleFit>();
    background->setMode(SpriteScaleFit::Cover);
    background->setTexture("2d/common/fullColorBG/common_fullBlack.png");
    background->setPosition(Vec2(engine.visibleSize()) / 2);
    background->setOpacity(0);
    background->runAction(FadeIn::create(FADE_SECONDS));
    addChild(background);
    _background = background;

    _startPosition = startPosition;
    _content = content;
    content->setPosition(startPosition);
    content->setScale(0);
    content->setVisible(true);
    addChild(content, 1);
    content->runAction(moveAndScale(Vec2(engine.windowSize()) / 2, 1));
}

void MovingPopup::close() {
    if (!getParent()) return;
    _background->removeFromParent();
    // Ends an opening still under way, which would otherwise pull against the move back.
    _content->stopActions();
    // The popup runs the sequence itself and leaves the scene only after the content has shrunk.
    runAction(Sequence::create({OnNode::create(_content, moveAndScale(_startPosition, 0)), RemoveSelf::create()}));
}

}  // namespace talvek::parts
