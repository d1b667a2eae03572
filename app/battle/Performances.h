#pragma once

#include <list>
#include <random>

#include "app/battle/PerformSkill.h"

namespace talvek::battle {

// A skill that waits for the running ones to end.
struct TReservedPerformSkill {
    FighterState* character = nullptr;
    // Any of the skill's targets if it is null, or none of them.
    FighterState* target = nullptr;
    Skill* skill = nullptr;
};

// The skills that run: the turn's own, those beside it (covering, counter and reserved ones), and passive ones in between.
class Performances {
public:
    using PassiveChance = parameter::master::Skill::PassiveChance;
    using Reservations = std::list<TReservedPerformSkill>;

    explicit Performances(Fight& fight);

    PerformSkill::Shared createPerformSkill(Skill* skill) const;
    // Reads the fighter's scripts and rehearses the active ones, which tells the AI what they do.
    void preloadCharacterData(FighterState& fighter);

    // --- The turn's skill, in this order.

    // Null takes the choice back.
    PerformSkill* choose(Skill* skill, FighterState* target);
    PerformSkill* getCurrent() const { return _performSkill.get(); }
    void rehearse();
    void start();
    // False when all that the skill has set off has ended.
    bool progress(float seconds);
    // Starts the cool-downs of the turn's skill and of those that it followed.
    void applyCharges();
    void endTurn();

    // Skills that were reserved between two turns run before the next choice. False when none is left.
    bool progressBeforeChoice(float seconds);
    void clear();
    // Ends what runs, and drops the reservations that name a fighter of the side.
    void forget(int side);

    // --- What scripts set off

    void reserveFollowUp(const TReservedPerformSkill& reservation) { _followUpSkills.push_back(reservation); }
    void reserve(const TReservedPerformSkill& reservation) { _reservedSkills.push_back(reservation); }
    // Allies join in with their first skill, unless some are doing so already.
    void cover(const Fighters& allies, FighterState* target);
    // Without a target the passive skill is aimed at whomever its owner deals with in the turn's performance.
    void performPassiveSkill(FighterState& owner, PassiveChance chance, FighterState* target = nullptr, bool requireAlive = true);
    // Suspends the performance.
    void wait(PerformSkill& performance, float seconds);

    // The battle's speed, which only skills follow.
    float deltaRate = 1;
    // Starts anew for the rehearsal and for the real run, so that both shuffle alike.
    std::mt19937 random;
    // Gives the seed for that; the system's entropy unless a test wants the same fight again.
    std::function<uint32_t()> seedSource;

private:
    void launch(PerformSkill& performance);
    bool progressPerformSkill(float seconds, PerformSkill& performance);
    bool progressCovering(float seconds);
    void finish(PerformSkill& performance);
    bool performReservedSkill(Reservations& list, bool asMain);
    bool performCounterAttack(FighterState& attacker);
    void callPassive(Skill& skill, const std::string& function, FighterState* target);

    Fight& _fight;
    PerformSkill::Shared _performSkill;
    std::vector<PerformSkill::Shared> _performCoveringSkills;
    // Those that a follow-up has replaced.
    std::vector<PerformSkill::Shared> _performedSkills;
    Reservations _reservedSkills;
    Reservations _followUpSkills;
    uint32_t _seed = 0;
    // A script has just begun to wait, and that frame does not count.
    bool _scriptHold = false;
    int _reservedInTurn = 0;
    // The passive skills that run, the innermost last.
    std::vector<PerformSkill*> _passives;
};

}  // namespace talvek::battle
