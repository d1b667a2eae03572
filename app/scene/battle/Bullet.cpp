/*
 * Turns a script's bullet into a node and one sequence of actions that carries it: first the
 * stays, one after another, then the flight, side by side with the ending. The node is made first,
 * because its kind and animation decide how long it lives. Start and end are worked out once, in
 * world space, when it is fired, so a target that moves later is not followed.
 */
#include "app/scene/battle/Bullet.h"

#include <algorithm>

#include "app/3d/CharacterModel.h"
#include "app/parts/battle/BattleCharacter.h"
#include "app/parts/battle/Yaw.h"
#include "app/scene/battle/Effects.h"
#include "engine/action/Actions.h"
#include "engine/model/Skeleton.h"
#include "lib/cc/Actions.h"
#include "lib/cc/graphics/EffectSprite3D.h"
#include "third/BISHAMON/BishamonDrawNode.h"

namespace talvek::scene {

using parts::BattleCharacter;
using parts::turnedByYaw;

namespace {

// Scripts may ask for less than no time.
Action* pause(float seconds) { return Delay::create(std::max(seconds, 0.f)); }

}  // namespace

void BattleBullet::fire(BattleEffects& effects, BattleCharacter& performer, const Shot& shot, const Aim& aim) const {
    float seconds = shot.duration;
    // A flight of 1 second after two stays of 0.5 + 0.2 gives 2.4 seconds.
    for (const Stay& stay : stays) seconds += stay.moveTime + stay.waitTime;
    SceneNode* const node = createNode(shot, seconds);
    if (!node) return;
    effects.add(node, &performer);
    fadeInEffect(node, fadeIn);

    const float size = performer.getModel()->getBaseHeightScale();
    const SceneNode* const bone = performer.getModel()->getAttachNode(boneNameOf(offsetBase));
    Vec3 start = (bone ? bone : &performer)->getWorldPosition3D() + turnedByYaw(offset * size, aim.startYaw);
    Vec3 end = aim.destination + turnedByYaw(offsetDst * aim.endScale, aim.endYaw);
    // The bullet now flies from the target to the performer; the stays below are counted from the
    // swapped start, but still turn by the performer's yaw.
    if (swapPosition) std::swap(start, end);
    node->setPosition3D(start);
    node->setRotation3D(Vec3(0, aim.startYaw, 0) + rotate);
    node->setScale(shot.scale);

    ActionList steps;
    for (const Stay& stay : stays) {
        // Adds up, so that each stay is counted from the one before and the flight sets out from
        // the last.
        start += turnedByYaw(stay.position * size, aim.startYaw);
        steps.push_back(MoveTo::create(stay.moveTime, start));
        steps.push_back(pause(stay.waitTime));
    }
    // An effect ends by itself.
    Action* ending = createEndParticle(effects, performer, node);
    if (!shot.isEffect()) {
        Action* const fade = fadeOut > 0 ? FadeOut::create(fadeOut) : nullptr;
        // Counted from the start of the flight. Without stays, 1 second and a lead of 0.2 start
        // the end particle at 0.8 and the fade at 1, and the node goes when the fade is over.
        // `ending` and `fade` are null if the script asked for neither.
        ending = Sequence::create({pause(seconds - endParticleLead), ending, pause(endParticleLead), fade, RemoveSelf::create()});
    }
    steps.push_back(Together::create({createFlight(shot.duration, start, end), ending}));
    node->runAction(Sequence::create(steps));
}

// A set `lifeTime` beats everything else. Without it, a model with an animation of 1.5 seconds and
// 1 second to live gets 1.5, so that the animation can finish, while an effect lives for `seconds`
// and doesn't fade.
SceneNode* BattleBullet::createNode(const Shot& shot, float& seconds) const {
    if (shot.isEffect()) {
        BishamonDrawNode* const effect = BishamonDrawNode::createLoop(shot.file);
        if (!effect) return nullptr;
        effect->setSpeed(animSpeed);
        effect->setLifeTime(lifeTime > 0 ? lifeTime : seconds, lifeTime > 0 ? fadeOut : 0);
        return effect;
    }
    EffectSprite3D* const model = parts::CharacterModel::createToonModel(shot.file);
    if (model && !anim.empty()) {
        model->animate(anim);
        model->setAnimateSpeed(animSpeed);
        seconds = std::max(seconds, model->getAnimateDuration());
    }
    if (lifeTime > 0) seconds = lifeTime;
    return model;
}

Vec3 BattleBullet::getControlPoint(const Vec3& start, const Vec3& end) const {
    if (curveAbsolute) return curve;
    const Vec3 way = end - start;
    // The angle from straight up, less a quarter turn: a level way gives 0, one that climbs at 45
    // degrees gives -45.
    const float pitch = toDegrees(std::atan2(std::hypot(way.x, way.z), way.y) - PI / 2);
    const Mat4 alongWay = Mat4::rotationY(parts::yawOf(way)) * Mat4::rotationX(pitch);
    // `curve.z` is a share of the way, the other two are distances. From the origin to (0, 0,
    // 200), a curve of (0, 50, 0.5) bends towards (0, 50, 100).
    return start + alongWay.transformVector({curve.x, curve.y, 0}) + way * curve.z;
}

IntervalAction* BattleBullet::createFlight(float seconds, const Vec3& start, const Vec3& end) const {
    IntervalAction* flight;
    // A curve goes before jumps, which count only if it is zero. Zero means no curve even when
    // `curveAbsolute` is set.
    if (curve != Vec3())
        flight = MoveToSpline::create(seconds, end, getControlPoint(start, end), curveFlag, rotate);
    else if (jumpCount >= 1)
        flight = JumpTo3D::create(seconds, end, jumpHeight, jumpCount);
    else
        flight = MoveToFront::create(seconds, end, rotate);

    // Eases the flight alone, not the stays or the ending. A number outside the enum flies evenly.
    switch (tween) {
        case TWEEN_EASE_IN: return EaseIn::create(flight, tweenArg);
        case TWEEN_EASE_OUT: return EaseOut::create(flight, tweenArg);
        case TWEEN_EASE_IN_OUT: return EaseInOut::create(flight, tweenArg);
        default: return flight;
    }
}

// Runs on the performer's clock, and so only while the performer lives.
Action* BattleBullet::createEndParticle(BattleEffects& effects, BattleCharacter& performer, SceneNode* node) const {
    if (endParticle.empty()) return nullptr;
    // File and scale are copied because the action runs later, when the script may have reset this
    // bullet for its next shot.
    return Call::create([&effects, &performer, node, file = endParticle, scale = endParticleScale] {
        BishamonDrawNode* const effect = BishamonDrawNode::createOneShot(file);
        if (!effect) return;
        effect->setScale(scale);
        effect->attachToNode(node, false);
        effects.add(effect, &performer);
    });
}

}  // namespace talvek::scene
