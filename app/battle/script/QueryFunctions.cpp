// What scripts ask about the fighters. One that needs a single fighter and finds none gives 0, false or -1.

#include "app/battle/Fight.h"
#include "app/battle/Lists.h"
#include "app/battle/Numbers.h"
#include "app/battle/script/ScriptApi.h"
#include "lib/lua/LuaEngine.h"

namespace talvek::battle::script {

namespace {

using In = const lua::Arguments&;

// Handed back as a selector, -1 is looked up as a fighter's id, so it picks nobody unless a
// fighter has that id.
constexpr int NOBODY = -1;
// Reading has a bound of its own: an index up to and including DEBUF_COUNT passes, while the
// functions that change parameters check against Power::NUM.
constexpr int READABLE_PARAMETERS = Power::DEBUF_COUNT + 1;

// The rate of HP and the two counts are worked out from the fighter at each call. Any other index
// goes straight into `_power` without a check, so callers must have passed it through
// checkParameterIndex first.
float parameterOf(const FighterState& fighter, int index) {
    switch (index) {
        case Power::HP_RATE: return fighter.getHpRate();
        case Power::BUF_COUNT: return fighter.countStatusEffect(StatusType::BUF);
        case Power::DEBUF_COUNT: return fighter.countStatusEffect(StatusType::DEBUF);
        default: return fighter._power[index];
    }
}

// --- Lists

bool passes(const FighterState& fighter, int filter) {
    switch (filter) {
        case ALIVE: return fighter.isAlive();
        case DEAD: return !fighter.isAlive();
        case WITH_BUF: return fighter.countStatusEffect(StatusType::BUF) > 0;
        case WITH_DEBUF: return fighter.countStatusEffect(StatusType::DEBUF) > 0;
        // An unknown filter lets nobody through, so outside a rehearsal it gives an empty list
        // rather than the whole side.
        default: return false;
    }
}

// By side and filter. Never empty in a rehearsal, so that a script can go on with its first element.
Fighters sideList(PerformSkill& performance, In in) {
    // Sides are relative to the performer: the same script run by an enemy has the sides swapped.
    // Any number but FRIEND asks for the other side, not just ENEMY.
    const Group& group = performance.fight->getGroupFor(*performance.performer(), in.integer(1) != FRIEND);
    // A script that names only the side gets the living. One that sorts has to give the filter as
    // well, because the parameter and the direction come third and fourth.
    const int filter = in.count() < 2 ? ALIVE : in.integer(2);
    Fighters list = filtered(group.members, [filter](const FighterState* member) { return passes(*member, filter); });
    // The performer stands in even when the other side was asked for, so in a rehearsal the id may
    // belong to the wrong side.
    if (list.empty() && performance.rehearsal) list.push_back(performance.performer());
    return list;
}

// The list is taken by value because it is reordered in place. The generator belongs to the
// fight's `performances`, so one more or one fewer shuffle in a script can change what is drawn
// from it later.
std::vector<int> shuffledIds(PerformSkill& performance, Fighters list) {
    shuffle(list, performance.fight->performances.random);
    return idsOf(list);
}

std::vector<int> getCharacterIdList(PerformSkill& performance, In in) {
    Fighters list = sideList(performance, in);
    // As an enemy sees the party.
    if (!list.empty() && list.front()->_side == PLAYER_SIDE && performance.performer()->_side == ENEMY_SIDE)
        std::reverse(list.begin(), list.end());
    return idsOf(list);
}

std::vector<int> getSortedCharacterIdList(PerformSkill& performance, In in) {
    Fighters list = sideList(performance, in);
    // The second argument must be present here, or the positions of these two shift. Any direction
    // other than ASCEND sorts downwards.
    const int index = in.integer(3);
    const bool ascends = in.integer(4) == ASCEND;
    if (checkParameterIndex(in, index, READABLE_PARAMETERS))
        std::stable_sort(list.begin(), list.end(), [=](const FighterState* a, const FighterState* b) {
            // Both directions compare strictly, as std::stable_sort requires; negating the
            // ascending test would make equal fighters each come before the other. Equal values
            // keep the group's order: 300, 100, 300 sorted downwards gives the first, the third,
            // then the second.
            return ascends ? parameterOf(*a, index) < parameterOf(*b, index) : parameterOf(*a, index) > parameterOf(*b, index);
        });
    // With a bad index the script still gets the list, in the group's order, after the report.
    return idsOf(list);
}

// Takes the same side and filter as getCharacterIdList, but needs no reversal, since the shuffle
// discards the order anyway.
std::vector<int> getRandomCharacterIdList(PerformSkill& performance, In in) {
    return shuffledIds(performance, sideList(performance, in));
}

// The ids keep the order that the selector gives, with no filter by life or status and no reversal
// for enemies.
std::vector<int> getTargetCharacterIdList(PerformSkill& performance, In in) { return idsOf(selected(performance, in)); }

// Matters for `all`; `own`, `target` and `random` give one fighter at most, which leaves nothing
// to shuffle.
std::vector<int> getRandomTargetCharacterIdList(PerformSkill& performance, In in) {
    return shuffledIds(performance, selected(performance, in));
}

// --- One fighter

int getBossCharacterId(PerformSkill& performance, In) {
    // The first boss in the fight's order wins, whether alive or dead and on whichever side.
    for (const FighterState* const fighter : performance.fight->getCharacters())
        if (fighter->_isBoss) return fighter->_id;
    return NOBODY;
}

// With `random` each call picks anew, so a script that means the same fighter twice has to keep
// the id from the first call.
int getCharacterId(PerformSkill& performance, In in) {
    const FighterState* const fighter = firstSelected(performance, in);
    return fighter ? fighter->_id : NOBODY;
}

int getElement(PerformSkill& performance, In in) {
    // Without a number in first place the question is about the skill being performed, not about a
    // fighter.
    if (!in.isInteger(1)) return static_cast<int>(performance.data->master->element->elementType);
    const FighterState* const fighter = firstSelected(performance, in);
    // The 0 for nobody is also the number that scripts know as ELEM_ALL.
    return fighter ? static_cast<int>(fighter->getElement()->elementType) : 0;
}

int getStyle(PerformSkill& performance, In in) {
    // Starts with the skill's own style, which a fighter named by the first argument replaces. If
    // that argument finds nobody, the skill's style is dropped too, so the answer is 0 and not the
    // style of something else.
    const parameter::master::Style* style = performance.data->master->style;
    if (in.isInteger(1)) {
        const FighterState* const fighter = firstSelected(performance, in);
        style = fighter ? fighter->getStyle() : nullptr;
    }
    return style ? static_cast<int>(style->styleType) : 0;
}

bool isBoss(PerformSkill& performance, In in) {
    const FighterState* const fighter = firstSelected(performance, in);
    return fighter && fighter->_isBoss;
}

float getParam(PerformSkill& performance, In in) {
    const FighterState* const fighter = firstSelected(performance, in);
    const int index = in.integer(2);
    // The index is checked before the fighter, so a wrong one is reported even when nobody is
    // selected, and parameterOf never sees it.
    return checkParameterIndex(in, index, READABLE_PARAMETERS) && fighter ? parameterOf(*fighter, index) : 0;
}

lua::Result getAngle(PerformSkill& performance, In in) {
    if (performance.rehearsal) return 0;
    // Unlike the other questions this one takes two selectors, in first and second place, and
    // gives 0 if either finds nobody.
    FighterState* const from = firstSelected(performance, in, 1);
    FighterState* const to = firstSelected(performance, in, 2);
    return from && to ? performance.fight->view.getAngle(*from, *to) : 0.f;
}

lua::Result getUserValue(PerformSkill& performance, In in) {
    if (performance.rehearsal) return 0;
    const FighterState* const fighter = firstSelected(performance, in);
    return fighter ? fighter->getUserValue(in.text(2)) : 0.f;
}

// Writes to the first selected fighter alone; with `all` the others keep their values. A rehearsal
// neither reads nor writes user values, so it leaves no trace in the fighters.
void setUserValue(PerformSkill& performance, In in) {
    if (performance.rehearsal) return;
    if (FighterState* const fighter = firstSelected(performance, in)) fighter->setUserValue(in.text(2), in.number(3));
}

// --- All that are selected

int getTotalDamaged(PerformSkill& performance, In in) {
    if (performance.rehearsal) return 0;
    int total = 0;
    for (const FighterState* const fighter : selected(performance, in)) total = sum(total, fighter->_totalDamaged);
    return total;
}

std::vector<int> getStatusIdList(PerformSkill& performance, In in) {
    if (performance.rehearsal) return {};
    std::vector<int> types;
    // One entry for each effect, not for each type: a fighter who bears the same type twice adds
    // it twice. The entries of all fighters run together, so the script cannot tell whose they
    // are.
    for (const FighterState* const fighter : selected(performance, in))
        for (const auto& effect : fighter->_statusEffects) types.push_back(static_cast<int>(effect->master->type));
    return types;
}

int statusCount(PerformSkill& performance, In in) {
    if (performance.rehearsal) return 0;
    int count = 0;
    // The counts add up over the selection: fighters with one and two matching effects give 3.
    for (const FighterState* const fighter : selected(performance, in))
        count += fighter->countStatusEffect(StatusType{in.integer(2)});
    return count;
}

lua::Result hasImmunityToStun(PerformSkill& performance, In in) {
    if (performance.rehearsal) return {};
    // One immune fighter is enough for true; an empty selection gives false.
    for (const FighterState* const fighter : selected(performance, in))
        if (fighter->hasImmunityCategory(FighterState::ImmunityCategory::Type::STUN)) return true;
    return false;
}

int getSkillIndex(PerformSkill& performance, In in) {
    if (performance.rehearsal) return 0;
    // The answer is the position with the first selected fighter who has the skill, counted from 0
    // and not from 1 as in Lua's own lists. It does not tell which fighter that was.
    for (const FighterState* const fighter : selected(performance, in))
        if (const int index = findSkillIndex(*fighter, in.text(2)); index >= 0) return index;
    return -1;
}

// --- The performance

lua::Result getCurrentSkillTurn(PerformSkill& performance, In) {
    if (performance.rehearsal) return {};
    return performance.data->remainingTurns;
}

lua::Result canFaceCutin(PerformSkill& performance, In) {
    // A number and not false: Lua takes 0 as true in a condition.
    if (performance.rehearsal) return 0;
    return performance.fight->getFriendGroupFor(*performance.performer()).leader == performance.performer();
}

// The names on the left are what the scripts call, so renaming one breaks the scripts that use it.
// The pair of nulls ends the table and must stay last.
constexpr luaL_Reg FUNCTIONS[] = {
    {"getBossCharacterId", lua::native<getBossCharacterId>},
    {"getCharacterId", lua::native<getCharacterId>},
    {"getCharacterIdList", lua::native<getCharacterIdList>},
    {"getSortedCharacterIdList", lua::native<getSortedCharacterIdList>},
    {"getRandomCharacterIdList", lua::native<getRandomCharacterIdList>},
    {"getTargetCharacterIdList", lua::native<getTargetCharacterIdList>},
    {"getRandomTargetCharacterIdList", lua::native<getRandomTargetCharacterIdList>},
    {"getElement", lua::native<getElement>},
    {"getStyle", lua::native<getStyle>},
    {"isBoss", lua::native<isBoss>},
    {"getParam", lua::native<getParam>},
    {"getTotalDamaged", lua::native<getTotalDamaged>},
    {"getStatusIdList", lua::native<getStatusIdList>},
    {"statusCount", lua::native<statusCount>},
    {"hasImmunityToStun", lua::native<hasImmunityToStun>},
    {"getAngle", lua::native<getAngle>},
    {"getUserValue", lua::native<getUserValue>},
    {"setUserValue", lua::native<setUserValue>},
    {"getSkillIndex", lua::native<getSkillIndex>},
    {"getCurrentSkillTurn", lua::native<getCurrentSkillTurn>},
    {"canFaceCutin", lua::native<canFaceCutin>},
    {nullptr, nullptr},
};

}  // namespace

void addQueryFunctions(LuaEngine* lua) { lua->addGlobalFunction(FUNCTIONS); }

}  // namespace talvek::battle::script
