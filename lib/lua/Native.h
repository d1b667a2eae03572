#pragma once

// How the game's functions become commands of scripts:
//
//     lua::Result say(Novel& player, const lua::Arguments& in) {
//         player.say(in.text(1), in.number(2, DEFAULT_SPEED));
//         return lua::yield();
//     }
//     constexpr luaL_Reg TEXT_COMMANDS[] = {{"say", lua::native<say>}, {nullptr, nullptr}};
//
// Lua yields and raises errors by `longjmp`, over all destructors. So a command never does either: it returns, and the wrapper
// does it when the command's objects are gone.

#include <lua.hpp>

#include <string>
#include <type_traits>
#include <variant>
#include <vector>

namespace talvek::lua {

// What a script has passed to a command, by position from 1. What is absent or nil reads as the fallback, and an unknown name in
// its place is reported; what does not fit is reported and reads as 0 or "".
class Arguments {
public:
    explicit Arguments(lua_State* thread) : _thread(thread), _count(lua_gettop(thread)) {}

    int count() const { return _count; }
    // Present and not nil.
    bool has(int position) const { return type(position) > LUA_TNIL; }
    // The value's own type: "1" is a text, and 1.0 no integer.
    bool isNumber(int position) const { return type(position) == LUA_TNUMBER; }
    bool isInteger(int position) const { return has(position) && lua_isinteger(_thread, position); }
    bool isText(int position) const { return type(position) == LUA_TSTRING; }
    bool isFlag(int position) const { return type(position) == LUA_TBOOLEAN; }

    // 2.0 and "2" fit, 2.5 does not.
    int integer(int position, int fallback = 0) const;
    // Always finite: anything else is reported and reads as 0.
    float number(int position, float fallback = 0) const;
    std::string text(int position, const std::string& fallback = "") const;
    // Lua's truth: all but false.
    bool flag(int position, bool fallback = false) const;
    // All from that position on.
    std::vector<int> integersFrom(int position) const;

    // A mistake of the script after which it goes on: reported as a failed assertion, with file, line and command.
    void report(const std::string& mistake) const;
    // Whether the condition holds, reported if not: `if (!in.check(stand, "no such side")) return {};`
    bool check(bool condition, const char* mistake) const;
    // The same for one argument: "argument 2 is not a text".
    bool expect(int position, bool isSound, const char* what) const;
    // Whether the argument is there, reported if not.
    bool needs(int position) const;

private:
    // Whether there is a value to read in place of the fallback.
    bool isGiven(int position) const;
    int type(int position) const { return position >= 1 && position <= _count ? lua_type(_thread, position) : LUA_TNONE; }

    lua_State* _thread;
    int _count;
};

// What a command gives back: nothing (`{}`), a value, several values, `yield()` or `fail(why)`.
class Result {
public:
    Result() = default;
    Result(bool value) { add(value); }
    Result(int value) { add(value); }
    Result(float value) { add(value); }
    Result(const char* value) { add(std::string(value)); }
    Result(std::string value) { add(std::move(value)); }
    // One result each, no table.
    Result(const std::vector<int>& values) : _values(values.begin(), values.end()) {}
    // Would pass for a bool.
    Result(const void*) = delete;

    using Value = std::variant<bool, int, float, std::string>;
    Result& add(Value value);

private:
    enum class Kind { VALUES, YIELD, FAILURE };
    friend Result yield();
    friend Result fail(const std::string& why);
    friend struct Call;

    Kind _kind = Kind::VALUES;
    std::vector<Value> _values;
};

// `return lua::values(x, y, z);`
template <class... Values>
Result values(const Values&... each) {
    Result result;
    (result.add(each), ...);
    return result;
}
// Suspends the script until its owner advances it.
Result yield();
// Ends the script with an error at the command's line.
Result fail(const std::string& why);

// The inside of `native`.
struct Call {
    using Command = Result (*)(void* owner, const Arguments& in);
    static int run(lua_State* thread, Command command, bool needsOwner);

    template <class Return, class Owner>
    static Owner* ownerOf(Return (*)(Owner&, const Arguments&));
    template <class Return>
    static void* ownerOf(Return (*)(const Arguments&));

    template <auto command, class Owner>
    static auto invoke([[maybe_unused]] Owner* owner, const Arguments& in) {
        if constexpr (std::is_void_v<Owner>)
            return command(in);
        else
            return command(*owner, in);
    }

    template <auto command, class Owner>
    static Result adapt(void* pointer, const Arguments& in) {
        Owner* const owner = static_cast<Owner*>(pointer);
        if constexpr (std::is_void_v<decltype(invoke<command>(owner, in))>) {
            invoke<command>(owner, in);
            return {};
        } else {
            return invoke<command>(owner, in);
        }
    }
};

// The entry of a `luaL_Reg` table for a command of one of these forms, where R is void, Result or whatever makes a Result:
//     R command(Owner&, const Arguments&)      R command(const Arguments&)
// The owner is the engine's user pointer, which must point at an Owner. Without one the script fails.
template <auto command>
int native(lua_State* thread) {
    using Owner = std::remove_pointer_t<decltype(Call::ownerOf(command))>;
    return Call::run(thread, Call::adapt<command, Owner>, !std::is_void_v<Owner>);
}

}  // namespace talvek::lua
