#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "app/parameter/BattleType.h"
#include "app/parameter/user/BattleCharacter.h"
#include "engine/base/RefCounted.h"

namespace engine {
class SceneNode;
}

namespace talvek {

class CachedGLProgram;

namespace parts {
class BattleCharacter;
// The mark beside an amount that was raised. Any other value is none.
enum class ActiveBoosterType : int32_t { Booster = 2, BoostEvent };
}  // namespace parts

namespace scene {

class Battle;

// What others know of a battle: names of its scene, which derives from this. They lie in this room for the fight and the
// requests, which must not know scenes.
class BattleRecords {
public:
    // What falls out of enemies.
    struct Reward {
        int32_t fe = 0;
        int32_t coin = 0;
        int32_t strengthBall = 0;
        int32_t fg = 0;

        void add(const Reward& other);
        bool isValid() const { return fe > 0 || coin > 0 || strengthBall > 0 || fg > 0; }
    };

    // A fighter as it enters.
    class EntryCharacter : public parameter::user::BattleCharacter {
    public:
        Reward reward;
        // Its whole side falls with it.
        bool isGroupLeader = false;
        bool isBoss = false;
        bool isRookie = false;

        EntryCharacter() = default;
        explicit EntryCharacter(const BattleCharacter& character) : BattleCharacter(character) {}
    };
    using Entries = std::vector<std::shared_ptr<EntryCharacter>>;

    struct Party {
        Entries members;
        // One of the members; null is the first.
        const EntryCharacter* leader = nullptr;
    };

    // How the party comes onto the field.
    enum EntryMode : int32_t { ENTRY_NONE, ENTRY_STAND, ENTRY_RUN_IN };

    struct Wave {
        // A story that plays before and during the wave. A boss brings its own to a wave without one.
        std::string script;
        Entries enemies;
        // One of the enemies; null is the first.
        const EntryCharacter* leader = nullptr;
        std::string background;
        // The location below "3d/loc/", without extension; empty lets the enemies choose it.
        std::string backgroundOption;
        // Empty for the battle's.
        std::string bgm;
        // Lies over the stage while the wave lasts.
        std::string layout;
        // Not counted among the waves.
        bool isExtra = false;
        int entryMode = ENTRY_STAND;
        std::function<void()> onLoad;
    };

    // While nobody is below half health: allies at or below the first percentage are healed with the second as chance.
    struct AIParam {
        int healHpPercent = 0;
        int healChancePercent = 0;
    };

    // What a battle is started with.
    class Argument : public Ref {
    public:
        enum PartyMode : int32_t {
            // A party fights until it falls; the next one takes over against the same wave.
            PARTIES_IN_TURN,
            // As many parties as waves; both change after every round.
            PARTY_PER_WAVE
        };
        enum CameraAnimationMode : int32_t { CLOSE_UPS_NEVER, CLOSE_UPS_BY_CHANCE, CLOSE_UPS_ALWAYS };

        // What the survivors of a round get before the next one.
        struct WaveAdvancePolicy {
            float hpRecoveryRate = 0.2f;
            int skillTurnDelta = -1;
            bool clearStatusEffects = true;
            bool resetGauge = true;
        };

        using Hook = std::function<void(Battle*)>;
        // Makes a cut-in, which the battle adds to its scene. The battle goes on when the node has left its parent: a layout
        // without an end callback leaves when its timeline ends, any other node removes itself.
        using NodeHook = std::function<engine::SceneNode*(Battle*)>;

        // With the usual cut-ins and win poses. Defined beside the scene.
        Argument();

        int partyMode = PARTIES_IN_TURN;
        std::string title;
        BattleType battleType = BattleType::QUEST;
        AIParam aiParam;
        std::vector<Wave> waveList;
        // Becomes the only entry of an empty `partyList`.
        Party party;
        std::vector<Party> partyList;
        // Used once each before the first turn.
        std::vector<const parameter::master::Item*> itemList;
        // Which of the player's saved orders of attack holds in the last wave; negative for none.
        int attackTargetPrioritySlot = -1;

        // The opponent, or the rival group.
        int64_t enemyUserId = 1;
        std::string enemyName;
        int enemyUserLevel = 0;
        int enemyLeaderRank = 0;
        // For the enemies' static and skinned meshes; null for the usual ones.
        CachedGLProgram* enemyShaderProgram1 = nullptr;
        CachedGLProgram* enemyShaderProgram2 = nullptr;

        std::function<void(parts::BattleCharacter*)> onCharacterCreated;
        // When the whole wave stands, with the enemy's place in it.
        std::function<void(parts::BattleCharacter*, int index)> onEnemyCreated;
        // The first and second cut-in of every round; the first may give null.
        NodeHook onStartNode;
        NodeHook onWaveNode;
        // Between two rounds.
        NodeHook onSceneOutNode;
        NodeHook onWinNode;
        NodeHook onLoseNode;
        NodeHook onDrawNode;
        // What the draw button opens; may give null. Nothing waits for it.
        NodeHook onDrawButton;
        // As the cut-ins of a round begin.
        Hook onReady;
        // Asks the player when the last party is down, and answers with `setContinue`.
        Hook onContinue;
        // Once, after a round on an extra wave.
        Hook onExtraWaveEnd;
        // At the start of every turn.
        Hook extraRuleFunc;
        // Required. Reads the result and leaves the scene.
        Hook onBattleFinished;
        // Before the win cut-in.
        Hook winAction;

        bool retireEnabled = false;
        int cameraAnimationMode = CLOSE_UPS_BY_CHANCE;
        WaveAdvancePolicy waveAdvancePolicy;
        std::string bgm;
        // From this many turns of a round on, a draw can be asked for; 0 for never.
        int drawTurnCount = 0;
        bool downloadAssets = true;
        bool menuEnabled = true;

        // Places for a debug build to make up a battle and to print one.
        void setDummy() {}
        void dump() const {}
    };
};

// How a battle went.
class BattleResult {
public:
    // One party against one wave, as the player's side saw it.
    struct Round {
        BattleResultType type = BattleResultType::DRAW;
        // Of the side that won.
        int survivorCount = 0;
        int friendTurnCount = 0;
        int enemyTurnCount = 0;
    };

    BattleResultType type = BattleResultType::DRAW;
    // Of the side that won.
    int survivorCount = 0;
    // Lives as long as the battle's scene.
    const BattleRecords::Argument* argument = nullptr;
    // Of all enemies that fell.
    BattleRecords::Reward reward;
    // Fighters of both sides, in the order in which they fell.
    std::vector<BattleRecords::EntryCharacter> defeatedEntries;
    // In seconds.
    int64_t gameTime = 0;
    int friendTurnCount = 0;
    int enemyTurnCount = 0;
    // The skill that was chosen for each turn.
    std::vector<int> usedSkillIds;
    std::vector<Round> rounds;
};

inline void BattleRecords::Reward::add(const Reward& other) {
    fe += other.fe;
    coin += other.coin;
    strengthBall += other.strengthBall;
    fg += other.fg;
}

}  // namespace scene

}  // namespace talvek
