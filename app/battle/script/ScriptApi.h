#pragma once

#include "app/battle/PerformSkill.h"
#include "lib/lua/Native.h"

// The functions that a skill's script calls. Each is `R function(PerformSkill&, const lua::Arguments&)` behind `lua::native`.
namespace talvek::battle::script {

// Whom an argument means, besides the ids of fighters. The two centres are places for what moves or flies.
enum Selector : int { OWN = -100, TARGET, RANDOM, ALL, ENEMY_CENTER = -2, FRIEND_CENTER };
// The arguments of the lists of a side.
enum RelativeSide : int { FRIEND, ENEMY };
enum Filter : int { ALIVE = 1, DEAD, WITH_BUF, WITH_DEBUF };
enum Direction : int { DESCEND, ASCEND };

constexpr float DEFAULT_MOVETO_DISTANCE = 180;
constexpr float DEFAULT_MOVETO_SECONDS = 0.2f;
constexpr float DEFAULT_MOVETOBASE_SECONDS = 0.1f;

// The fighters that a selector or an id picks.
Fighters getTargetCharacters(const PerformSkill& performance, int who);
// Those of the first argument.
Fighters selected(const PerformSkill& performance, const lua::Arguments& in);
// Null when it picks nobody.
FighterState* firstSelected(const PerformSkill& performance, const lua::Arguments& in, int position = 1);
// For a rehearsal: the skill has such an effect on the fighters of the first argument.
void noteEffect(PerformSkill& performance, const lua::Arguments& in, Skill::EffectType type);
// Whether a script's number names one of the first `count` parameters; reported if not.
bool checkParameterIndex(const lua::Arguments& in, int index, int count);

std::vector<int> idsOf(const Fighters& fighters);
// The fighter's first skill whose script has that name, without folder and extension; -1 without one.
int findSkillIndex(const FighterState& fighter, const std::string& scriptName);

void addQueryFunctions(LuaEngine* lua);
void addDamageFunctions(LuaEngine* lua);
void addStatusFunctions(LuaEngine* lua);
void addTurnFunctions(LuaEngine* lua);
// Bullets, particles, stage, camera, sound and motions, with the names of motions and bones. Defined beside the scene; in a
// fight without one they do nothing.
void addShowFunctions(LuaEngine* lua);

}  // namespace talvek::battle::script
