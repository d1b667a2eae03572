/*
 * Prepares Lua states for skills and fills them with scripts. A state first gets the script
 * functions, then the constants, and only then a skill's file, which may use both. Coroutines for
 * active skills branch off the one state held in `_lua`, whereas createState builds a whole new
 * one and runs the file at once. Both take the file through `load`, which shares its bytes among
 * skills with the same path.
 */
#include "app/battle/script/ScriptHost.h"

#include "app/battle/TurnOrder.h"
#include "app/battle/script/ScriptApi.h"
#include "lib/Cipher.h"
#include "lib/lua/LuaEngine.h"

namespace talvek::battle {

namespace {

// Taking the values from the enums keeps scripts and C++ in step. Note that `buf` and `debuf` are
// the filters 3 and 4 for the lists of a side, not types of status.
constexpr std::pair<const char*, int> INTEGERS[] = {
    {"SKILL_TURN_MAX_VALUE", 255},
    {"ascend", script::ASCEND},
    {"descend", script::DESCEND},
    {"friend", script::FRIEND},
    {"enemy", script::ENEMY},
    {"own", script::OWN},
    {"target", script::TARGET},
    {"random", script::RANDOM},
    {"all", script::ALL},
    {"alive", script::ALIVE},
    {"dead", script::DEAD},
    {"buf", script::WITH_BUF},
    {"debuf", script::WITH_DEBUF},
    {"hpMax", Power::HP_MAX},
    {"gaugeMax", Power::GAUGE_MAX},
    {"attack", Power::ATTACK},
    {"defense", Power::DEFENSE},
    {"speed", Power::SPEED},
    {"criticalHitRate", Power::CRITICAL_HIT_RATE},
    {"criticalHitDamage", Power::CRITICAL_HIT_DAMAGE},
    {"criticalResistance", Power::CRITICAL_RESISTANCE},
    {"effectHitRate", Power::EFFECT_HIT_RATE},
    {"effectResistance", Power::EFFECT_RESISTANCE},
    {"missRate", Power::MISS_RATE},
    {"damageUpRate", Power::DAMAGE_UP_RATE},
    {"defenseIgnoreRate", Power::DEFENSE_IGNORE_RATE},
    {"healEnhanceRate", Power::HEAL_ENHANCE_RATE},
    {"hp", Power::HP},
    {"gauge", Power::GAUGE},
    {"hpRate", Power::HP_RATE},
    {"bufCount", Power::BUF_COUNT},
    {"debufCount", Power::DEBUF_COUNT},
    {"STYLE_ATTACK", 1},
    {"STYLE_DEFENSE", 2},
    {"STYLE_SUPPORT", 3},
    {"STYLE_CIVILIAN", 9},
    {"FRIEND_CENTER", script::FRIEND_CENTER},
    {"ENEMY_CENTER", script::ENEMY_CENTER},
};

// Names that count from 0.
void setSeries(LuaEngine* lua, std::initializer_list<const char*> names) {
    // The position is the value: ELEM_WIND stands fourth and so becomes 3. A new name belongs at
    // the end, since one put in between shifts all that follow.
    int value = 0;
    for (const char* const name : names) lua->setGlobal(name, value++);
}

void setConstants(LuaEngine* lua) {
    for (const auto& [name, value] : INTEGERS) lua->setGlobal(name, value);
    setSeries(lua, {"dAttack", "dDefense", "dSpeed", "dHpMax", "dTargetSpeed", "dTargetHpMax", "dFixDamage"});
    setSeries(lua, {"ELEM_ALL", "ELEM_FIRE", "ELEM_WATER", "ELEM_WIND", "ELEM_EARTH", "ELEM_NONE"});
    setSeries(lua, {"TWEEN_LINEAR", "TWEEN_EASE_IN", "TWEEN_EASE_OUT", "TWEEN_EASE_IN_OUT"});
    setSeries(lua, {"DAMAGE_ANIM_NONE", "DAMAGE_ANIM_DEFAULT", "DAMAGE_ANIM_HIT_RIGHT", "DAMAGE_ANIM_HIT_LEFT",
                    "DAMAGE_ANIM_BLOW_OFF"});
    lua->setGlobal("FORCE", true);
    lua->setGlobal("HOLD", true);
    lua->setGlobal("ONESHOT", false);
    lua->setGlobal("GAUGE_MAX", TurnOrder::GAUGE_MAX);
    lua->setGlobal("DEFAULT_MOVETO_DISTANCE", script::DEFAULT_MOVETO_DISTANCE);
    lua->setGlobal("DEFAULT_MOVETO_SECONDS", script::DEFAULT_MOVETO_SECONDS);
    lua->setGlobal("DEFAULT_MOVETOBASE_SECONDS", script::DEFAULT_MOVETOBASE_SECONDS);
}

RefPtr<LuaEngine> createStateWithApi() {
    const auto lua = RefPtr<LuaEngine>::adopt(new LuaEngine);
    lua->init();
    ScriptHost::initLua(lua);
    return lua;
}

}  // namespace

ScriptHost::ScriptHost() : _lua(createStateWithApi()) {}
ScriptHost::~ScriptHost() = default;

void ScriptHost::initLua(LuaEngine* lua) {
    script::addQueryFunctions(lua);
    script::addDamageFunctions(lua);
    script::addStatusFunctions(lua);
    script::addTurnFunctions(lua);
    script::addShowFunctions(lua);
    setConstants(lua);
    FighterState::setupLuaEnvironment(lua);
}

void ScriptHost::load(Skill& skill) {
    if (skill.script) return;
    // A reference into the map, which creates an empty entry for a new path; assigning to it below
    // is what fills the cache.
    std::shared_ptr<const ByteBuffer>& file = _files[skill.getScriptPath()];
    // The buffer object is kept even if it holds no data, so a file that could not be read is not
    // tried again by this host.
    if (!file) file = std::make_shared<ByteBuffer>(Cipher::getCipheredDataFromFile(skill.getScriptPath()));
    skill.script = file;
}

void ScriptHost::loadInto(LuaEngine& lua, Skill& skill) {
    load(skill);
    // The pointer is set after `load` in either case; a missing file shows only in the buffer. It
    // is reported, and the engine stays without a script.
    if (skill.script->isNull())
        LuaEngine::report(skill.getScriptPath() + ": the script is missing");
    else
        lua.loadBuffer(skill.script->bytes(), skill.script->size(), skill.getScriptPath());
}

RefPtr<LuaEngine> ScriptHost::createCoroutine(PerformSkill& performance) {
    const auto lua = RefPtr<LuaEngine>::adopt(new LuaEngine);
    lua->initByCoroutine(_lua);
    loadInto(*lua, *performance.data);
    // This is how the script's functions find their performance. The engine gets a bare pointer,
    // so the performance must stay at its address for as long as the coroutine may run.
    lua->setUserPointer(&performance);
    return lua;
}

RefPtr<LuaEngine> ScriptHost::createState(Skill& skill) {
    const RefPtr<LuaEngine> lua = createStateWithApi();
    loadInto(*lua, skill);
    // Runs the top level of the file, which defines the skill's functions for later calls. Unlike
    // createCoroutine, this sets no user pointer.
    lua->advance();
    return lua;
}

}  // namespace talvek::battle
