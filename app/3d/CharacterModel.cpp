/*
 * Builds a character from a toon-shaded body and the parts hung on it, and keeps those parts in
 * step with the body each frame. Loading first drops the old body, so one node can show several
 * characters in turn; without a loaded body the pointer stays null, which the methods that need it
 * check for. Weapons and auras hang on bones, while shadows and status effects are children of the
 * node itself. Colours, fades and status flags are stored on the node, and the update carries them
 * over to the body.
 */
#include "app/3d/CharacterModel.h"

#include <cstdio>
#include <cstdlib>

#include "app/3d/Effect3DOutline.h"
#include "app/3d/RootAttachNode.h"
#include "app/parameter/Graphics.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "engine/base/Text.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/TextureCache.h"
#include "engine/file/FileUtils.h"
#include "lib/Assert.h"
#include "lib/cc/graphics/CachedGLProgram.h"
#include "lib/cc/graphics/DrawNodes3D.h"
#include "lib/cc/graphics/EffectSprite3D.h"
#include "lib/cc/graphics/MultiCamera.h"
#include "lib/lua/LuaEngine.h"
#include "third/BISHAMON/Bishamon.h"
#include "third/BISHAMON/BishamonDrawNode.h"

namespace talvek::parts {

namespace {

using Row = std::vector<std::string>;

// The bone's name is a std::string because getBoneName hands out references to it, which stay good
// as long as the program runs.
struct BoneNames {
    std::string bone;
    // Null for those that scripts do not know.
    const char* script;
};
// Indexed by BoneType, so the rows must keep the order of the enum: Bone_Neck is 4 and finds
// "_j003". A new bone needs its row at the same place.
const BoneNames BONES[CharacterModel::Num] = {
    {"", "Bone_Root"},        {"reference", "Bone_Reference"}, {"_j000", "Bone_Spine"},
    {"_j002", nullptr},       {"_j003", "Bone_Neck"},          {"_j004", nullptr},
    {"_j101", "Bone_RHand"},  {"_j100", "Bone_LHand"},         {"_j011", "Bone_RElbow"},
    {"_j007", "Bone_LElbow"}, {"_j018", "Bone_RKnee"},         {"_j015", "Bone_LKnee"},
    {"_j019", "Bone_RAnkle"}, {"_j016", "Bone_LAnkle"},        {"_j200", "Bone_Gimmick"},
};

// How a motion that was made on another body moves these bones.
constexpr int BY_HEIGHT = 1, AS_IT_STANDS = 2;
constexpr std::pair<const char*, int> TRANSLATE_POLICIES[] = {
    {"_j000", BY_HEIGHT}, {"_j100", BY_HEIGHT},    {"_j101", BY_HEIGHT},
    {"_j200", BY_HEIGHT}, {"_j201", AS_IT_STANDS}, {"reference", AS_IT_STANDS},
};

// Ties one status flag to its looping effect and to the colour the body takes meanwhile.
struct StatusLook {
    CharacterModel::StatusBit bit;
    const char* effect;
    // Played when the status ends; null for none.
    const char* ending;
    Color3B tint;
};
// Tints multiply the node's own colour, so 255 leaves it as it is and 150 darkens it to about 59
// percent.
const Color3B CLEAR(255, 255, 255), GREY(150, 150, 150);
// The last that is set gives the tint.
const StatusLook STATUS_LOOKS[] = {
    {CharacterModel::StatusPoison, "ef_bf_poison.bmb", nullptr, CLEAR},
    {CharacterModel::StatusBurn, "ef_bf_burn.bmb", nullptr, CLEAR},
    {CharacterModel::StatusSleep, "ef_bf_sleep.bmb", nullptr, GREY},
    {CharacterModel::StatusStun, "ef_bf_stun.bmb", nullptr, GREY},
    {CharacterModel::StatusFreeze, "ef_bf_freeze_loop.bmb", "ef_bf_freeze_out.bmb", GREY},
    {CharacterModel::StatusSilence, "ef_bf_miss_up.bmb", nullptr, GREY},
};
constexpr float STATUS_FADE_SECONDS = 0.6f;

constexpr char BLANK_TEXTURE[] = "2d/common/white_dummy.png";
// Takes the place of a held model whose file does not exist, so that the hand is not left empty.
constexpr char SPARE_WEAPON[] = "3d/models/chara/wp012001/wp012001.c3b";
constexpr char SHADOW_TEXTURE[] = "3d/common/shadow.png";
constexpr char STANDARD_CODE[] = "ch001001";
constexpr Size SHADOW_SIZE(80, 80);
// The height above the ground, y = 0, at which the shadow lies.
constexpr float SHADOW_LIFT = 3;
// The model height at which held models keep their own size; see getBaseHeightScale.
constexpr float BASE_HEIGHT = 87.82575f;
constexpr int AURA_RARITY = 5;
constexpr int OPAQUE = 255;

// What the names of a character's files are made of.
struct Code {
    std::string type;
    int group = 0, variant = 0;

    // Reads the decimal digits of the id: 112304 gives type 1, group 123 and variant 4, and so a
    // text that ends in "123004".
    static Code ofId(int id) { return {parameter::master::CharacterGroup::getTypeStr(id / 100000), id / 100 % 1000, id % 100}; }
    static Code ofName(const std::string& name) {
        char type[3] = {};
        Code code;
        // "%2c" writes no closing zero, hence the three zeroed chars. "ch012003" gives "ch", 12
        // and 3; a name that does not fit leaves the numbers at 0.
        std::sscanf(name.c_str(), "%2c%03d%03d", type, &code.group, &code.variant);
        code.type = type;
        return code;
    }
    std::string text() const { return format("%s%03d%03d", type.c_str(), group, variant); }
};

// Fills in the first "%s", or the first two, by plain replacement, so other percent signs in the
// path do no harm. With twice, "%s/%s.c3b" becomes "ch001001/ch001001.c3b"; a path with fewer
// places is left as it is.
std::string withCode(std::string path, const std::string& code, bool twice) {
    for (int left = twice ? 2 : 1; left > 0; --left) {
        const size_t place = path.find("%s");
        if (place != std::string::npos) path.replace(place, 2, code);
    }
    return path;
}

// Start and goal are the same and no time passes, so the fade stands at this value, and the next
// real fade sets out from it.
void rest(ProgressiveNumber<int>& fade, int value) { fade.start(value, value, 0); }

}  // namespace

// --- Loading

CharacterModel* CharacterModel::create() { return make<CharacterModel>(); }

// Null for a null character too: it loads the empty path, which gives no body.
CharacterModel* CharacterModel::create(const parameter::master::Character* character) {
    CharacterModel* const model = create();
    return model->initWithData(character) ? model : nullptr;
}

CharacterModel::CharacterModel() {
    // Body and shadow are told their opacity; they would fade twice.
    setCascadeOpacity(false);
    // Fades set out from their present value, so these must agree with an opaque, white node
    // before the first one starts.
    rest(_opacityFade, OPAQUE);
    for (auto& fade : _colorFades) rest(fade, OPAQUE);
}

CharacterModel::~CharacterModel() = default;

bool CharacterModel::initWithData(const parameter::master::Character* character) {
    if (!SceneNode::init()) return false;
    // Must be set before loading, which reads the rarity from it and takes the code for the aura's
    // file from it.
    _character = character;
    load(character ? character->modelPath : "");
    return _model;
}

bool CharacterModel::initWithID(int characterId) {
    const auto* const character = rules().findCharacterById(characterId);
    if (!character) logLine("There is no character %d to show.", characterId);
    // An unknown id goes on as null, which also takes away the body shown before.
    return initWithData(character);
}

EffectSprite3D* CharacterModel::createToonModel(const std::string& file, CachedGLProgram* toon, CachedGLProgram* skinnedToon) {
    const auto& settings = parameter::Graphics::getInstance()->toon;
    if (!toon) toon = settings.program;
    if (!skinnedToon) skinnedToon = settings.skinnedProgram;
    // The callback refers to the locals of this method, so it is good only while the call lasts.
    // It chooses the program for each mesh by itself, as one file may hold meshes with and without
    // bones.
    return EffectSprite3D::createWithAttribsCallback(file, [&](EffectSprite3D*, Mesh* mesh) {
        if (!mesh->texture(0)) mesh->setTexture(0, TextureCache::load(BLANK_TEXTURE));
        // A mesh counts as skinned only when it has both weights and joints.
        CachedGLProgram* const program = mesh->has("a_weights") && mesh->has("a_joints") ? skinnedToon : toon;
        return program ? program->getCachedState() : nullptr;
    });
}

// Takes the node back to its state without a body. The raw pointers to bones and meshes must go
// together with the model, or they would point at what is no longer there. The programs and the 2D
// queue flag stay, for they belong to the node and hold for the next body.
void CharacterModel::unload() {
    _statusFlags.reset();
    _defaultAnimationFilename.clear();
    // Emptied because readProperties writes only the keys that the next model has; the rest would
    // keep the old character's weapons.
    _weapons = {};
    _eyePaths.clear();
    _mouthPaths.clear();
    // No removal one by one: these hang on bones of the model, which leaves the tree below.
    _attachModels.clear();
    // The boards are children of this node, not of the model, so they have to be removed by
    // themselves. They also follow a bone of the model that goes next.
    clearShadow();
    if (_model) _model->removeFromParent();
    if (_rootAttachNode) _rootAttachNode->removeFromParent();
    _model = nullptr;
    _rootAttachNode = nullptr;
    _referenceNode = nullptr;
    _aura = nullptr;
    _auraAttachNode = getBoneName(Bone_Reference);
    _turnCursorScale = _shadowScale = 1;
    _facial = {};
    _wink = {};
    _watch = {};
}

// Leaves the node empty when the path is empty or the model cannot be made; the old body is gone
// in either case.
void CharacterModel::load(const std::string& modelPath) {
    unload();
    if (!modelPath.empty()) _model = createToonModel(modelPath, _toonProgram, _skinnedToonProgram);
    if (!_model) return;
    // The bounding sphere is computed next, so the node it goes by has to be known first.
    if (AttachNode* const reference = getReferenceNode()) _model->setBoundsNode(reference);
    _model->updateBoundingSphere();
    // The node may have been hidden before it had a body.
    _model->setVisible(isVisible());
    adopt(_model, this);

    // True unless the name begins with "mt". It has to be known before the aura is shown, since
    // the choice of its file depends on it.
    _notMonster = _model->getModelName().rfind("mt", 0) != 0;
    for (const auto& [bone, policy] : TRANSLATE_POLICIES) _model->addTranslatePolicy(bone, policy);
    findFace();
    addShadow();
    if (_character && _character->rarityType >= AURA_RARITY) showAura(true);
    _model->addEffect(Effect3DOutline::create());
    readProperties();
    // Comes after the parts are made, so that it reaches them all; it also takes away the shadow
    // added above.
    if (_force2DQueue) setForce2DQueueCascade();
    // These two also end fades left over from the body before.
    setOpacity(OPAQUE);
    setColor(Color3B::WHITE);
}

// A part keeps the model's time, and is drawn where the model is.
void CharacterModel::adopt(SceneNode* part, SceneNode* parent) {
    part->setScheduler(getScheduler());
    part->setActionManager(getActionManager());
    part->setGlobalZOrder(getGlobalZOrder());
    part->setCameraMask(getCameraMask());
    parent->addChild(part);
}

// Takes the settings that the model file carries. Values start at index 1 of a row, and a key that
// is missing leaves the default set by unload.
void CharacterModel::readProperties() {
    // A key without a value counts for nothing.
    const auto withRow = [this](const char* key, const auto& take) {
        _model->callProperty(key, [&](const Row& row) {
            if (row.size() > 1) take(row);
        });
    };
    // The pairs hold references, so the assignment in the loop writes straight into _weapons.
    const std::pair<const char*, Weapon&> weapons[] = {
        {"weapon", _weapons.weapon},         {"weaponR", _weapons.weaponR},     {"weaponL", _weapons.weaponL},
        {"weaponWin", _weapons.weaponWin},   {"weaponBuf", _weapons.weaponBuf}, {"weaponBufR", _weapons.weaponBufR},
        {"weaponBufL", _weapons.weaponBufL},
    };
    // The second value, the motion, may be missing: the weapon is then held without moving.
    for (const auto& entry : weapons)
        withRow(entry.first, [&](const Row& row) { entry.second = {row[1], row.size() > 2 ? row[2] : ""}; });
    withRow("turnCursorScale", [this](const Row& row) { _turnCursorScale = std::strtof(row[1].c_str(), nullptr); });
    withRow("shadowScale", [this](const Row& row) { _shadowScale = std::strtof(row[1].c_str(), nullptr); });
    withRow("auraAttachNode", [this](const Row& row) { _auraAttachNode = row[1]; });
}

bool CharacterModel::isMan() const { return _character && _character->characterGroup && _character->characterGroup->manFlag; }

// Tries the character's own code, then variant 1, then the standard one. Without a record the code
// is read from the model's name. For "ch012003" the order is "ch012003", "ch012001", "ch001001".
std::string CharacterModel::getCharacterFilePath(const char* format, bool twice) const {
    Code code = _character ? Code::ofId(_character->characterId) : Code::ofName(_model ? _model->getModelName() : "");
    std::string path = withCode(format, code.text(), twice);
    if (FileUtils::fileExists(path)) return path;
    if (code.variant > 1) {
        code.variant = 1;
        path = withCode(format, code.text(), twice);
        if (FileUtils::fileExists(path)) return path;
    }
    // This last path is not checked, so the caller may still get a file that does not exist.
    // Monsters and double-coded files end with the empty string instead.
    return !twice && _notMonster ? withCode(format, STANDARD_CODE, false) : "";
}

// --- What it holds

const std::string& CharacterModel::getBoneName(BoneType type) {
    // What is out of range falls back to the root. Bone_All, being -1, does so quietly; a number
    // from Num upwards trips the assertion as well.
    const bool known = type >= Bone_Root && ASSERTED(type < BoneType::Num);
    return BONES[known ? type : Bone_Root].bone;
}

AttachNode* CharacterModel::getAttachNode(const std::string& boneName) {
    if (!boneName.empty()) return _model ? _model->attachNode(boneName) : nullptr;
    // Made when first asked for, as a child of this node, so it is there even without a body.
    if (!_rootAttachNode) {
        _rootAttachNode = make<RootAttachNode>();
        addChild(_rootAttachNode);
    }
    return _rootAttachNode;
}

AttachNode* CharacterModel::getAttachNode(BoneType type) { return getAttachNode(getBoneName(type)); }

AttachNode* CharacterModel::getReferenceNode() {
    // Only a found node is remembered: asked before loading, this gives null and looks again the
    // next time.
    if (!_referenceNode) _referenceNode = getAttachNode(Bone_Reference);
    return _referenceNode;
}

// Hangs a model on a bone in place of the one already there. The bone is looked up first, so an
// unknown name leaves everything as it was.
EffectSprite3D* CharacterModel::createAttachModel(const std::string& modelFile, const std::string& boneName) {
    if (!ASSERTED(_model) || modelFile.empty() || boneName.empty()) return nullptr;
    AttachNode* const bone = getAttachNode(boneName);
    if (!bone) return nullptr;
    // The old model goes before the new one is made; should that fail, the bone stays empty.
    deleteAttachModel(boneName);
    const std::string file = FileUtils::fileExists(modelFile) ? modelFile : SPARE_WEAPON;
    EffectSprite3D* const attached = createToonModel(file, _toonProgram, _skinnedToonProgram);
    if (!attached) return nullptr;
    attached->addEffect(Effect3DOutline::create());
    adopt(attached, bone);
    _attachModels[boneName] = attached;
    // A model hung on later has to join the queue that the body already uses.
    if (_force2DQueue) attached->setForce2DQueue(true);
    attached->setScale(getBaseHeightScale());
    return attached;
}

EffectSprite3D* CharacterModel::getAttachModel(const std::string& boneName) const {
    const auto found = _attachModels.find(boneName);
    return found == _attachModels.end() ? nullptr : found->second.get();
}

void CharacterModel::animateAttachModel(const std::string& motionFile, const std::string& boneName) {
    if (EffectSprite3D* const attached = getAttachModel(boneName)) attached->animate(motionFile);
}

void CharacterModel::deleteAttachModel(const std::string& boneName) {
    if (EffectSprite3D* const attached = getAttachModel(boneName)) attached->removeFromParent();
    _attachModels.erase(boneName);
}

void CharacterModel::clearAttachModels() {
    for (const auto& [bone, attached] : _attachModels) attached->removeFromParent();
    _attachModels.clear();
}

// An empty file name does not unequip: the bone keeps what it holds.
void CharacterModel::equip(BoneType bone, const std::string& modelFile, const std::string& motionFile) {
    if (modelFile.empty()) return;
    EffectSprite3D* const attached = createAttachModel(modelFile, getBoneName(bone));
    if (attached && !motionFile.empty()) attached->animate(motionFile);
}

void CharacterModel::equipBattleDefault() {
    // Removes what hangs on other bones too, not only on the three equipped here.
    clearAttachModels();
    equip(Bone_Reference, _weapons.weapon.model, _weapons.weapon.motion);
    equip(Bone_RHand, _weapons.weaponR.model, _weapons.weaponR.motion);
    equip(Bone_LHand, _weapons.weaponL.model, _weapons.weaponL.motion);
}

void CharacterModel::setAttachCamera(MultiCamera* camera) {
    // The camera is kept by the body and not by this node, so it has to be set again after another
    // load.
    if (ASSERTED(_model)) _model->_attachCamera = camera;
}

MultiCamera* CharacterModel::getAttachCamera() const { return ASSERTED(_model) ? _model->_attachCamera.get() : nullptr; }

void CharacterModel::attach2dNode(SceneNode* node, const Vec3& offset, SceneNode* anchor) {
    if (ASSERTED(_model)) _model->attach2dNode(node, offset, anchor);
}

void CharacterModel::detach2dNode(SceneNode* node) {
    if (ASSERTED(_model)) _model->detach2dNode(node);
}

void CharacterModel::detach2dNodeAll() {
    if (ASSERTED(_model)) _model->detach2dNodeAll();
}

int CharacterModel::numAttachedNode() const { return ASSERTED(_model) ? _model->numAttached2dNode() : 0; }

// --- Look

void CharacterModel::showAura(bool show) {
    // The old aura is stopped even when a new one follows, so two never run through this pointer
    // at once.
    if (_aura) _aura->suspend();
    _aura = nullptr;
    if (!show) return;
    // The full path serves to test for the file; the effect itself is then asked for by the part
    // from the last slash on, "/ef_aura_ch001001.bmb" for instance.
    const std::string path = getCharacterFilePath((Bishamon::getInstance()->baseDirectory() + "bmsln/ef_aura_%s.bmb").c_str());
    AttachNode* const bone = FileUtils::fileExists(path) ? getAttachNode(_auraAttachNode) : nullptr;
    if (!bone) return;
    _aura = BishamonDrawNode::createLoop(path.substr(path.rfind('/')));
    if (_force2DQueue) _aura->setForce2DQueue();
    bone->addChild(_aura);
}

void CharacterModel::addAura(const std::string& effectFile) {
    // Not remembered in _aura, so showAura(false) does not end it; it hangs on the reference bone
    // and leaves with the body.
    if (AttachNode* const reference = getReferenceNode()) reference->addChild(BishamonDrawNode::createLoop(effectFile));
}

void CharacterModel::setMeshGroupVisible(const std::string& group, bool visible) {
    if (!_model) return;
    for (Mesh* mesh : _model->getMeshGroup(group)) mesh->setVisible(visible);
}

void CharacterModel::castOff() { setMeshGroupVisible("castOff", false); }
void CharacterModel::castOn() { setMeshGroupVisible("castOff", true); }

// Lays a board under the spine bone. Without a body there is no spine and so no shadow, which lets
// updateShadows use the model unchecked.
void CharacterModel::addShadow() {
    AttachNode* const spine = getAttachNode(Bone_Spine);
    DrawBoard* const board = spine ? DrawBoard::createWithFile(SHADOW_TEXTURE, SHADOW_SIZE) : nullptr;
    if (!board) return;
    board->setCameraMask(getCameraMask());
    addChild(board);
    _shadows.push_back({spine, board});
}

void CharacterModel::clearShadow() {
    for (const Shadow& shadow : _shadows) shadow.board->removeFromParent();
    _shadows.clear();
}

void CharacterModel::setVisibleShadow(bool visible) {
    for (const Shadow& shadow : _shadows) shadow.board->setVisible(visible);
}

void CharacterModel::setForce2DQueueCascade() {
    // Remembered, so that a later load, aura or held model is drawn the same way.
    _force2DQueue = true;
    if (_model) _model->setForce2DQueue(true);
    for (const auto& [bone, attached] : _attachModels) attached->setForce2DQueue(true);
    if (_aura) _aura->setForce2DQueue();
    clearShadow();
}

// A fade that takes no time is over at once, and no frame would show it.
void CharacterModel::fadeIn(float seconds) {
    if (!(seconds > 0)) return setOpacity(OPAQUE);
    // Sets out from the present value: a fade-out broken off at 100 rises from 100, without a
    // jump.
    _opacityFade.start(_opacityFade.value(), OPAQUE, seconds);
}

void CharacterModel::fadeOut(float seconds) {
    if (!(seconds > 0)) return setOpacity(0);
    _opacityFade.start(_opacityFade.value(), 0, seconds);
}

void CharacterModel::tintTo(float seconds, const Color3B& color) {
    if (!(seconds > 0)) return setColor(color);
    const int channels[] = {color.r, color.g, color.b};
    // All three get the same duration; updateFades relies on it and asks only the first whether it
    // is moving.
    for (size_t i = 0; i < _colorFades.size(); ++i) _colorFades[i].start(_colorFades[i].value(), channels[i], seconds);
}

void CharacterModel::setOpacity(uint8_t opacity) {
    // Opacity does not cascade, so the body is told separately.
    SceneNode::setOpacity(opacity);
    if (_model) _model->setOpacity(opacity);
    rest(_opacityFade, opacity);
}

// The body is not told here; updateStatusEffects mixes this colour with the status tint and hands
// it on at the next update.
void CharacterModel::setColor(const Color3B& color) {
    SceneNode::setColor(color);
    rest(_colorFades[0], color.r);
    rest(_colorFades[1], color.g);
    rest(_colorFades[2], color.b);
}

void CharacterModel::setVisible(bool visible) {
    SceneNode::setVisible(visible);
    if (_model) _model->setVisible(visible);
}

void CharacterModel::setGlobalZOrder(float z) {
    SceneNode::setGlobalZOrder(z);
    if (_model) _model->setGlobalZOrder(z);
    for (const auto& [bone, attached] : _attachModels) attached->setGlobalZOrder(z);
}

// --- Each frame

void CharacterModel::onEnter() {
    SceneNode::onEnter();
    // Shadows, status effects and fades advance only between entering and leaving the scene.
    startUpdate();
}

void CharacterModel::onExit() {
    SceneNode::onExit();
    stopUpdate();
}

void CharacterModel::visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags) {
    // A fully faded character is neither drawn nor counted. Its update still runs, so a fade-in
    // from 0 gets going.
    if (!isVisible() || getOpacity() == 0) return;
    renderer->addFigure();
    SceneNode::visit(renderer, parentTransform, flags);
}

// Status effects come before fades, so a colour that a fade reaches in this frame shows on the
// body in the next.
void CharacterModel::update(float seconds) {
    updateFace(seconds);
    updateShadows();
    updateStatusEffects();
    updateFades(seconds);
    updateWatch(seconds);
}

void CharacterModel::updateShadows() {
    for (const auto& [follows, board] : _shadows) {
        const Mat4& bone = follows->bone()->worldMatrix();
        // Only x and z are kept from the bone. With the model at y = 50 the board goes to 3 - 50 =
        // -47 in the node, which is 3 above the ground again.
        Vec3 place = bone.translation();
        // It stays on the ground when the model is lifted.
        place.y = SHADOW_LIFT - getPositionY();
        board->setPosition3D(place + _model->getOffsetPosition());
        // The lengths of the bone's axes are its scale, so the shadow grows and shrinks with the
        // bone.
        board->setScale(_shadowScale * bone.right().length(), _shadowScale * bone.up().length());
        board->setScaleZ(_shadowScale * bone.back().length());
        board->setOpacity(getOpacity());
    }
}

// Compares the flags with the effects that are running: a filled slot means that the loop has been
// started. Callers just set or clear bits, and starting and ending happen here.
void CharacterModel::updateStatusEffects() {
    if (!_model) return;
    Color3B tint = CLEAR;
    for (const StatusLook& look : STATUS_LOOKS) {
        RefPtr<BishamonDrawNode>& effect = _statusEffects[look.bit];
        if (_statusFlags[look.bit]) {
            tint = look.tint;
            if (effect) continue;
            effect = BishamonDrawNode::createLoop(look.effect);
            addChild(effect);
        } else if (effect) {
            effect->setLifeTime(0, STATUS_FADE_SECONDS);
            // The slot is free at once while the old effect fades out, so a status that returns
            // meanwhile starts a loop of its own.
            effect = nullptr;
            if (look.ending) addChild(BishamonDrawNode::createOneShot(look.ending));
        }
    }
    const Color3B& own = getColor();
    // Multiplied as integers and rounded down: a grey of 150 on an own channel of 128 gives 150 *
    // 128 / 255 = 75.
    const Color3B color(tint.r * own.r / OPAQUE, tint.g * own.g / OPAQUE, tint.b * own.b / OPAQUE);
    // White needs no handing on to bones that were asked for since.
    if (color != CLEAR || _model->getColor() != CLEAR) _model->setColor(color);
}

void CharacterModel::updateFades(float seconds) {
    if (_opacityFade.isMoving()) {
        _opacityFade.advance(seconds);
        // Goes to the base class, because this class's setOpacity would end the fade at its first
        // step.
        SceneNode::setOpacity(uint8_t(_opacityFade.value()));
        if (_model) _model->setOpacity(getOpacity());
    }
    // The three channels start and end together.
    if (!_colorFades[0].isMoving()) return;
    for (auto& fade : _colorFades) fade.advance(seconds);
    // The base class again, for the same reason.
    SceneNode::setColor(Color3B(_colorFades[0].value(), _colorFades[1].value(), _colorFades[2].value()));
}

// --- Place and size

float CharacterModel::getAngleTo(const Vec3& point) const {
    const Vec3 way = point - getPosition3D();
    // Zero means along +z and a quarter turn along +x; height plays no part. A point straight
    // above gives 0.
    return std::atan2(way.x, way.z);
}

// Compares both positions as they stand, so the two nodes need the same parent space.
float CharacterModel::getAngleTo(const SceneNode* node) const { return getAngleTo(node->getPosition3D()); }

bool CharacterModel::intersectsScreenPosition(const Vec2& point, const Camera* camera) const {
    return ASSERTED(_model) && _model->intersectsScreenPosition(point, camera);
}

bool CharacterModel::intersectsSegment(const Vec3& from, const Vec3& to) const {
    return ASSERTED(_model) && _model->intersectsSegment(from, to);
}

float CharacterModel::getHitSphereRadius() const { return ASSERTED(_model) ? _model->getBoundingRadius() : 0; }
Box3 CharacterModel::getAABB() const { return ASSERTED(_model) ? _model->worldBox3D() : Box3(); }
float CharacterModel::getWidth() const { return ASSERTED(_model) ? _model->getWidth() : 0; }
float CharacterModel::getHeight() const { return ASSERTED(_model) ? _model->getHeight() : 0; }

// A model of half the base height, about 43.9, gives 0.5. One without a height gives 1, which
// keeps held models from vanishing.
float CharacterModel::getBaseHeightScale() const {
    return ASSERTED(_model) && _model->modelHeight() > 0 ? _model->modelHeight() / BASE_HEIGHT : 1;
}

bool CharacterModel::enabledDebugControl() const { return ASSERTED(_model) && _model->isBoundingSphereVisible(); }

void CharacterModel::enabledDebugControl(bool enabled) {
    if (ASSERTED(_model)) _model->showBoundingSphere(enabled);
}

void CharacterModel::registerBoneTypesToLuaGlobal(LuaEngine& lua) {
    // Set apart from the loop because -1 has no row in the table.
    lua.setGlobal("Bone_All", int(Bone_All));
    // Scripts get the enum's numbers under the table's names, such as 6 for "Bone_RHand"; chest
    // and head have no name and are passed over.
    for (int type = Bone_Root; type < Num; ++type)
        if (BONES[type].script) lua.setGlobal(BONES[type].script, type);
}

}  // namespace talvek::parts
