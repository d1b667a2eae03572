#include "lib/lua/Native.h"

#include <cmath>

#include "engine/base/Text.h"
#include "lib/lua/LuaEngine.h"

namespace talvek::lua {

namespace {

struct Push {
    lua_State* thread;
    void operator()(bool value) const { lua_pushboolean(thread, value); }
    void operator()(int value) const { lua_pushinteger(thread, value); }
    void operator()(float value) const { lua_pushnumber(thread, value); }
    void operator()(const std::string& value) const { lua_pushlstring(thread, value.data(), value.size()); }
};

// As the script has called it.
std::string commandName(lua_State* thread) {
    lua_Debug frame;
    return lua_getstack(thread, 0, &frame) && lua_getinfo(thread, "n", &frame) && frame.name ? frame.name : "?";
}

}  // namespace

// --- Arguments

bool Arguments::isGiven(int position) const {
    // Nil may be meant, but not where a misspelt name stands for it.
    if (type(position) == LUA_TNIL && !LuaEngine::unknownName(_thread).empty()) return needs(position);
    return has(position);
}

int Arguments::integer(int position, int fallback) const {
    if (!isGiven(position)) return fallback;
    int isWhole = 0;
    const int value = lua_tointegerx(_thread, position, &isWhole);
    expect(position, isWhole, "a whole number");
    return value;
}

float Arguments::number(int position, float fallback) const {
    if (!isGiven(position)) return fallback;
    int isNumber = 0;
    const float value = lua_tonumberx(_thread, position, &isNumber);
    return expect(position, isNumber, "a number") && expect(position, std::isfinite(value), "finite") ? value : 0;
}

std::string Arguments::text(int position, const std::string& fallback) const {
    if (!isGiven(position)) return fallback;
    expect(position, lua_isstring(_thread, position), "a text");
    // Of a copy, since a number turns into a text where it lies.
    lua_pushvalue(_thread, position);
    size_t size = 0;
    const char* const letters = lua_tolstring(_thread, -1, &size);
    std::string value(letters ? letters : "", size);
    lua_pop(_thread, 1);
    return value;
}

bool Arguments::flag(int position, bool fallback) const { return has(position) ? lua_toboolean(_thread, position) : fallback; }

std::vector<int> Arguments::integersFrom(int position) const {
    std::vector<int> all;
    for (; position <= _count; ++position) all.push_back(integer(position));
    return all;
}

void Arguments::report(const std::string& mistake) const {
    LuaEngine::report(LuaEngine::position(_thread) + commandName(_thread) + ": " + mistake);
}

bool Arguments::check(bool condition, const char* mistake) const {
    if (!condition) report(mistake);
    return condition;
}

bool Arguments::expect(int position, bool isSound, const char* what) const {
    if (!isSound) report(format("argument %d is not %s", position, what));
    return isSound;
}

bool Arguments::needs(int position) const {
    if (has(position)) return true;
    const std::string unknown = LuaEngine::unknownName(_thread);
    const std::string why = unknown.empty() ? "" : format(": there is no \"%s\"", unknown.c_str());
    report(format("argument %d is missing", position) + why);
    return false;
}

// --- Results

Result& Result::add(Value value) {
    _values.push_back(std::move(value));
    return *this;
}

Result yield() {
    Result result;
    result._kind = Result::Kind::YIELD;
    return result;
}

Result fail(const std::string& why) {
    Result result(why);
    result._kind = Result::Kind::FAILURE;
    return result;
}

int Call::run(lua_State* thread, Command command, bool needsOwner) {
    Result::Kind kind;
    int count;
    {
        const LuaEngine::HostMemory memory(thread);
        void* const owner = LuaEngine::getUserPointer(thread);
        Result result = owner || !needsOwner ? command(owner, Arguments(thread)) : fail("it cannot be used here");
        if (!lua_checkstack(thread, result._values.size())) result = fail("too many results");
        if (result._kind == Result::Kind::FAILURE)
            result._values[0] =
                LuaEngine::position(thread) + commandName(thread) + ": " + std::get<std::string>(result._values[0]);
        for (const Result::Value& value : result._values) std::visit(Push{thread}, value);
        kind = result._kind;
        count = result._values.size();
    }
    if (kind == Result::Kind::FAILURE) return lua_error(thread);
    if (kind == Result::Kind::VALUES) return count;
    lua_settop(thread, 0);
    return lua_yield(thread, 0);
}

}  // namespace talvek::lua
