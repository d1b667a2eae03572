#pragma once

#include "app/battle/FighterState.h"

namespace talvek::battle {

class Fight;

// Without a skill the turn passes.
struct Choice {
    Skill* skill = nullptr;
    FighterState* target = nullptr;

    explicit operator bool() const { return skill; }
};

// Chooses for the turn's owner, when that is an enemy or the player lets it: first what the fighter must do, then to raise,
// heal or cure its friends, else to attack.
class Ai {
public:
    // Whom the player wants attacked first.
    struct Wishes {
        FighterState* focus = nullptr;
        // Slots of the last wave's enemies.
        std::vector<uint8_t> priority;
    };

    Ai(Fight& fight, Wishes wishes);
    Choice choose();

    // One of those that have a target, among `allowed` if given; the longer its cool-down, the likelier. Null for none.
    Skill* choiceSkill(const std::vector<Skill*>& skills, const Fighters* allowed) const;

private:
    Choice obeyStory();
    Choice revive() const;
    Choice heal() const;
    Choice cure() const;
    Choice attack() const;
    std::vector<Skill*> skillsFor(Skill::EffectType effect, const Fighters& needy) const;
    Choice aimAtOneOf(Skill* skill, const Fighters& needy) const;
    Fighters woundedUpTo(int percent) const;
    FighterState* findWishedTarget() const;
    FighterState* pickTarget(const Skill& skill) const;

    Fight& _fight;
    const Wishes _wishes;
    FighterState& _owner;
    const std::vector<Skill*> _skills;
};

}  // namespace talvek::battle
