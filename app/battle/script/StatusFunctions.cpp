// How scripts give, take and steal status effects, and make fighters immune.

#include "app/battle/Rules.h"
#include "app/battle/script/ScriptApi.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "engine/base/Random.h"
#include "lib/lua/LuaEngine.h"

namespace talvek::battle::script {

namespace {

using In = const lua::Arguments&;
using Category = FighterState::ImmunityCategory::Type;

// The three policies behind the endings of the script names: none, Force and Fix.
constexpr HitTestPolicy PLAIN = HitTestPolicy::TEST_RESIST, FORCE = HitTestPolicy::TEST_IMMUNITY, FIX = HitTestPolicy::NO_TEST;

void thank(FighterState& fighter, const PerformSkill& performance) {
    // A fighter who helps itself does not thank itself.
    if (&fighter != performance.performer()) fighter.playBufVoice();
}

// How many fighters got it.
template <HitTestPolicy policy>
int give(PerformSkill& performance, In in) {
    const StatusType type{in.integer(2)};
    // Relies on the order of the types: whatever comes before DEBUF is a buff, so a new type must
    // be added on the right side of it.
    const bool isBuff = type < StatusType::DEBUF;
    if (performance.rehearsal) {
        // A rehearsal only notes what kind of effect the skill has and on whom; no fighter is
        // changed.
        noteEffect(performance, in, isBuff ? Skill::BUF : Skill::DEBUF);
        return 0;
    }
    int count = 0;
    for (FighterState* const fighter : selected(performance, in)) {
        // A fighter on whom the attempt fails is neither counted nor heard: three selected and one
        // failure give 2.
        if (!tryStatusEffect(*performance.performer(), *fighter, &performance, type, in.integer(3), in.number(4), policy))
            continue;
        ++count;
        if (isBuff) thank(*fighter, performance);
    }
    return count;
}

// How many effects went.
int takeEffects(PerformSkill& performance, In in, HitTestPolicy policy, bool keeps) {
    const StatusType type{in.integer(2)};
    const bool isBuff = type < StatusType::DEBUF;
    if (performance.rehearsal) {
        noteEffect(performance, in, isBuff ? Skill::DELETE_BUF : Skill::DELETE_DEBUF);
        return 0;
    }
    FighterState& performer = *performance.performer();
    int total = 0;
    for (FighterState* const fighter : selected(performance, in)) {
        // Fresh for each fighter, so that what was taken from one is not handed to the performer
        // again with the next.
        FighterState::StatusEffects removed;
        total += tryDeleteStatusEffect(performer, *fighter, &performance, type, in.integer(3), policy, &removed);
        // Stolen effects pass to the performer with the turns and value they had left. This is a
        // new attempt with its own policy, and its failure does not lower the total, which counts
        // what was removed.
        if (keeps)
            for (const auto& effect : removed)
                tryStatusEffect(performer, performer, nullptr, effect->master->type, effect->turns, effect->value,
                                HitTestPolicy::TEST_HIT);
        // Losing a debuff is a favour, losing a buff is not, so thanks are given only for the
        // former.
        if (!removed.empty() && !isBuff) thank(*fighter, performance);
    }
    return total;
}

template <HitTestPolicy policy>
int take(PerformSkill& performance, In in) {
    return takeEffects(performance, in, policy, false);
}

template <HitTestPolicy policy>
int steal(PerformSkill& performance, In in) {
    return takeEffects(performance, in, policy, true);
}

template <int (*function)(PerformSkill&, In)>
int unlessMissed(PerformSkill& performance, In in) {
    // After a miss the wrapped function is not called at all. Nor is it in a rehearsal, so nothing
    // is noted for the skill by this route.
    return performance.rehearsal || performance.result.hitType == HitType::MISS ? 0 : function(performance, in);
}

bool tryDebuf(PerformSkill& performance, In in) {
    // Lets a rehearsed script go on into the branch that depends on success, where the effects can
    // be noted.
    if (performance.rehearsal) return true;
    float percent = in.number(1);
    // Corrections are fractions while the script's number is a percentage: 30 with a correction of
    // 0.15 becomes 45.
    performance.correct(PerformSkill::CorrectionType::DEBUFF_RATE, [&percent](float rate) { percent += rate * 100; });
    // Scales a 32-bit draw to 0 to 100: 2^31 becomes 50. The highest draws round up to exactly 100
    // as floats, and >= lets a chance of 100 succeed even then.
    return percent >= static_cast<float>(randomGenerator()()) * 0x1p-32f * 100;
}

// --- Immunities

void addImmunity(PerformSkill& performance, In in) {
    const auto* const effect = rules().findStatusEffectByType(in.integer(2));
    // A type without master data adds nothing.
    if (performance.rehearsal || !effect) return;
    // Nothing looks for an entry already there, so a second call adds a second one. Each carries
    // the name of the skill it came from.
    for (FighterState* const fighter : selected(performance, in))
        fighter->_immunities.push_back({effect, performance.data->getName()});
}

template <Category category>
void immunize(PerformSkill& performance, In) {
    // Goes to the performer alone; arguments from the script are ignored.
    if (!performance.rehearsal) performance.performer()->addImmunityCategory(category, "");
}

void immunityToUnit(PerformSkill& performance, In in) {
    // The type comes first here, since the performer is implied and no selector is needed.
    if (!performance.rehearsal) performance.performer()->addImmunityCategoryUnit(StatusType{in.integer(1)}, "");
}

constexpr luaL_Reg FUNCTIONS[] = {
    {"status", lua::native<give<PLAIN>>},
    {"statusForce", lua::native<give<FORCE>>},
    {"statusFix", lua::native<give<FIX>>},
    {"damageStatus", lua::native<unlessMissed<give<PLAIN>>>},
    {"statusDelete", lua::native<take<PLAIN>>},
    {"statusDeleteForce", lua::native<take<FORCE>>},
    {"statusDeleteFix", lua::native<take<FIX>>},
    {"statusSteal", lua::native<steal<PLAIN>>},
    {"statusStealForce", lua::native<steal<FORCE>>},
    {"statusStealFix", lua::native<steal<FIX>>},
    {"damageStatusDelete", lua::native<unlessMissed<take<PLAIN>>>},
    {"tryDebuf", lua::native<tryDebuf>},
    {"addImmunity", lua::native<addImmunity>},
    {"immunityAll", lua::native<immunize<Category::ALL>>},
    {"immunityToIcon", lua::native<immunize<Category::ICON>>},
    {"immunityToStun", lua::native<immunize<Category::STUN>>},
    {"immunityToDamage", lua::native<immunize<Category::DAMAGE>>},
    {"immunityToUnit", lua::native<immunityToUnit>},
    {nullptr, nullptr},
};

}  // namespace

void addStatusFunctions(LuaEngine* lua) { lua->addGlobalFunction(FUNCTIONS); }

}  // namespace talvek::battle::script
