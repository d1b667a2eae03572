// The face of a `CharacterModel`, and how it turns its head.

#include <algorithm>

#include "app/3d/CharacterModel.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/draw/TextureCache.h"
#include "lib/Assert.h"
#include "lib/cc/graphics/EffectSprite3D.h"

namespace talvek::parts {

namespace {

constexpr char FACE_BONE[] = "_j201";
constexpr char MISSING_TEXTURE[] = "2d/common/ui_dummy.png";
constexpr int FRAMES_A_TYPE = 10;

struct BlinkStep {
    float time;
    int frame;
};
// A step's picture holds until the next one begins, so the times must ascend. The first four steps
// are a complete blink ending on 0; the other four add a second one.
constexpr BlinkStep BLINK[] = {{0.20f, 1}, {0.24f, 2}, {0.28f, 1}, {0.32f, 0}, {0.38f, 1}, {0.42f, 2}, {0.46f, 1}, {0.50f, 0}};
constexpr size_t SINGLE_BLINK_STEPS = 4;
constexpr float SHORTEST_BLINK_INTERVAL = 2.5f;
constexpr int DOUBLE_BLINK_PERCENT = 15;

// How far chest and neck turn.
struct Limits {
    // Radians to either side of straight ahead: `lower` is the chest's limit, `upper` the neck's.
    float lower, upper;
};
constexpr Limits PITCH{toRadians(5), toRadians(10)}, YAW{toRadians(8), toRadians(18)};
// The share of the remaining way that the head goes in a second.
constexpr float TURN_RATE = 2.5f;

// A motion writes the tens of a picture's number into y, and its ones, times ten, into x.
int frameOf(const Vec3& value) {
    constexpr float LARGEST = 1e6f;
    // Written as a negation so that NaN, which fails every comparison, also ends here. Casting NaN
    // or a huge value to int would be undefined.
    if (!(std::abs(value.x) < LARGEST && std::abs(value.y) < LARGEST)) return 0;
    // A y of 20 and an x of 30 give 20 + 3, so picture 23.
    return int(std::round(value.y * 0.1f) * FRAMES_A_TYPE) + int(std::round(value.x) * 0.1f);
}

void show(Mesh* mesh, const std::string& path) { mesh->setTexture(0, TextureCache::load(path.empty() ? MISSING_TEXTURE : path)); }

// The neck goes first, the chest helps with what is beyond it.
void approach(float angle, const Limits& limits, float share, float& lower, float& upper) {
    // With the yaw limits 8 and 18, a target at 45 degrees gives the neck 18 and leaves 27, of
    // which the chest takes 8.
    const float upperGoal = std::clamp(angle, -limits.upper, limits.upper);
    const float lowerGoal = std::clamp(angle - upperGoal, -limits.lower, limits.lower);
    lower += share * (lowerGoal - lower);
    upper += share * (upperGoal - upper);
}

void turn(AttachNode* node, const Vec3& angles) {
    // The angles are radians up to this point; their z is not used.
    node->bone()->setPreTransform(Mat4::rotationY(toDegrees(angles.y)) * Mat4::rotationX(toDegrees(angles.x)));
}

}  // namespace

// --- Blinking

void CharacterModel::Wink::restart() {
    elapsed = 0;
    interval = SHORTEST_BLINK_INTERVAL + randomFloat();
    // Of the numbers 0 to 99, the fifteen from 0 to 14 make it blink twice.
    twice = randomInt(0, 99) < DOUBLE_BLINK_PERCENT;
}

int CharacterModel::Wink::frame() const {
    // At 0.25 seconds the steps at 0.20 and 0.24 have begun, so the result is 2. After the last
    // step it stays 0 until `restart()`.
    const size_t steps = twice ? std::size(BLINK) : SINGLE_BLINK_STEPS;
    int result = 0;
    for (size_t i = 0; i < steps && BLINK[i].time <= elapsed; ++i) result = BLINK[i].frame;
    return result;
}

void CharacterModel::setWink(Wink::Type type) {
    // Starts from a fresh state, so no elapsed time or blink of the previous type is carried over.
    _wink = {};
    if (!_facial.eyeMesh || type == Wink::WinkOff || type == Wink::WinkNone) return;
    constexpr int LAST_TYPE = 99;
    // A type's pictures start at ten times its number: type 2 has 20, with 21 and 22 for its
    // blink. Type 99 is the last whose numbers fit three digits. A type without a picture falls
    // back to `WinkNormal`.
    const bool drawn = type > 0 && type <= LAST_TYPE && !getEyeFilePath(type * FRAMES_A_TYPE).empty();
    _wink.enabled = true;
    _wink.type = drawn ? type : Wink::WinkNormal;
    _wink.hasBlink = !getEyeFilePath(_wink.type * FRAMES_A_TYPE + 1).empty();
    if (_wink.hasBlink) _wink.restart();
}

// --- The face's pictures

const std::string& CharacterModel::getEyeFilePath(int frame) {
    const auto [entry, isNew] = _eyePaths.try_emplace(frame);
    // The two `%s` stay in the string for `getCharacterFilePath` to fill; only the number is
    // formatted here. An empty result is kept too, so a missing picture is looked up once.
    if (isNew) entry->second = getCharacterFilePath(("3d/models/chara/%s/%s_eye." + format("%03d.png", frame)).c_str(), true);
    return entry->second;
}

const std::string& CharacterModel::getMouthFilePath(int frame) {
    const auto [entry, isNew] = _mouthPaths.try_emplace(frame);
    if (isNew) entry->second = getCharacterFilePath(("3d/models/chara/%s/%s_mouth." + format("%03d.png", frame)).c_str(), true);
    return entry->second;
}

void CharacterModel::findFace() {
    _facial.faceNode = getAttachNode(FACE_BONE);
    // Without the face bone the meshes are not looked for, and `updateFace` does nothing.
    if (!_facial.faceNode) return;
    for (Mesh* mesh : _model->allMeshes()) {
        const Material* const material = mesh->material();
        if (!ASSERTED(material)) continue;
        if (material->name() == "eye_mt") _facial.eyeMesh = mesh;
        if (material->name() == "mouth_mt") _facial.mouthMesh = mesh;
    }
}

void CharacterModel::updateFace(float seconds) {
    if (!_facial.faceNode) return;
    // While a wink is enabled, its type decides both pictures and only the eyes blink. Otherwise
    // the motion decides, through the face bone: its translation names the eye picture, its scale
    // the mouth picture.
    int eye = _wink.type * FRAMES_A_TYPE, mouth = eye;
    if (!_wink.enabled) {
        Vec3 scale, translation;
        Quaternion rotation;
        _facial.faceNode->bone()->localMatrix().decompose(&scale, &rotation, &translation);
        eye = frameOf(translation);
        mouth = frameOf(scale);
    } else if (_wink.hasBlink) {
        _wink.elapsed += seconds;
        if (_wink.elapsed >= _wink.interval) _wink.restart();
        eye += _wink.frame();
    }
    // `std::exchange` stores the new number and yields the old one, so a texture is set only when
    // the picture changes.
    if (_facial.eyeMesh && std::exchange(_facial.eyeFrame, eye) != eye) show(_facial.eyeMesh, getEyeFilePath(eye));
    if (_facial.mouthMesh && std::exchange(_facial.mouthFrame, mouth) != mouth) show(_facial.mouthMesh, getMouthFilePath(mouth));
}

// --- The head

void CharacterModel::watch(SceneNode* target) {
    if (isMonster()) return;
    // The bones are looked up once, on the first call. For monsters they never are, which makes
    // `updateWatch` return early.
    if (!_watch.ready) {
        _watch.ready = true;
        _watch.chestBone = getAttachNode(Bone_Chest);
        _watch.neckBone = getAttachNode(Bone_Neck);
        _watch.headBone = getAttachNode(Bone_Head);
    }
    _watch.target = target;
}

// Pitch and yaw; zero while it has something else to do.
Vec2 CharacterModel::anglesToTarget() {
    // Motions numbered above `AnimBattleDefault`, the training ones included, keep the head to
    // themselves. Zero angles let `updateWatch` ease it back to the front instead of snapping.
    if (_basicMotion > AnimBattleDefault || !_watch.target || isHindered() || !getReferenceNode()) return {};
    const Vec3 point = getReferenceNode()->toLocal(_watch.target->getWorldPosition3D() + _watch.offset);
    const Vec3 way = point - _watch.headBone->bone()->worldMatrix().translation();
    // Pitch is measured from the upward axis, less a quarter turn: a level target gives 0, one
    // above gives a negative angle. A way of (1, 0, 1) gives a yaw of 45 degrees.
    return {std::atan2(std::hypot(way.x, way.z), way.y) - PI / 2, std::atan2(way.x, way.z)};
}

void CharacterModel::updateWatch(float seconds) {
    if (!_watch.chestBone || !_watch.neckBone || !_watch.headBone) return;
    const Vec2 angles = anglesToTarget();
    // A long frame must not overshoot.
    const float share = std::min(seconds * TURN_RATE, 1.f);
    approach(angles.x, PITCH, share, _watch.lower.x, _watch.upper.x);
    approach(angles.y, YAW, share, _watch.lower.y, _watch.upper.y);
    turn(_watch.chestBone, _watch.lower);
    turn(_watch.neckBone, _watch.upper);
}

}  // namespace talvek::parts
