/*
 * Turns what a script has asked of its next particle into a one-shot effect node, and reads the
 * arguments that several groups of script functions share. create makes the node and gives it its
 * speed, scale, life and fade; attach or place then has the last word on its position, and place
 * on its rotation too. Attaching goes by a bone of one fighter, placing by two points of the
 * ground. Reading falls back on defaults, so a short argument list still gives usable settings.
 */
#include "app/scene/battle/Particle.h"

#include "app/3d/CharacterModel.h"
#include "app/battle/Numbers.h"
#include "app/parts/battle/BattleCharacter.h"
#include "app/parts/battle/Yaw.h"
#include "engine/action/Actions.h"
#include "engine/model/Skeleton.h"
#include "lib/lua/Native.h"
#include "third/BISHAMON/BishamonDrawNode.h"

namespace talvek::scene {

using parts::CharacterModel;

// Takes three arguments in a row, so after a vector at 1 the next free position is 4.
Vec3 readVector(const lua::Arguments& in, int position) {
    return {in.number(position), in.number(position + 1), in.number(position + 2)};
}

// The range is checked before the cast, and Num itself is already outside it.
std::string boneNameOf(int type) {
    const bool isKnown = type >= CharacterModel::Bone_Root && type < CharacterModel::Num;
    return isKnown ? CharacterModel::getBoneName(CharacterModel::BoneType(type)) : "unknown";
}

// A text is taken as it stands, without a look at whether such a bone exists; a missing number
// means Bone_Reference.
std::string readBone(const lua::Arguments& in, int position) {
    return in.isText(position) ? in.text(position) : boneNameOf(in.integer(position, CharacterModel::Bone_Reference));
}

// 1 gives 255, but 2 gives 510, of which the low byte is 254: a fraction above 1 wraps round and
// does not stop at full.
uint8_t byteOf(float fraction) { return uint8_t(battle::truncated(fraction * UINT8_MAX)); }

void fadeInEffect(SceneNode* effect, float seconds) {
    if (seconds <= 0) return;
    effect->setOpacity(0);
    effect->runAction(FadeIn::create(seconds));
}

// Without a second argument the fade set so far stays, which is 0.3 after a reset.
void BattleParticle::readLife(const lua::Arguments& in) {
    lifeTime = in.number(1);
    fadeOut = in.number(2, fadeOut);
}

BishamonDrawNode* BattleParticle::create(const std::string& file, float scale) const {
    BishamonDrawNode* const effect = BishamonDrawNode::createOneShot(file);
    if (!effect) return nullptr;
    effect->setPosition3D(offset);
    effect->setRotation3D(rotate);
    effect->setScale(scale);
    effect->setSpeed(speed);
    // fadeOut is used only here, so setting a fade without a life time changes nothing.
    if (lifeTime > 0) effect->setLifeTime(lifeTime, fadeOut);
    fadeInEffect(effect, fadeIn);
    return effect;
}

void BattleParticle::attach(BishamonDrawNode* effect, parts::BattleCharacter& fighter, const std::string& bone) const {
    effect->setPosition3D(parts::turnedByYaw(offset, offsetRotateY));
    SceneNode* const node = fighter.getModel()->getAttachNode(bone);
    effect->attachToNode(node ? node : &fighter, follow);
}

// offsetRotateY moves the effect round the point but does not turn the effect itself: it goes into
// the offset's yaw and not into the rotation.
void BattleParticle::place(BishamonDrawNode* effect, const Vec3& point, const Vec3& facing) const {
    const float yaw = parts::yawOf(facing - point);
    effect->setPosition3D(point + parts::turnedByYaw(offset, yaw + offsetRotateY));
    effect->setRotation3D(Vec3(0, yaw, 0) + rotate);
}

}  // namespace talvek::scene
