/*
 * Keeps a looping effect under a target and plays a short one when it is attached and when it
 * leaves. The loop is a child of the cursor and changes only its opacity, while the short effects
 * go to the cursor's parent, so `attach` needs a parent for the "in" effect to appear. The target
 * is held weakly and not followed from frame to frame: whoever moves it has to call
 * `updatePosition`.
 */
#include "app/parts/battle/BattleTurnCursor.h"

#include <algorithm>

#include "engine/action/Actions.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"
#include "third/BISHAMON/BishamonDrawNode.h"

namespace talvek::parts {

namespace {
// By type.
constexpr const char* LOOKS[] = {"red", "green", "autofocus"};
constexpr float ABOVE_GROUND = 5;
constexpr float FADE_IN_SECONDS = 0.2f, FADE_OUT_SECONDS = 0.1f;
constexpr float ONE_SHOT_SECONDS = 3;
}  // namespace

BattleTurnCursor* BattleTurnCursor::createWithType(int type) {
    // Checked before the cast, because the type later indexes `LOOKS` with no further test.
    if (!ASSERTED(type >= PLAYER && type <= AUTO_FOCUS)) return nullptr;
    auto* const cursor = make<BattleTurnCursor>();
    return cursor && cursor->initWithType(Type(type)) ? cursor : nullptr;
}

bool BattleTurnCursor::initWithType(Type type) {
    _type = type;
    _loop = BishamonDrawNode::createLoop(effectFile("loop"));
    if (!_loop) return false;
    // Starts unseen, so that the first `attach` has something to fade in.
    _loop->setOpacity(0);
    addChild(_loop);
    return true;
}

std::string BattleTurnCursor::effectFile(const char* phase) const {
    return format("ef_ui_battlecursor_%s_%s.bmb", LOOKS[_type], phase);
}

void BattleTurnCursor::attach(SceneNode* target) {
    _target = target;
    updatePosition();
    createOneShot(effectFile("in"));
    // A fade out from a `detach` just before may still run and would pull against the new fade.
    _loop->stopActions();
    _loop->runAction(FadeIn::create(FADE_IN_SECONDS));
}

void BattleTurnCursor::detach() {
    // Without a fighter there is no ring that could be seen to go.
    if (_target) createOneShot(effectFile("out"));
    _target = nullptr;
    _loop->stopActions();
    _loop->runAction(FadeOut::create(FADE_OUT_SECONDS));
}

void BattleTurnCursor::updatePosition() {
    if (!_target) return;
    Vec3 place = _target->getPosition3D();
    // The target's own height is dropped: one at (3, 12, 7) gets its ring at (3, 5, 7).
    place.y = ABOVE_GROUND;
    setPosition3D(place);
    for (const auto& effect : _effects)
        if (effect) effect->setPosition3D(place);
}

void BattleTurnCursor::createOneShot(const std::string& file) {
    const auto isOver = [](const WeakPtr<SceneNode>& effect) { return !effect; };
    // Effects that are gone have left empty weak pointers; without this the list would grow with
    // each change of turn.
    _effects.erase(std::remove_if(_effects.begin(), _effects.end(), isOver), _effects.end());
    BishamonDrawNode* const effect = getParent() ? BishamonDrawNode::createOneShot(file) : nullptr;
    if (!effect) return;
    effect->setPosition3D(getPosition3D());
    effect->setLifeTime(ONE_SHOT_SECONDS, 0);
    // Beside the cursor, so that it shows when the cursor no longer does.
    getParent()->addChild(effect);
    _effects.emplace_back(effect);
}

void BattleTurnCursor::visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags) {
    // Once the target is gone or hidden, the loop is not drawn either, whatever its opacity.
    if (_target && _target->isVisible()) SceneNode::visit(renderer, parentTransform, flags);
}

}  // namespace talvek::parts
