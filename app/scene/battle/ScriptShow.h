#pragma once

#include "app/battle/script/ScriptApi.h"
#include "app/parts/battle/BattleCharacter.h"
#include "app/scene/battle/Battle.h"

// The functions with which a skill's script stages itself. Most are `void function(Show&, const lua::Arguments&)` behind
// `shown`, which calls them only in a real run on a stage.
namespace talvek::scene::script {

using battle::PerformSkill;
using lua::Arguments;
using parts::BattleCharacter;

// A performance with the scene that it is seen in.
struct Show {
    Battle& battle;
    PerformSkill& performance;
    BattleCharacter& performer;

    // Those that a selector or an id picks, and the first of them or null.
    Battle::Fighters select(int who) const;
    BattleCharacter* selectFirst(int who) const;
    const Vec3& ownCenter() const { return battle.getFriendGroupFor(&performer).center; }
    const Vec3& enemyCenter() const { return battle.getEnemyGroupFor(&performer).center; }
};

// Null for a fight without one.
Battle* sceneOf(const PerformSkill& performance);
// In the rehearsal at loading, keeps the effect of the script's second argument at hand.
void preloadEffect(PerformSkill& performance, const Arguments& in);

using ShowFunction = void (*)(Show&, const Arguments&);
using RehearsalFunction = void (*)(PerformSkill&, const Arguments&);

template <ShowFunction show, RehearsalFunction rehearse>
void perform(PerformSkill& performance, const Arguments& in) {
    if (performance.rehearsal) return rehearse(performance, in);
    if (Battle* const scene = sceneOf(performance)) {
        Show staged{*scene, performance, *BattleCharacter::of(performance.performer())};
        show(staged, in);
    }
}

inline void noteNothing(PerformSkill&, const Arguments&) {}

// The entry of a table of functions; the second is what a rehearsal does instead.
template <ShowFunction show, RehearsalFunction rehearse = noteNothing>
constexpr lua_CFunction shown = lua::native<perform<show, rehearse>>;

void addBulletFunctions(LuaEngine* lua);
void addParticleFunctions(LuaEngine* lua);
void addStageFunctions(LuaEngine* lua);
void addMotionFunctions(LuaEngine* lua);

}  // namespace talvek::scene::script
