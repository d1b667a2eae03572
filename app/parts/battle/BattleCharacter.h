#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "app/Voice.h"
#include "app/battle/FighterState.h"
#include "app/parts/battle/TagEmitter.h"
#include "engine/scene/SceneNode.h"

namespace engine {
class Action;
class Sprite;
}  // namespace engine

namespace talvek {

class BuilderNode;
class CachedGLProgram;
class CachedNode;

namespace parts {

class BattleAffinityIcon;
class BattleCharacterGauge;
class CharacterModel;

// A fighter on the stage: shows and plays what happens to its state, with a model, a gauge, numbers, tags and voices. It has a
// clock of its own, which its battle advances by `update`, so that a hit can stop it alone.
class BattleCharacter : public SceneNode, public battle::FighterState {
public:
    enum class TargetCursorType { PERFORMER, FRIEND, ENEMY };
    using ActionFactory = std::function<Action*()>;

    static BattleCharacter* create() { return make<BattleCharacter>(); }
    // All fighters of a battle's scene are such.
    static BattleCharacter* of(battle::FighterState* state) { return static_cast<BattleCharacter*>(state); }
    static std::vector<BattleCharacter*> of(const battle::Fighters& states);
    BattleCharacter();
    ~BattleCharacter() override;

    // --- Set-up, in this order.

    // Where its numbers, tags and cursor go, where their layouts come from, and the sounds of the battle.
    WeakPtr<SceneNode> _post2dLayer;
    RefPtr<CachedNode> _attachedCCBCache;
    AudioHandle::Shared _battleSE;
    // Once; it builds the state too. Without programs the model has the usual look.
    void change(const parameter::user::BattleCharacter* record, CachedGLProgram* toonProgram = nullptr,
                CachedGLProgram* skinnedToonProgram = nullptr);
    void initGauge(float height, bool isBoss, SceneNode* parent);
    // Where its side has it: the player's under the feet, an enemy's over the head or, for a boss, at the top of the screen.
    void initGauge(bool isBoss, SceneNode* parent);
    void asRookie();
    // It goes there at once.
    void setBasePosition(const Vec3& position);
    void setBaseRotation(const Vec3& degrees);

    CharacterModel* getModel() const { return _model; }
    BattleCharacterGauge* getGauge() const { return _gauge; }
    const Vec3& getBasePosition() const { return _basePosition; }
    const Vec3& getBaseRotation() const { return _baseRotation; }
    bool isRookie() const { return _isRookie; }
    // For its drops.
    std::weak_ptr<float> getRewardTimer() const { return _rewardTimer; }

    // --- Motion.

    // Null looks ahead again.
    void watch(BattleCharacter* other);
    void faceTo(const Vec3& point);
    void animateBlowOff();
    void hitstop(int frames) override { _hitstopFrames = frames; }
    void playOneShotEffect(const std::string& file) override;
    // The effect runs on this fighter's clock, wherever it is added, and leaves with the fighter.
    void lendClock(SceneNode* effect);

    // --- What floats around it.

    void refreshGauge();
    void refreshGaugeWithParamType(int type) override;
    // Numbers and tags begin at the bottom again.
    void reflesh();
    void showTag(bool positive, const std::string& text, const Color3B& color) override;
    void showPassiveSkill(const std::string& text) override;
    // A `master::Element::Affinity`.
    void showAffinity(int affinity);
    // A place for a developer's display of what the runes give.
    void showEffectivePower() {}
    void showTargetCursor(TargetCursorType type);
    void highlightTargetCursor(bool on);
    void hideTargetCursor();
    // Follows a point of the model until its timeline ends. Null without that layout.
    BuilderNode* createAttachedCCB(const std::string& file, const Vec3& offset, SceneNode* boneNode);
    // Shows the node over the fighter, or where the anchor is now, for the length of an action; it pops up without one.
    void addAction2dNode(SceneNode* node, float height, const ActionFactory& actionFactory, bool noDelay, SceneNode* anchor);

    // --- Sound.

    bool _voiceEnabled = true;
    void playVoice(const std::string& cue) override;
    void playVoice(voice::Character kind);
    void playBufVoice() override;
    void playDamageVoice() override;
    void playBattleSE(const std::string& name, float volume, float delay);
    void playBattleSEDirect(const std::string& name, float volume);

    void update(float seconds) override;
    void onExit() override;

protected:
    void onHpChanged() override;
    void onHpMaxCut(float remainingRate) override;
    void onGaugeChanged(bool animate) override;
    void onAbsorbed() override;
    void onShieldBroken() override;
    void onDamageShown(int amount, HitType hitType, float labelScale) override;
    void onDamageMotion(HitType hitType, DamageAnimation animation) override;
    void onHealShown(int amount) override;
    void onRevived() override;
    void onFallen() override;
    void onStatusEffectStored(const StatusEffect& effect) override;
    void onStatusEffectTurnsChanged(const StatusEffect& effect) override;
    void onStatusEffectRemoved(const StatusEffect& effect) override;
    void updateIdleState() override;

private:
    struct NumberLook;
    struct PendingSound {
        std::string name;
        float volume, delay;
    };

    void createModel(CachedGLProgram* toonProgram, CachedGLProgram* skinnedToonProgram);
    void dissolve();
    void standUpOrFall();
    void endBlowOff();
    void flash(const Color3B& color);

    BuilderNode* showNumber(int amount, const NumberLook& look);
    void adjustSpritesPosition(SceneNode* root, const std::vector<Sprite*>& sprites);
    int nextLabelRow();
    void attachNode(SceneNode* node);
    void removeAttachedNode(SceneNode* node);
    void emitTag(const TagEmitter::Data& tag, int row);

    void sayLater(int firstLine, float longestDelay);
    void updateSounds(float seconds);

    RefPtr<CharacterModel> _model;
    Vec3 _basePosition, _baseRotation;
    int _hitstopFrames = 0;
    std::vector<WeakPtr<SceneNode>> _borrowers;
    std::shared_ptr<float> _rewardTimer = std::make_shared<float>(0.f);

    RefPtr<BattleCharacterGauge> _gauge;
    std::map<const StatusEffect*, RefPtr<BuilderNode>> _statusIcons;
    RefPtr<BattleAffinityIcon> _affinityIcon;
    RefPtr<SceneNode> _targetCursor;
    Sprite* _targetCursorSprite = nullptr;
    std::vector<RefPtr<SceneNode>> _attachedNodes;
    TagEmitter _tagEmitter;
    int _labelsThisFrame = 0;
    int _labelStack = 0;
    bool _isRookie = false;

    AudioHandle::Shared _voice;
    std::vector<PendingSound> _pendingSounds;
    std::string _pendingVoice;
    float _pendingVoiceDelay = 0;
};

// Plays the cue beside what the sheet plays already, at a part of its volume. False when the sheet lacks it.
bool playCue(const AudioHandle::Shared& sheet, const std::string& cue, float volume);

}  // namespace parts

}  // namespace talvek
