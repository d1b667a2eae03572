/*
 * Turns the numbers that scripts pass into fighters, and fighters back into ids. The functions for
 * queries, statuses and turns come through `selected` or `firstSelected`, which both rest on
 * getTargetCharacters. The lists are copies that hold plain pointers, so reordering one leaves the
 * performance untouched, but the fighters must outlive it.
 */
#include "app/battle/script/ScriptApi.h"

#include "app/battle/Fight.h"
#include "app/battle/Lists.h"
#include "lib/Assert.h"

namespace talvek::battle::script {

namespace {

std::string fileStem(const std::string& path) {
    // Without a slash, npos + 1 wraps to 0 and the whole path is kept. Only the last extension
    // goes: "a/cut.v2.lua" gives "cut.v2".
    const std::string file = path.substr(path.rfind('/') + 1);
    return file.substr(0, file.rfind('.'));
}

// Keeps null out of the lists, so that callers can use each element unchecked.
Fighters listOf(FighterState* fighter) { return fighter ? Fighters{fighter} : Fighters(); }

}  // namespace

Fighters getTargetCharacters(const PerformSkill& performance, int who) {
    switch (who) {
        case OWN: return {performance.performer()};
        case TARGET: return ASSERTED(performance.selectedCharacter) ? listOf(performance.selectedCharacter) : Fighters();
        case RANDOM:
            // A party is rehearsed before there are enemies.
            if (performance.targets.empty() && !performance.preload) assertFailed("!container.empty()", __FILE__, __LINE__);
            return listOf(pickRandom(performance.targets));
        case ALL: return performance.targets;
        default:
            // Any other number is taken for an id and sought on both sides; an unknown one gives
            // an empty list.
            return filtered(performance.fight->getCharacters(),
                            [who](const FighterState* fighter) { return fighter->_id == who; });
    }
}

Fighters selected(const PerformSkill& performance, const lua::Arguments& in) {
    return getTargetCharacters(performance, in.integer(1));
}

FighterState* firstSelected(const PerformSkill& performance, const lua::Arguments& in, int position) {
    const Fighters fighters = getTargetCharacters(performance, in.integer(position));
    return fighters.empty() ? nullptr : fighters.front();
}

void noteEffect(PerformSkill& performance, const lua::Arguments& in, Skill::EffectType type) {
    performance.addEffectType(type);
    for (FighterState* const fighter : selected(performance, in)) performance.addInvolvedTarget(fighter);
}

bool checkParameterIndex(const lua::Arguments& in, int index, int count) {
    // The upper bound is exclusive: with a count of 5, 4 passes and 5 is reported.
    return in.check(0 <= index && index < count, "0 <= index && index < NUM");
}

std::vector<int> idsOf(const Fighters& fighters) {
    std::vector<int> ids;
    for (const FighterState* const fighter : fighters) ids.push_back(fighter->_id);
    return ids;
}

int findSkillIndex(const FighterState& fighter, const std::string& scriptName) {
    // The comparison is exact, including upper and lower case.
    for (size_t i = 0; i < fighter._skills.size(); ++i)
        if (fileStem(fighter._skills[i]->getScriptPath()) == scriptName) return i;
    return -1;
}

}  // namespace talvek::battle::script
