#pragma once

#include "app/battle/FightView.h"
#include "app/battle/Group.h"
#include "app/battle/Performances.h"
#include "app/battle/TurnOrder.h"
#include "app/battle/script/ScriptHost.h"

namespace talvek::battle {

// What sudden death has done so far; 0 before it begins.
struct ExtraRule {
    // The fraction of their hit points' maximum that all have lost.
    double hpLimitCutRate = 0;
    double turnDamageRate = 0;
};

// A battle without its picture: two groups, their turns and skills, and the rounds up to the result. Its owner makes and
// keeps the fighters, and calls the steps as time passes.
class Fight {
public:
    using Records = scene::BattleRecords;
    using Target = parameter::master::Skill::Target;
    static constexpr int DEFAULT_HITSTOP_FRAMES = 6;
    static constexpr int FIRST_ENEMY_ID = 10;

    // What follows a turn.
    enum class Outcome { MORE_DEATHS, NEXT_TURN, NEXT_ROUND, WIN, LAST_PARTY_DOWN, LOSE, DRAW };
    // The sides that the next round replaces.
    struct Change {
        bool party = false;
        bool wave = false;
    };

    // Completes the argument's list of parties and its leaders.
    Fight(Records::Argument& argument_, FightView& view_);
    Fight(const Fight&) = delete;
    Fight& operator=(const Fight&) = delete;

    // --- Replacing a side, in this order.

    Records::Party& getParty() const { return argument.partyList[_partyIndex]; }
    Records::Wave& getWave() const { return argument.waveList[_waveIndex]; }
    // Afterwards nothing points to its fighters.
    void dismiss(int side);
    // Takes the next slot.
    void join(int side, FighterState& fighter, Records::EntryCharacter& entry);
    // When all are built: the leader's skill and the passive skills that act at the start.
    void applyLeaderSkill(int side);

    // --- Who is there

    Group& getFriendGroupFor(const FighterState& fighter) { return groups[fighter._side]; }
    Group& getEnemyGroupFor(const FighterState& fighter) { return groups[ENEMY_SIDE - fighter._side]; }
    Group& getGroupFor(const FighterState& fighter, bool enemy) {
        return enemy ? getEnemyGroupFor(fighter) : getFriendGroupFor(fighter);
    }
    // The player's first.
    const Fighters& getCharacters() const { return _characters; }
    // Whom the skill can be aimed at.
    Fighters getTargetCharacters(const Skill& skill);
    // The whole side of those.
    Fighters getTargetCharactersAll(const Skill& skill);
    // Those of the list that it can be aimed at.
    Fighters stripTargets(const Fighters& list, const Skill& skill);

    // --- Turns and rounds

    int getTurnCount() const;
    int getTurnCountInRound() const;
    int getPartyIndex() const { return _partyIndex; }
    int getWaveIndex() const { return _waveIndex; }
    bool isLastWave() const { return _waveIndex + 1u >= argument.waveList.size(); }

    // The step of sudden death that begins with this turn, applied; null when none does.
    const parameter::master::PvpElapsedTurnEffect* applyElapsedTurnEffect(
        const std::vector<const parameter::master::PvpElapsedTurnEffect*>& steps);
    void applyExtraRule();

    // Ends the round at the next turn's end.
    void retire(bool asDraw) { _retireRequest = asDraw ? Retire::AS_DRAW : Retire::AS_DEFEAT; }
    bool isRetiring() const { return _retireRequest != Retire::NO; }
    // Settles the turn and, when it was the last, the round. After MORE_DEATHS it is to be called again.
    Outcome endTurn();
    // Of the round that ended last; null after a draw.
    const Group* getWinnerGroup() const { return _winnerGroup; }
    // After NEXT_ROUND: the winners rest.
    void endRound();
    // Goes on to the next party, the next wave or both, which the owner then loads.
    Change advance();
    // The party stands again, and the enemies' gauges start anew.
    void resetFriendMember();
    void finish(BattleResultType type);

    Records::Argument& argument;
    FightView& view;
    ScriptHost scripts;
    std::array<Group, SIDE_COUNT> groups;
    TurnOrder turns{*this};
    Performances performances{*this};
    ExtraRule extraRule;
    scene::BattleResult result;
    // Seconds.
    float gameTime = 0;
    // Seconds for which a passive skill has everything wait.
    float delay = 0;
    // Of the next hit.
    int hitstopFrames = DEFAULT_HITSTOP_FRAMES;

private:
    enum class Retire { NO, AS_DEFEAT, AS_DRAW };

    void collectCharacters();
    bool hasNextParty() const;
    Outcome endByRetiring();
    bool settleDeaths();
    void bury(FighterState& fighter);
    void settleTurn();
    Outcome judge();
    void recordRound();

    Fighters _characters;
    // Since the last turn was settled.
    Fighters _fallen;
    Group* _winnerGroup = nullptr;
    Retire _retireRequest = Retire::NO;
    int _partyIndex = 0;
    int _waveIndex = 0;
};

}  // namespace talvek::battle
