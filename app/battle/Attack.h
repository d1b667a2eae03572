#pragma once

#include "app/battle/PerformSkill.h"

namespace talvek::battle {

// One blow of a skill, by the terms and flags of its performance, with all that comes of it: passive skills on both sides,
// reflection, counters, drain and stun.
class Attack {
public:
    explicit Attack(PerformSkill& performance);

    void strike(const Fighters& targets);
    int getTotal() const { return _total; }
    bool isCritical() const { return _isCritical; }

private:
    void hit(FighterState& target);
    void callPassivesBefore(FighterState& target);
    void calculate(FighterState& target);
    int apply(FighterState& target);
    void reflect(FighterState& target, int applied);
    void useRunes(FighterState& target, int applied);
    void resetForNextBlow();

    PerformSkill& _performance;
    Fight& _fight;
    FighterState& _performer;
    PerformSkill::Result& _result;
    // From the skill's level.
    float _bonus = 0;
    int _total = 0;
    bool _isCritical = false;
};

}  // namespace talvek::battle
