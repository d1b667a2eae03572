#include "app/battle/script/ScriptApi.h"

// Planned: bullets, particles, stage, camera, sound and motions.
void talvek::battle::script::addShowFunctions(LuaEngine*) {}
