#pragma once

#include <array>
#include <list>
#include <memory>
#include <set>
#include <vector>

#include "app/battle/FightView.h"
#include "app/battle/PerformSkill.h"
#include "app/parameter/BattleResult.h"
#include "app/scene/SceneBase.h"
#include "lib/AudioHandle.h"
#include "third/BISHAMON/Bishamon.h"

namespace engine {
class ColorLayer;
struct BlendMode;
}  // namespace engine

namespace talvek {

class BuilderNode;
class CachedNode;

namespace parts {
class BattleNovel;
class BattleReward;
class BattleTurnCursor;
class BattleUI;
class TipsLoading;
}  // namespace parts

namespace scene {

class BattleCamera;
class BattleEffects;
class BattleStage;

// The scene of a battle, opened with a `Battle::Argument`. It is a machine of states, one of which runs every frame: they
// take a `battle::Fight`, which has the rules, from step to step and show it. They lie in "battle/", by phase.
class Battle : public Base, public BattleRecords, private battle::FightView {
public:
    using Fighter = parts::BattleCharacter;
    using Fighters = std::vector<Fighter*>;
    using PerformSkill = battle::PerformSkill;

    // Each runs the function of its name, frame by frame, until that changes the state; the last one runs nothing.
    enum class State {
        INIT,
        SETUP,
        SCENE_IN,
        READY,
        ITEM,
        WAIT_TURN,
        SELECT_SKILL,
        PERFORM_SKILL,
        TURN_END,
        SCENE_OUT,
        WIN,
        LOSE,
        DRAW,
        WAIT_CONTINUE,
        OVER
    };
    // What stories wait for.
    enum StateBit : int { STATE_BUSY = 1, STATE_READY = 2, STATE_BATTLE = 4, STATE_WIN = 8, STATE_LOSE = 16 };

    // What the stage adds to one side of the fight.
    struct Group {
        Vec3 center;
        parts::BattleTurnCursor* turnCursor = nullptr;
        // Keep its effect files loaded.
        std::list<std::unique_ptr<Bishamon::PreLoader>> preloaders;
    };

    // The newest battle, or null.
    static Battle* s_Instance;

    Battle();
    ~Battle() override;

    // --- For whoever fills the argument

    // The party lines up behind the one who acted last, at this depth.
    static Argument::Hook getCharacterHighlightWinAction(float depth);
    // Sudden death, by the steps of a championship.
    static Argument::Hook getDefaultExtraRuleFunc(std::vector<const parameter::master::PvpElapsedTurnEffect*> steps);
    // They leave by themselves; the callback comes before.
    BuilderNode* createDefaultBattleStartCCB(std::function<void()> callback);
    BuilderNode* createDefaultBattleWaveCCB(std::function<void()> callback);

    // --- For its hooks. From the set-up on.

    Argument* getBattleArgument() const { return getArgument<Argument>(); }
    const BattleResult& getResult() const;
    int getPartyIndex() const;
    int getWaveIndex() const;
    // Without extra waves.
    int getWaveCount() const;
    // The rounds that have begun.
    int getSceneInCount() const { return _sceneInCount; }
    int getTurnCount() const;
    int getTurnCountInRound() const;
    // Covers the whole scene.
    ColorLayer* getFadeLayer() const { return _fadeLayer; }
    // The player's have 0, 1, ..., the enemies 10, 11, ...; null for nobody.
    Fighter* getCharacterByTag(int tag) const;
    // In the order of their slots; the fallen stay.
    Fighters getMembers(int side) const;
    Group& getFriendGroupFor(const battle::FighterState* fighter) { return _groups[fighter->_side]; }
    Group& getEnemyGroupFor(const battle::FighterState* fighter) { return _groups[battle::ENEMY_SIDE - fighter->_side]; }
    Group& getGroupFor(const battle::FighterState* fighter, bool enemy) {
        return enemy ? getEnemyGroupFor(fighter) : getFriendGroupFor(fighter);
    }

    // The answer to `onContinue`.
    void setContinue(bool isContinued);
    void retire(bool asDraw);
    void pauseGame(bool isPaused);
    void setAutoPlay(bool on);
    void setFooterVisible(bool visible);
    void setDeltaRate(float rate);

    // --- For what stages it, and for stories

    // Null before the set-up.
    battle::Fight* getFight() const { return _fight.get(); }
    parts::BattleUI* getUI() const { return _ui; }
    BattleStage& stage() const { return *_stage; }
    BattleCamera& camera() const { return *_battleCamera; }
    BattleEffects& effects() const { return *_effects; }
    // In the 2D layer, below the HUD.
    SceneNode* getEffectLayer() const { return _effectLayer; }
    void preloadBMB(const PerformSkill& performance, const std::string& file);

    // A `StateBit` of the newest battle.
    static int getState();
    bool isInState(State state) const { return _state == state; }
    void changeState(State state);

    virtual void setUserValue(const char* /*key*/, const char* /*value*/) {}
    virtual void showMenuPopup();
    virtual bool allowChat() const { return true; }

    virtual void stateInit(float seconds);
    virtual void stateSetup(float seconds);
    virtual void stateSceneIn(float seconds);
    virtual void stateReady(float seconds);
    virtual void stateItem(float seconds);
    virtual void stateWaitTurn(float seconds);
    virtual void stateSelectSkill(float seconds);
    virtual void statePerformSkill(float seconds);
    virtual void stateTurnEnd(float seconds);
    virtual void stateSceneOut(float seconds);
    virtual void stateWin(float seconds);
    virtual void stateLose(float seconds);
    virtual void stateDraw(float seconds);
    virtual void stateWaitContinue(float seconds);

    bool onBackKeyEventRecieved() override;
    void willEnterForeground() override;
    void update(float seconds) override;
    void onEnter() override;
    void onExit() override;

    // --- Places for a developer's displays and short cuts. The game has none.

    void setupDebugMode() {}
    void showCharacterInfo(Fighter*) {}
    void showAiInfo() {}
    void addPerformSkillInfo(const char* /*format*/, ...) {}
    void addPowerInfo(Fighter*, const std::string& /*text*/) {}
    void trackPerformSkill() {}
    void win() {}

    std::array<Group, battle::SIDE_COUNT> _groups;
    // The player's first.
    Fighters _characters;
    Fighter* _lastFriendPerformer = nullptr;
    // Until the frame ends.
    Fighter* _touchedCharacter = nullptr;
    bool _touchEnabled = true;
    // No state runs meanwhile.
    bool _stateHold = false;
    // The wave's story stands still until the battle is in one of these states; 0 lets it run.
    int _waveNovelStateMask = 0;
    int _entryMode = ENTRY_STAND;
    AudioHandle::Shared _battleSE;

private:
    static constexpr int FADE_Z = 255;

    // --- The machine
    void nextStep() { goToStep(_stateStep + 1); }
    void goToStep(int step);
    void takeUpAgain();
    void updateNovel(float seconds);
    void updateState(float seconds);
    void addGameTime(float seconds);
    void resetDeltaRate();
    void pickFighter(const Vec2& point);
    // Adds the node, and calls back when it has left again.
    void showCutIn(SceneNode* node, std::function<void()> then);
    // The state goes to its next step when the hook's node has left, or at once without one.
    void awaitCutIn(const Argument::NodeHook& hook);
    void fadeTo(uint8_t opacity, float seconds, const BlendMode& blend);

    // --- Set-up
    bool checkArgument();
    void collectAssetDirectories();
    void downloadAssets();
    void setupUI();
    void setupCaches();
    void listenToTouches();
    void loadCurrentParty();
    void loadCurrentWave();
    void replaceSide(int side, const Entries& entries);
    void createFighter(int side, EntryCharacter& entry);
    void preloadSide(int side);
    void showWaveLayout(const std::string& layout);

    // --- The opening of a round
    void beginRound();
    void startWaveNovel();
    void removeWaveNovel();
    bool enterField();
    void announceRound();
    void showItem(const parameter::master::Item& item, Fighter& user);

    // --- A turn
    void offerDraw();
    void trackTurnGet() const;
    void beginSelection(Fighter& owner);
    void offerSkills(Fighter& owner);
    void onSkillFocused(battle::Skill* skill);
    void clearTargetMarks();
    bool selectByHand(Fighter& owner);
    bool selectByAi();
    void passTurn(Fighter& owner);
    void startPerformance();
    void turnToTarget(const PerformSkill& performance);
    void restoreStage();
    void showSuddenDeath(const parameter::master::PvpElapsedTurnEffect& step);

    // --- Ends
    void showReward(Fighter& fighter);
    void addDrop(Fighter& fighter, int purpose, int amount);
    void raiseDrops(float delay);
    void countDownDrops();
    bool hasPartyWon() const;
    void runOut();
    void loadNextRound();
    void endWithoutWin(BattleResultType type, const Argument::NodeHook& cutIn);
    void showResultCutIn(const Argument::NodeHook& hook);

    // --- What the fight shows
    void onTurnCounted() override;
    void onReservedSkillStarted(const battle::Skill& skill) override;
    void onPerformanceProgress(battle::FighterState& performer, float rate) override;
    void onSidePerformanceEnded(battle::FighterState& performer) override;
    void onPerformancesEnded(battle::FighterState& performer) override;
    void onCounterAttack(battle::FighterState& fighter) override;
    void onCriticalHit() override;
    void onFallen(battle::FighterState& fighter) override;
    bool isCloseUp() const override;
    float getAngle(battle::FighterState& from, battle::FighterState& to) const override;

    // A drop that lies on the ground for some more turns.
    struct TimedDrop {
        int turns;
        RefPtr<parts::BattleReward> node;
    };

    std::unique_ptr<battle::Fight> _fight;
    std::unique_ptr<BattleStage> _stage;
    std::unique_ptr<BattleCamera> _battleCamera;
    std::unique_ptr<BattleEffects> _effects;

    State _state = State::INIT;
    int _stateStep = 0;
    // Above 0 the step waits for a callback, or has had its first frame.
    int _stateCounter = 0;
    float _stateTime = 0;
    bool _isGamePaused = false;
    bool _isSelectingByHand = false;
    int _sceneInCount = 0;
    size_t _itemCursor = 0;
    std::list<TimedDrop> _timedNodes;
    int _pendingRewardCount = 0;

    // On a clock of its own, which `update` advances.
    ColorLayer* _fadeLayer = nullptr;
    SceneNode* _effectLayer = nullptr;
    SceneNode* _waveOverlay = nullptr;
    parts::BattleUI* _ui = nullptr;
    RefPtr<parts::BattleNovel> _waveNovel;
    parts::TipsLoading* _downloadView = nullptr;
    std::set<std::string> _assetDirectories;
    RefPtr<CachedNode> _labelCache;
    std::vector<std::string> _cachedLayouts;
};

}  // namespace scene

}  // namespace talvek
