/*
 * Runs Lua scripts, each engine on a Lua thread of its own. Engines made from one another share a
 * State: the globals, the count of memory and the budget of time. A script is loaded onto the
 * engine's thread, and advance then resumes it until it yields, ends or fails; globals travel over
 * the State's main thread. A Run switches the limits on around script code, and HostMemory lifts
 * the one on memory while the engine itself works on Lua's data. Results of loading and running go
 * through Verify, which keeps the last error and reports it.
 */
#include "lib/lua/LuaEngine.h"

#include <chrono>
#include <cstdint>
#include <cstdlib>
#include <ctime>
#include <optional>
#include <utility>

#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"
#include "lib/Cipher.h"

namespace talvek {

namespace {

constexpr size_t MEMORY_LIMIT = 64 << 20;
constexpr int STEPS_A_CHECK = 100;
// Before a chunk's name, it has Lua's messages give that as a file's.
constexpr char FILE_MARK = '@';

// What a script may do without a yield: instructions for some tenths of a second and, since one instruction can be a dear
// call, seconds of the processor.
class Budget {
public:
    // False from the moment that it is used up.
    bool spend(int steps) {
        // At the limit the sum stands still, so it cannot overflow, and this budget never gives
        // true again.
        if (_steps < STEPS_LIMIT) _steps += steps;
        if (isOutOfTime()) _steps = STEPS_LIMIT;
        return _steps < STEPS_LIMIT;
    }

private:
    static constexpr int STEPS_LIMIT = 10000000;
    static constexpr std::chrono::seconds TIME_LIMIT{3};
    static constexpr std::chrono::milliseconds SHORT_CALL{1};

    // Reading the processor's clock costs more than most calls do, so it is started only in one that lasts. The wall clock
    // is cheap, and never the slower.
    bool isOutOfTime() {
        const auto passed = std::chrono::steady_clock::now() - _start;
        if (passed < SHORT_CALL) return false;
        if (!_processorStart) _processorStart = processorTime();
        // The processor's clock is asked last, and both must have passed: a thread that merely
        // waited for its turn has spent wall time but hardly any processor time, and goes on.
        return passed > TIME_LIMIT && processorTime() - *_processorStart > TIME_LIMIT;
    }

    static std::chrono::nanoseconds processorTime() {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return std::chrono::seconds(time.tv_sec) + std::chrono::nanoseconds(time.tv_nsec);
    }

    int _steps = 0;
    std::chrono::steady_clock::time_point _start = std::chrono::steady_clock::now();
    std::optional<std::chrono::nanoseconds> _processorStart;
};

// --- Functions that every script has.

uint32_t draw() { return randomGenerator()(); }

int ignore(lua_State*) { return 0; }

int percent(lua_State* L) {
    lua_pushnumber(L, static_cast<float>(draw()) * 0x1p-32f * 100);
    return 1;
}

int tryPercent(lua_State* L) {
    uint32_t drawn = draw();
    while (drawn > INT32_MAX) drawn = draw();
    // At a chance of 30 the remainders 0 to 29 win. Zero or less never wins, 100 or more always
    // does, and an argument that is no number counts as 0.
    lua_pushboolean(L, static_cast<int>(drawn % 100) < lua_tointeger(L, 1));
    return 1;
}

int randomI(lua_State* L) {
    const auto from = static_cast<uint32_t>(lua_tointeger(L, 1)), to = static_cast<uint32_t>(lua_tointeger(L, 2));
    // Unsigned numbers wrap, so signs need no care: from -3 to 2 gives 6. From the lowest int to
    // the highest there are 2^32, which wraps to 0.
    const uint32_t range = to - from + 1;
    uint32_t drawn = draw();
    // 0 stands for all numbers.
    if (range != 0) {
        // For a range of 6, scale is 715827882 and the product 4294967292. The four draws from
        // there up are thrown again, so that each of the six results has equally many draws behind
        // it.
        const uint32_t scale = UINT32_MAX / range;
        while (drawn >= range * scale) drawn = draw();
        drawn /= scale;
    }
    lua_pushinteger(L, static_cast<int>(from + drawn));
    return 1;
}

int randomF(lua_State* L) {
    const double from = lua_tonumber(L, 1), to = lua_tonumber(L, 2);
    const double low = draw(), high = draw();
    // Two draws make one number of 64 bits, scaled to between 0 and 1: a high of 2^31 and a low of
    // 0 give 0.5, the middle. Rounding lets `to` itself come out.
    lua_pushnumber(L, static_cast<float>(from + (to - from) * ((low + high * 0x1p32) * 0x1p-64)));
    return 1;
}

int framesToSeconds(lua_State* L) {
    lua_pushnumber(L, static_cast<float>(lua_tonumber(L, 1) / 30.0));
    return 1;
}

constexpr luaL_Reg BUILT_IN[] = {{"report", ignore},   {"percent", percent}, {"tryPercent", tryPercent},
                                 {"randomI", randomI}, {"randomF", randomF}, {"FtoS", framesToSeconds},
                                 {nullptr, nullptr}};

// --- The libraries, without what would reach beyond the state. Damaged byte code crashes Lua, so there is no way to load
// any; and finalizers would run at any moment, also while no error is caught.

constexpr luaL_Reg LIBRARIES[] = {
    {"_G", luaopen_base},   {"coroutine", luaopen_coroutine}, {"table", luaopen_table}, {"string", luaopen_string},
    {"math", luaopen_math}, {"utf8", luaopen_utf8},           {"os", luaopen_os},       {nullptr, nullptr}};

// Runs once, before any script. The originals stay in locals of this chunk, while the wrappers
// take their places in the same tables, so text:find() meets them too. For patterns the worst case
// is estimated: with 1000 characters, two stars give 1001 * 1002 / 2 = 501501 tries, times the
// length about 5.0e8, which passes; a third star makes that about 1.7e11, over the limit of 1e9,
// and is refused. The 0.0 in table.move makes the difference a float, so that huge bounds cannot
// wrap.
constexpr char RESTRICTIONS[] = R"lua(
    local hasTime = ...
    dofile, loadfile, string.dump = nil
    os = {clock = os.clock, date = os.date, difftime = os.difftime, time = os.time}

    local load, setmetatable, rawget, type, error = load, setmetatable, rawget, type, error
    function _G.load(chunk, name, mode, ...)
        return load(chunk, name, "t", ...)
    end
    function _G.setmetatable(object, events)
        if type(events) == "table" and rawget(events, "__gc") ~= nil then error("finalizers are not available", 2) end
        return setmetatable(object, events)
    end

    -- The handler of the error that ends the time would run unwatched.
    local xpcall = xpcall
    function _G.xpcall(body, handler, ...)
        return xpcall(body, function(message)
            if hasTime() then return handler(message) end
            return message
        end, ...)
    end

    -- Each thread counts its instructions anew, and a short one never comes to a check.
    for _, name in ipairs{"create", "wrap"} do
        local make = coroutine[name]
        coroutine[name] = function(body)
            if not hasTime() then error("the script takes too long", 2) end
            return make(body)
        end
    end

    -- Calls that could run for minutes within one instruction.
    local MOST_PLACES, MOST_TRIES = 1e6, 1e9
    local rep, move, gmatch, tostring = string.rep, table.move, string.gmatch, tostring
    function string.rep(text, times, separator)
        if text == "" and (separator or "") == "" then return "" end
        return rep(text, times, separator)
    end
    function table.move(from, first, last, ...)
        if last + 0.0 - first > MOST_PLACES then error("too many places to move", 2) end
        return move(from, first, last, ...)
    end
    for _, name in ipairs{"find", "match", "gmatch", "gsub"} do
        local search = string[name]
        string[name] = function(text, pattern, ...)
            local _, isPlain = ...
            if name == "find" and isPlain then return search(text, pattern, ...) end
            -- At worst, every way to share the text among the repeated items is tried.
            local length, tries, repeats = #tostring(text), 1.0, 0
            for escape, mark in gmatch(pattern, "(%%?)(.)") do
                if escape == "" and mark == "?" then
                    tries = tries * 2
                elseif escape == "" and (mark == "*" or mark == "+" or mark == "-") then
                    repeats = repeats + 1
                    tries = tries * (length + repeats) / repeats
                end
            end
            if tries * length > MOST_TRIES then error("the pattern takes too long", 2) end
            return search(text, pattern, ...)
        end
    end
)lua";

// Its argument is the function that tells whether a script has time left.
int openLibraries(lua_State* L) {
    for (const luaL_Reg* library = LIBRARIES; library->name; ++library) {
        luaL_requiref(L, library->name, library->func, 1);
        lua_pop(L, 1);
    }
    if (luaL_loadstring(L, RESTRICTIONS) != LUA_OK) return lua_error(L);
    lua_pushvalue(L, 1);
    lua_call(L, 1, 0);
    return 0;
}

void push(lua_State* L, float value) { lua_pushnumber(L, value); }
void push(lua_State* L, int value) { lua_pushinteger(L, value); }
void push(lua_State* L, const std::string& value) { lua_pushlstring(L, value.data(), value.size()); }

}  // namespace

// What engines that see the same globals share.
struct LuaEngine::State {
    // The engine's thread that runs now, or null.
    lua_State* running = nullptr;
    size_t memory = 0;
    // Only a running script can be stopped by the error.
    bool isLimited = false;
    Budget budget;
    // The last global that was read in vain, and where.
    std::string unknownName, unknownAt;
    // Uses the others from the start.
    lua_State* const main = lua_newstate(allocate, this);

    State() = default;
    State(const State&) = delete;
    State& operator=(const State&) = delete;
    ~State() {
        if (main) lua_close(main);
    }
    static State& of(lua_State* L) {
        void* state;
        // The threads of one Lua state share the allocator's data, so any of them leads here.
        lua_getallocf(L, &state);
        return *static_cast<State*>(state);
    }
    // What a script gets for a global that is not there.
    static int noteUnknown(lua_State* L) {
        // Lua comes here only for names that are missing. Returning no results gives the script
        // nil, as it would get without this handler; the note lets unknownName explain a mistake
        // that follows.
        if (lua_type(L, 2) != LUA_TSTRING) return 0;
        of(L).unknownName = lua_tostring(L, 2);
        of(L).unknownAt = position(L);
        return 0;
    }
    static int hasTime(lua_State* L) {
        // Asking costs as much as a check. A script that keeps making threads too short to be
        // checked thus still uses up its budget.
        lua_pushboolean(L, of(L).budget.spend(STEPS_A_CHECK));
        return 1;
    }

private:
    static void* allocate(void* data, void* block, size_t oldSize, size_t newSize) {
        State& state = *static_cast<State*>(data);
        // Without a block it is no size.
        if (!block) oldSize = 0;
        if (newSize == 0) {
            std::free(block);
            state.memory -= oldSize;
            return nullptr;
        }
        // Only growth is refused, since Lua relies on shrinking to work. At a null it collects
        // garbage, tries again and then raises a memory error.
        if (state.isLimited && newSize > oldSize && state.memory + (newSize - oldSize) > MEMORY_LIMIT) return nullptr;
        void* const result = std::realloc(block, newSize);
        // When a block shrinks, the difference wraps and the sum wraps back: from 40 to 10 bytes,
        // a total of 100 becomes 70.
        if (result) state.memory += newSize - oldSize;
        return result;
    }
};

// While it lives, script code runs on behalf of an engine, within the limits. The engine's owner may let go of it then.
class LuaEngine::Run {
public:
    Run(LuaEngine* engine, lua_State* thread)
        : _engine(engine),
          _state(*engine->_state),
          _caller(std::exchange(_state.running, engine->_pLuaState)),
          _wasLimited(std::exchange(_state.isLimited, true)) {
        // Only the outermost run gets a fresh budget. An engine that a script starts draws on that
        // script's own, so nesting buys no time.
        if (!_caller) _state.budget = Budget();
        lua_sethook(thread, check, LUA_MASKCOUNT, STEPS_A_CHECK);
    }
    ~Run() {
        _state.running = _caller;
        _state.isLimited = _wasLimited;
    }
    Run(const Run&) = delete;
    Run& operator=(const Run&) = delete;
    lua_State* caller() const { return _caller; }

private:
    static void check(lua_State* L, lua_Debug*) {
        if (State::of(L).budget.spend(STEPS_A_CHECK)) return;
        // From now on every instruction fails, so that the script cannot catch the error and go on.
        lua_sethook(L, check, LUA_MASKCOUNT, 1);
        luaL_error(L, "the script takes too long");
    }

    // Keeps the engine, and with it the State that _state refers to, alive until the destructor
    // has put both values back.
    const RefPtr<LuaEngine> _engine;
    State& _state;
    lua_State* const _caller;
    const bool _wasLimited;
};

// While it lives, the engine's own allocations do not meet the memory limit. Outside a protected
// call such an error would end the program. The old setting is put back at the end, so these can
// nest, also inside a Run.
LuaEngine::HostMemory::HostMemory(lua_State* thread)
    : _state(State::of(thread)), _wasLimited(std::exchange(_state.isLimited, false)) {}

LuaEngine::HostMemory::~HostMemory() { _state.isLimited = _wasLimited; }

// --- Set-up

bool LuaEngine::init() {
    auto state = std::make_shared<State>();
    if (!state->main) return false;
    lua_pushcfunction(state->main, openLibraries);
    lua_pushcfunction(state->main, State::hasTime);
    if (lua_pcall(state->main, 1, 0, 0) != LUA_OK) return false;
    lua_pushglobaltable(state->main);
    lua_newtable(state->main);
    lua_pushcfunction(state->main, State::noteUnknown);
    lua_setfield(state->main, -2, "__index");
    lua_setmetatable(state->main, -2);
    lua_pop(state->main, 1);
    start(std::move(state));
    addGlobalFunction(BUILT_IN);
    return true;
}

bool LuaEngine::initByCoroutine(LuaEngine* base) {
    if (!base || !ASSERTED(base->_pLuaState)) return false;
    start(base->_state);
    return true;
}

void LuaEngine::start(std::shared_ptr<State> state) {
    _state = std::move(state);
    const HostMemory memory(_state->main);
    _pLuaState = lua_newthread(_state->main);
    // The reference in the registry keeps the collector from taking the thread while the engine
    // lives; luaL_ref also takes it off main's stack.
    _anchor = luaL_ref(_state->main, LUA_REGISTRYINDEX);
}

LuaEngine* LuaEngine::createCoroutine(LuaEngine* base) {
    LuaEngine* const engine = new (std::nothrow) LuaEngine;
    if (!engine) return nullptr;
    if (!engine->initByCoroutine(base)) {
        engine->release();
        return nullptr;
    }
    engine->autorelease();
    return engine;
}

LuaEngine::~LuaEngine() {
    if (!_pLuaState) return;
    const HostMemory memory(_state->main);
    // A later thread may get the same address.
    setUserPointer(nullptr);
    luaL_unref(_state->main, LUA_REGISTRYINDEX, _anchor);
    // Frees the thread's memory now if other engines keep the State. If this is the last one, the
    // State closes all of it anyway.
    if (_state.use_count() > 1) lua_gc(_state->main, LUA_GCCOLLECT, 0);
}

// --- Globals. Scripts can give their table events, so it is used without them: nobody would catch an error.

void LuaEngine::popGlobal(const std::string& name) {
    lua_State* const L = _state->main;
    const HostMemory memory(L);
    // The value to store is on top of main's stack, where the caller pushed it. The stack grows to
    // value, table, name, value; rawset takes the last two and the pop the rest.
    lua_rawgeti(L, LUA_REGISTRYINDEX, LUA_RIDX_GLOBALS);
    push(L, name);
    lua_pushvalue(L, -3);
    lua_rawset(L, -3);
    lua_pop(L, 2);
}

int LuaEngine::pushGlobal(const std::string& name) const {
    lua_State* const L = _state->main;
    const HostMemory memory(L);
    lua_rawgeti(L, LUA_REGISTRYINDEX, LUA_RIDX_GLOBALS);
    push(L, name);
    // Raw, so a missing global is not noted as if a script had read it. The value stays on main's
    // stack for the caller to pop.
    const int type = lua_rawget(L, -2);
    lua_remove(L, -2);
    return type;
}

void LuaEngine::addGlobalFunction(const luaL_Reg* functions) {
    for (; functions->name; ++functions) {
        lua_pushcfunction(_state->main, functions->func);
        popGlobal(functions->name);
    }
}

void LuaEngine::setGlobal(const std::string& name, float value) {
    push(_state->main, value);
    popGlobal(name);
}

void LuaEngine::setGlobal(const std::string& name, int value) {
    push(_state->main, value);
    popGlobal(name);
}

void LuaEngine::setGlobal(const std::string& name, const std::string& value) {
    const HostMemory memory(_state->main);
    push(_state->main, value);
    popGlobal(name);
}

void LuaEngine::setGlobal(const std::string& name, void* value) {
    lua_pushlightuserdata(_state->main, value);
    popGlobal(name);
}

void LuaEngine::setGlobal(const std::string& name, bool value) {
    lua_pushboolean(_state->main, value);
    popGlobal(name);
}

void LuaEngine::getGlobal(const std::string& name, float& value) const {
    pushGlobal(name);
    value = lua_tonumber(_state->main, -1);
    lua_pop(_state->main, 1);
}

void LuaEngine::getGlobal(const std::string& name, int& value) const {
    pushGlobal(name);
    // Gives 0 for a missing global and for a number with a fraction: 2.0 gives 2, but 2.5 gives 0.
    value = lua_tointeger(_state->main, -1);
    lua_pop(_state->main, 1);
}

void LuaEngine::getGlobal(const std::string& name, std::string& value) const {
    const HostMemory memory(_state->main);
    pushGlobal(name);
    size_t size = 0;
    const char* const text = lua_tolstring(_state->main, -1, &size);
    value.assign(text ? text : "", size);
    lua_pop(_state->main, 1);
}

void LuaEngine::getGlobal(const std::string& name, void*& value) const {
    pushGlobal(name);
    value = lua_touserdata(_state->main, -1);
    lua_pop(_state->main, 1);
}

void LuaEngine::getGlobal(const std::string& name, bool& value) const {
    pushGlobal(name);
    value = lua_toboolean(_state->main, -1);
    lua_pop(_state->main, 1);
}

void LuaEngine::setUserPointer(void* pointer) {
    const HostMemory memory(_state->main);
    if (pointer)
        lua_pushlightuserdata(_state->main, pointer);
    else
        lua_pushnil(_state->main);
    // The thread's address is the key, by which getUserPointer finds the entry from within a C
    // function. Nil removes it.
    lua_rawsetp(_state->main, LUA_REGISTRYINDEX, _pLuaState);
}

void* LuaEngine::getUserPointer(lua_State* L) {
    lua_rawgetp(L, LUA_REGISTRYINDEX, L);
    void* pointer = lua_touserdata(L, -1);
    lua_pop(L, 1);
    lua_State* const running = State::of(L).running;
    // Threads that a script makes for itself belong to whoever runs the script.
    if (!pointer && running && running != L) {
        lua_rawgetp(L, LUA_REGISTRYINDEX, running);
        pointer = lua_touserdata(L, -1);
        lua_pop(L, 1);
    }
    return pointer;
}

// --- Running

void LuaEngine::loadBuffer(const void* bytes, size_t size, const std::string& name) {
    _scriptName = name;
    const int status = luaL_loadbufferx(_pLuaState, static_cast<const char*>(bytes), size, (FILE_MARK + name).c_str(), "t");
    Verify(status);
    // On success the chunk stays on the stack, where advance looks for it; a message must not, or
    // it would be run.
    if (status != LUA_OK) lua_pop(_pLuaState, 1);
}

void LuaEngine::loadFile(const std::string& path) {
    const ByteBuffer script = Cipher::getCipheredDataFromFile(path);
    if (script.isNull()) return fail(path + ": the script is missing");
    loadBuffer(script.bytes(), script.size(), path);
}

void LuaEngine::advance() {
    // A thread that has ended is also LUA_OK, so only the chunk on its stack marks one that can
    // start. One that died by an error is neither loaded nor yielding and does not run again.
    const bool isLoaded = lua_status(_pLuaState) == LUA_OK && lua_gettop(_pLuaState) > 0;
    if (!isLoaded && !isYield()) {
        // An earlier message tells why.
        if (_lastError.empty()) _lastError = "there is no script to run";
        return;
    }
    const Run run(this, _pLuaState);
    // The first resume starts the chunk, a later one goes on behind the yield. The caller lets Lua
    // count nested C calls across threads.
    const int status = lua_resume(_pLuaState, run.caller(), 0);
    Verify(status);
    // A script's results are not to be run next.
    if (status == LUA_OK) lua_settop(_pLuaState, 0);
}

bool LuaEngine::isYield() const { return lua_status(_pLuaState) == LUA_YIELD; }

bool LuaEngine::hasLuaFunction(const std::string& name) const {
    const int type = pushGlobal(name);
    lua_pop(_state->main, 1);
    return type == LUA_TFUNCTION;
}

void LuaEngine::callLuaFunction(const std::string& name) {
    // A thread that is suspended or dead takes no calls.
    lua_State* const thread = lua_status(_pLuaState) == LUA_OK ? _pLuaState : _state->main;
    const Run run(this, thread);
    // pushGlobal works on main's stack, so the function is moved over; if thread is main, that
    // does nothing. A missing function is nil, and calling it fails with a message.
    pushGlobal(name);
    lua_xmove(_state->main, thread, 1);
    const int status = lua_pcall(thread, 0, 0, 0);
    if (status == LUA_OK) return Verify(status);
    // Verify looks for the message on the engine's own thread. The pop below leaves a suspended
    // thread's stack as it was.
    lua_xmove(thread, _pLuaState, 1);
    Verify(status);
    lua_pop(_pLuaState, 1);
}

void LuaEngine::Verify(int status) {
    if (status == LUA_OK || status == LUA_YIELD) return _lastError.clear();
    const HostMemory memory(_pLuaState);
    const char* const text = lua_tostring(_pLuaState, -1);
    const std::string message = text ? text : "an error without a message";
    // Lua leaves the place out of some messages.
    if (message.find(".lua:") != std::string::npos) return fail(message);
    const std::string place = position(_pLuaState);
    fail((place.empty() ? _scriptName + ": " : place) + message);
}

void LuaEngine::fail(const std::string& message) {
    _lastError = message;
    report(message);
}

std::string LuaEngine::position(lua_State* thread) {
    lua_Debug frame;
    for (int level = 0; lua_getstack(thread, level, &frame); ++level) {
        lua_getinfo(thread, "Sl", &frame);
        // Passes over C functions and chunks that a script loads from a text without a name, up to
        // the nearest named script. It takes source, since Lua cuts long names in short_src.
        if (frame.source[0] == FILE_MARK) return format("%s:%d: ", frame.source + 1, frame.currentline);
    }
    return "";
}

std::string LuaEngine::unknownName(lua_State* thread) {
    const State& state = State::of(thread);
    // A name noted on another line has nothing to do with this mistake.
    return state.unknownAt == position(thread) ? state.unknownName : "";
}

void LuaEngine::report(const std::string& mistake) {
    assertFailed(mistake.c_str(), __FILE__, __LINE__);
}

// --- Tables

LuaEngine::ScopedAccessor::CTableOutput::CTableOutput(LuaEngine* engine, const std::string& name, CTableOutput* parent)
    : _thread(engine->_pLuaState), _memory(_thread), _parent(parent), _name(name) {
    // Four places: the table and, at its end, the globals, the name and the copy of the table.
    luaL_checkstack(_thread, 4, nullptr);
    lua_newtable(_thread);
    // An index from the bottom stays right while values and inner tables pile up above it.
    _table = lua_gettop(_thread);
}

LuaEngine::ScopedAccessor::CTableOutput::~CTableOutput() {
    if (_name.empty()) return;
    if (!_parent) lua_rawgeti(_thread, LUA_REGISTRYINDEX, LUA_RIDX_GLOBALS);
    push(_thread, _name);
    lua_pushvalue(_thread, _table);
    // Without a parent the stack ends in globals, name, table, so the globals are at -3. A parent
    // is found by its own index.
    lua_rawset(_thread, _parent ? _parent->_table : -3);
    // Drops the table and all above it, so an inner table must end before the outer one.
    lua_settop(_thread, _table - 1);
}

void LuaEngine::ScopedAccessor::CTableOutput::SetField(const std::string& key, float value) {
    push(_thread, value);
    // Takes the value off again, so the stack is as before. The key ends at its first 0.
    lua_setfield(_thread, _table, key.c_str());
}

void LuaEngine::ScopedAccessor::CTableOutput::SetField(const std::string& key, int value) {
    push(_thread, value);
    lua_setfield(_thread, _table, key.c_str());
}

void LuaEngine::ScopedAccessor::CTableOutput::SetField(const std::string& key, const std::string& value) {
    push(_thread, value);
    lua_setfield(_thread, _table, key.c_str());
}

void LuaEngine::ScopedAccessor::CTableOutput::SetRaw(int index, float value) {
    push(_thread, value);
    lua_rawseti(_thread, _table, index);
}

void LuaEngine::ScopedAccessor::CTableOutput::SetRaw(int index, int value) {
    push(_thread, value);
    lua_rawseti(_thread, _table, index);
}

void LuaEngine::ScopedAccessor::CTableOutput::SetRaw(int index, const std::string& value) {
    push(_thread, value);
    lua_rawseti(_thread, _table, index);
}

}  // namespace talvek
