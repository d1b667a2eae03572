#pragma once

#include <array>
#include <bitset>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "app/3d/CharacterModelAnimation.h"
#include "engine/scene/SceneNode.h"
#include "lib/Names.h"
#include "lib/ProgressiveNumber.h"

namespace engine {
class AttachNode;
class Camera;
class Mesh;
}  // namespace engine

namespace talvek {

class BishamonDrawNode;
class CachedGLProgram;
class DrawBoard;
class EffectSprite3D;
class LuaEngine;
class MultiCamera;

namespace parameter::master {
class Character;
}

namespace parts {

// One character or monster in 3D, toon-shaded and outlined: its body with what it holds, its shadow, aura and status effects, a
// face that blinks and a head that turns. It stands on y = 0 and looks along +z; a person is about 160 tall.
class CharacterModel : public SceneNode {
public:
    enum BoneType : int32_t {
        Bone_All = -1,
        Bone_Root,
        Bone_Reference,
        Bone_Spine,
        Bone_Chest,
        Bone_Neck,
        Bone_Head,
        Bone_RHand,
        Bone_LHand,
        Bone_RElbow,
        Bone_LElbow,
        Bone_RKnee,
        Bone_LKnee,
        Bone_RAnkle,
        Bone_LAnkle,
        Bone_Gimmick,
        Num
    };
    // The bits of `_statusFlags`.
    enum StatusBit { StatusPoison = 1, StatusSleep, StatusStun, StatusFreeze, StatusSilence, StatusBurn, StatusBitCount };

    // The blinking of the eyes. A type's pictures begin at ten times its number.
    struct Wink {
        // Without blinking the motion drives the face.
        enum Type : int32_t { WinkOff = -1, WinkNormal, WinkDamage, WinkBattle, WinkNone, WinkTired };
        int type = WinkNormal;
        float elapsed = 0, interval = 0;
        bool hasBlink = false, enabled = false, twice = false, frozen = false;

        void restart();
        // 0 is open, 2 shut.
        int frame() const;
    };

    // --- Loading. Each `init...` may be called again for another character.

    // Without a body yet.
    static CharacterModel* create();
    // Null when the character's model cannot be loaded.
    static CharacterModel* create(const parameter::master::Character* character);
    CharacterModel();
    ~CharacterModel() override;
    // For the meshes without and with bones; null takes those of the graphics settings. Set before loading.
    CachedGLProgram* _toonProgram = nullptr;
    CachedGLProgram* _skinnedToonProgram = nullptr;
    // False without a record or a body; the node then shows nothing, and its motions only call back.
    bool initWithData(const parameter::master::Character* character);
    bool initWithID(int characterId);
    void load(const std::string& modelPath);
    // Any model in the look of the characters, without outline. Null when it cannot be loaded.
    static EffectSprite3D* createToonModel(const std::string& file, CachedGLProgram* toon = nullptr,
                                           CachedGLProgram* skinnedToon = nullptr);

    // Null for a model that was loaded by its path.
    const parameter::master::Character* getCharacter() const { return _character; }
    EffectSprite3D* getModel() const { return _model; }
    bool isMonster() const { return !_notMonster; }
    // Whether its record says so.
    bool isMan() const;

    // The format with the character's code ("ch001001") in it once or twice. A variant falls back to the first one, and a
    // person's single-coded file to that of "ch001001"; else the result is empty.
    std::string getCharacterFilePath(const char* format, bool twice = false) const;
    const std::string& getEyeFilePath(int frame);
    const std::string& getMouthFilePath(int frame);

    // --- Motions. Without a callback a file repeats; with one it plays once, and the callback comes just before its end, also
    // when the file is missing. A negative blend is the usual one. Asking for the file that is repeating changes nothing.

    static constexpr float DEFAULT_BLEND = -1;
    void animate(const std::string& file, std::function<void()> onFinished = nullptr, float blend = DEFAULT_BLEND,
                 bool keepBasicMotion = false);
    // Stands idle afterwards.
    void animateOnce(const std::string& file, float blend = DEFAULT_BLEND);
    // The callback takes the place of what would follow the motion.
    void animateBasic(CharacterModelAnimation motion, std::function<void()> onFinished = nullptr, float blend = DEFAULT_BLEND);
    CharacterModelAnimation getBasicMotion() const { return _basicMotion; }
    // The next motion starts over even if its file is playing.
    bool _forceRestart = false;
    // `AnimBattleDead` plays nothing, or calls this instead.
    bool _denyDeadMotion = false;
    std::function<void(CharacterModel*)> _deadCallback;

    float getAnimateDuration() const;
    float getAnimateFrame() const;
    void setAnimateFrame(float seconds);
    void setAnimateSpeed(float speed);
    void setDefaultAnimationFilename(const std::string& file);
    const std::string& getDefaultAnimationFilename() const { return _defaultAnimationFilename; }
    void setBasicAnimationFileName(CharacterModelAnimation motion, const std::string& file);
    std::string getBasicAnimationFileName(CharacterModelAnimation motion, const char* fallback) const;
    std::string getDeadAnimationPath() const;

    // --- Face and head.

    void setWink(Wink::Type type);
    // While frozen, standard motions leave the eyes alone. `setWink` ends that.
    void freezeWink(bool frozen) { _wink.frozen = frozen; }
    // Null: straight ahead again. Monsters watch nothing.
    void watch(SceneNode* target);
    void watchOffset(const Vec3& offset) { _watch.offset = offset; }

    // --- What it holds.

    // Null without such a bone; the empty name gives a node that follows the model itself.
    AttachNode* getAttachNode(const std::string& boneName);
    AttachNode* getAttachNode(BoneType type);
    AttachNode* getReferenceNode();
    static const std::string& getBoneName(BoneType type);
    // One model a bone. Null without that bone.
    EffectSprite3D* createAttachModel(const std::string& modelFile, const std::string& boneName);
    EffectSprite3D* getAttachModel(const std::string& boneName) const;
    void animateAttachModel(const std::string& motionFile, const std::string& boneName);
    void deleteAttachModel(const std::string& boneName);
    void clearAttachModels();
    void equip(BoneType bone, const std::string& modelFile, const std::string& motionFile = "");
    void equipBattleDefault();

    // 2D nodes that stay where a point of the model shows on the screen.
    void setAttachCamera(MultiCamera* camera);
    MultiCamera* getAttachCamera() const;
    void attach2dNode(SceneNode* node, const Vec3& offset, SceneNode* anchor = nullptr);
    void detach2dNode(SceneNode* node);
    void detach2dNodeAll();
    int numAttachedNode() const;

    // --- Look.

    // Shown as effects and a grey tint, and by the idle motion that starts next.
    std::bitset<StatusBitCount> _statusFlags;
    void showAura(bool show);
    void addAura(const std::string& effectFile);
    void castOff();
    void castOn();
    void clearShadow();
    void setVisibleShadow(bool visible);
    // Draws it among flat pictures, in the order of the tree, without a shadow.
    virtual void setForce2DQueueCascade();
    void fadeIn(float seconds);
    void fadeOut(float seconds);
    void tintTo(float seconds, const Color3B& color);

    // --- Place and size.

    // The heading in radians.
    float getAngleTo(const Vec3& point) const;
    float getAngleTo(const SceneNode* node) const;
    // Null: the attach camera.
    bool intersectsScreenPosition(const Vec2& point, const Camera* camera = nullptr) const;
    bool intersectsSegment(const Vec3& from, const Vec3& to) const;
    float getHitSphereRadius() const;
    // In the world.
    Box3 getAABB() const;
    float getWidth() const;
    float getHeight() const;
    // Against the body for which weapons and effects are sized.
    float getBaseHeightScale() const;
    float getTurnCursorScale() const { return _turnCursorScale; }

    // Whether the hit sphere shows.
    bool enabledDebugControl() const;
    void enabledDebugControl(bool enabled);
    void declDebugControl() {}

    static void registerBoneTypesToLuaGlobal(LuaEngine& lua);
    static void registerAnimationTypesToLuaGlobal(LuaEngine& lua);

    void setGlobalZOrder(float z) override;
    void setVisible(bool visible) override;
    void onEnter() override;
    void onExit() override;
    void visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags) override;
    void update(float seconds) override;
    // Both end their fades.
    void setOpacity(uint8_t opacity) override;
    void setColor(const Color3B& color) override;

private:
    struct Weapon {
        std::string model, motion;
    };
    struct Weapons {
        Weapon weapon, weaponR, weaponL, weaponWin, weaponBuf, weaponBufR, weaponBufL;
    };
    struct Shadow {
        AttachNode* follows;
        RefPtr<DrawBoard> board;
    };
    // The two meshes whose pictures change, and the numbers of those that show.
    struct Facial {
        AttachNode* faceNode = nullptr;
        Mesh* eyeMesh = nullptr;
        Mesh* mouthMesh = nullptr;
        int eyeFrame = 0, mouthFrame = 0;
    };
    // Pitch (x) and yaw (y) in radians: the lower for the chest, the upper for the neck.
    struct Watch {
        bool ready = false;
        WeakPtr<SceneNode> target;
        AttachNode* chestBone = nullptr;
        AttachNode* neckBone = nullptr;
        AttachNode* headBone = nullptr;
        Vec3 offset, lower, upper;
    };
    // What a standard motion comes to.
    struct MotionPlan {
        std::string file;
        // Empty: it repeats.
        std::function<void()> continuation;
        Wink::Type wink = Wink::WinkNormal;
        float speed = 1;
    };

    void unload();
    void readProperties();
    void addShadow();
    void adopt(SceneNode* part, SceneNode* parent);
    void setMeshGroupVisible(const std::string& group, bool visible);
    void updateShadows();
    void updateStatusEffects();
    void updateFades(float seconds);

    MotionPlan planMotion(CharacterModelAnimation motion);
    MotionPlan planIdle(Wink::Type wink);
    MotionPlan planHit(const char* format);
    MotionPlan planDeath();
    MotionPlan planWin();
    MotionPlan planTraining(CharacterModelAnimation motion);
    void equipBuff();
    std::function<void()> continueWith(CharacterModelAnimation motion);
    std::string getTrainingPath(const std::string& name) const;
    void callBackSoon(std::function<void()> callback);
    // Any status but poison and burn.
    bool isHindered() const;

    void findFace();
    void updateFace(float seconds);
    void updateWatch(float seconds);
    Vec2 anglesToTarget();

    const parameter::master::Character* _character = nullptr;
    RefPtr<EffectSprite3D> _model;
    RefPtr<AttachNode> _rootAttachNode;
    AttachNode* _referenceNode = nullptr;
    std::map<std::string, RefPtr<EffectSprite3D>> _attachModels;
    Weapons _weapons;
    std::vector<Shadow> _shadows;
    RefPtr<BishamonDrawNode> _aura;
    std::string _auraAttachNode = "reference";
    std::array<RefPtr<BishamonDrawNode>, StatusBitCount> _statusEffects;
    float _turnCursorScale = 1, _shadowScale = 1;
    bool _force2DQueue = false;
    bool _notMonster = true;

    ProgressiveNumber<int> _opacityFade;
    std::array<ProgressiveNumber<int>, 3> _colorFades;

    CharacterModelAnimation _basicMotion = AnimNone;
    bool _playsOnce = false;
    std::map<CharacterModelAnimation, std::string> _basicAnimationFileNames;
    std::string _defaultAnimationFilename;

    Wink _wink;
    Facial _facial;
    Watch _watch;
    std::map<int, std::string> _eyePaths, _mouthPaths;
};

}  // namespace parts

}  // namespace talvek
