/*
 * Runs small Lua scripts in the engine and checks what they leave behind: globals, the last error,
 * or the state of an owner. Native functions find their owner through the engine's user pointer,
 * so it has to be set before a script calls one that needs it. Loading only prepares a script.
 * Each advance then runs it up to its next yield or its end, and a failure is kept as text in the
 * engine instead of reaching the host. Most tests use one fresh engine per script, so limits and
 * leftovers do not carry over.
 */
#include "lib/lua/LuaEngine.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/file/FileUtils.h"
#include "lib/lua/Native.h"
#include "tests/ExpectedAssertion.h"

using namespace talvek;

namespace {

// Stands behind the user pointer and arrives as the first parameter of the natives that ask for
// it. The counter serves both wait and count, and the reference lets a script release its own
// engine.
struct Owner {
    int waits = 0;
    RefPtr<LuaEngine> engine;
};

// Hands its four arguments back as they were read. An absent first one becomes 7, which sets a
// given default apart from the plain zero, empty text and false of the others.
lua::Result echo(const lua::Arguments& in) { return lua::values(in.integer(1, 7), in.number(2), in.text(3), in.flag(4)); }

lua::Result waitOnce(Owner& owner, const lua::Arguments&) {
    // Would leak if the yield jumped over it.
    const std::string text(100, 'x');
    ++owner.waits;
    // The wish to yield is returned like a value, so the function ends normally and its locals are
    // destroyed. The script goes on after this call at the next advance.
    return lua::yield();
}

int count(Owner& owner, const lua::Arguments&) { return ++owner.waits; }

// May drop the last owning reference while the engine is still in the middle of running the
// calling script.
void letGo(Owner& owner, const lua::Arguments&) { owner.engine = nullptr; }

lua::Result refuse(const lua::Arguments& in) { return lua::fail(in.text(1)); }

// Stays a plain function: the engine has to guard it by itself.
int store(lua_State* L) {
    // Writes 4000000 bytes through the host's own interface from inside a running script, where
    // the memory limit may already be reached.
    static_cast<Owner*>(LuaEngine::getUserPointer(L))->engine->setGlobal("stored", std::string(4000000, 'x'));
    return 0;
}

// The pair of null pointers ends the list, as usual for Lua registration tables, which carry no
// length.
constexpr luaL_Reg FUNCTIONS[] = {{"wait", lua::native<waitOnce>},
                                  {"count", lua::native<count>},
                                  {"letGo", lua::native<letGo>},
                                  {"echo", lua::native<echo>},
                                  {"refuse", lua::native<refuse>},
                                  {"store", store},
                                  {nullptr, nullptr}};

void load(LuaEngine* engine, const std::string& script) { engine->loadBuffer(script.data(), script.size(), "test.lua"); }

RefPtr<LuaEngine> create() {
    LuaEngine* const engine = make<LuaEngine>();
    engine->addGlobalFunction(FUNCTIONS);
    return engine;
}

// What the script's failure says, or "".
std::string run(const std::string& script) {
    // Both this reference and the owner's keep the engine alive, so the checks after the run work
    // even if the script calls letGo.
    const auto engine = create();
    Owner owner{0, engine};
    engine->setUserPointer(&owner);
    load(engine, script);
    engine->advance();
    // The helper advances only once, so it suits scripts that end without waiting.
    EXPECT_FALSE(engine->isYield()) << script;
    // The host must be able to go on with whatever the script has left behind.
    int number = 0;
    engine->setGlobal("number", 7);
    engine->getGlobal("number", number);
    EXPECT_EQ(number, 7) << script;
    // Read after the host has set and read a global, so these calls must not clear the script's
    // error.
    return engine->lastError();
}

}  // namespace

TEST(LuaEngine, RunsScriptsStepByStepForTheirOwners) {
    const auto base = create();
    // Both coroutines share the globals of the base but have user pointers of their own. That is
    // how b = a can pass a value from one script to the other while the waits are counted apart.
    const RefPtr<LuaEngine> first = LuaEngine::createCoroutine(base), second = LuaEngine::createCoroutine(base);
    Owner one, two;
    first->setUserPointer(&one);
    second->setUserPointer(&two);
    load(first, "wait() a = 1 wait()");
    load(second, "wait() b = a");
    // Loading has not run anything yet, so there is no yield to report.
    EXPECT_FALSE(first->isYield());
    // The first waits, then the second. The first sets a to 1 and waits again, and the second
    // resumes, copies a into b and ends. In another order b could be read before a exists.
    for (LuaEngine* const engine : {first.get(), second.get(), first.get(), second.get()}) engine->advance();
    EXPECT_TRUE(first->isYield());
    EXPECT_FALSE(second->isYield());
    EXPECT_EQ(one.waits, 2);
    EXPECT_EQ(two.waits, 1);
    int b = 0;
    base->getGlobal("b", b);
    EXPECT_EQ(b, 1);
}

TEST(LuaEngine, GivesScriptsChanceAndTime) {
    // Seven whole numbers lie between -3 and 3, and in 500 rounds the chance of missing one is
    // negligible, so the count is a fair check that both ends can occur. The widest call spans
    // 2^32 values, more than a 32-bit difference can hold.
    EXPECT_EQ(run(R"(
        assert(FtoS(45) == 1.5 and report(1, {}) == nil)
        local seen, count = {}, 0
        for _ = 1, 500 do
            assert(randomI(5, 5) == 5)
            local number = randomI(-3, 3)
            assert(number >= -3 and number <= 3)
            if not seen[number] then seen[number], count = true, count + 1 end
            assert(not tryPercent(0) and tryPercent(100))
            local share, real = percent(), randomF(-1, 2)
            assert(share >= 0 and share <= 100 and real >= -1 and real <= 2)
            assert(math.type(randomI(-2147483648, 2147483647)) == "integer")
        end
        assert(count == 7)
    )"),
              "");
}

TEST(LuaEngine, SharesGlobalsWithTheHost) {
    const auto engine = create();
    engine->setGlobal("real", 0.5f);
    engine->setGlobal("whole", -3);
    engine->setGlobal("text", "가");
    engine->setGlobal("flag", true);
    engine->setGlobal("object", static_cast<void*>(engine.get()));
    load(engine, "real = real * 3 whole = whole // 1 text = text .. 1 flag = not flag copy = object");
    engine->advance();
    float real;
    int whole;
    // The old content shows that reading an absent global clears the target instead of leaving it
    // alone.
    std::string text, missing = "old";
    bool flag;
    void* copy;
    engine->getGlobal("real", real);
    engine->getGlobal("whole", whole);
    engine->getGlobal("text", text);
    engine->getGlobal("flag", flag);
    engine->getGlobal("copy", copy);
    engine->getGlobal("missing", missing);
    EXPECT_EQ(real, 1.5f);
    EXPECT_EQ(whole, -3);
    EXPECT_EQ(text, "가1");
    EXPECT_FALSE(flag);
    EXPECT_EQ(copy, engine.get());
    EXPECT_EQ(missing, "");
}

TEST(LuaEngine, FillsTablesInScopes) {
    using Table = LuaEngine::ScopedAccessor::CTableOutput;
    const auto engine = create();
    {
        Table outer(engine, "outer");
        outer.SetField("name", std::string("a"));
        // The inner table goes into a field of the outer one and not into a global. Being declared
        // later, it is also closed first, and the script is loaded only when both scopes have
        // ended.
        Table inner(engine, "inner", &outer);
        inner.SetRaw(1, 5);
        inner.SetField("half", 0.5f);
    }
    load(engine, "assert(outer.name == 'a' and outer.inner[1] == 5 and outer.inner.half == 0.5 and not inner)");
    engine->advance();
    EXPECT_EQ(engine->lastError(), "");
}

TEST(LuaEngine, CallsFunctionsThatAScriptDefines) {
    const ExpectedAssertion badInput;
    const auto engine = create();
    // GAUGE exists but is a number, so it must count as no function, just like a name that is
    // absent.
    load(engine, "calls = 0 function TURN() calls = calls + count() end function FAIL() error('no') end GAUGE = 1");
    engine->advance();
    EXPECT_TRUE(engine->hasLuaFunction("TURN"));
    EXPECT_FALSE(engine->hasLuaFunction("GAUGE") || engine->hasLuaFunction("HEAL"));
    Owner owner;
    // The script's first run only defines functions. The owner is needed from here on, because
    // TURN calls count.
    engine->setUserPointer(&owner);
    // Messages must not pile up on the stack.
    for (int i = 0; i < 100; ++i) engine->callLuaFunction("FAIL");
    // The message of the last failure stays readable until a later call succeeds and empties it.
    EXPECT_NE(engine->lastError().find("no"), std::string::npos);
    engine->callLuaFunction("TURN");
    EXPECT_EQ(engine->lastError(), "");
    EXPECT_EQ(owner.waits, 1);
}

TEST(LuaEngine, EndsWithTheReasonWhenAScriptIsMissingOrBroken) {
    const ExpectedAssertion badInput;
    const auto engine = create();
    // A file that cannot be loaded is no failure at this call. The reason is there after the
    // advance, as with any script that breaks while it runs.
    engine->loadFile("missing.lua");
    engine->advance();
    EXPECT_FALSE(engine->isYield());
    EXPECT_NE(engine->lastError(), "");
    EXPECT_NE(run("x = = 1").find("unexpected symbol"), std::string::npos);
    EXPECT_NE(run("nothing()").find("'nothing'"), std::string::npos);
    EXPECT_EQ(run("\n refuse('no')"), "test.lua:2: refuse: no");
    EXPECT_EQ(run("\n\n error({})"), "test.lua:3: an error without a message");

    // Without a user pointer there is no owner to pass, so the native must not be entered and the
    // script gets an error instead.
    const auto ownerless = create();
    load(ownerless, "count()");
    ownerless->advance();
    EXPECT_EQ(ownerless->lastError(), "test.lua:1: count: it cannot be used here");
}

TEST(LuaEngine, CommandsReadWhatIsAbsentAsNothing) {
    // Absent and nil arguments give the defaults without a complaint. In the second call 2.0
    // counts as whole, "1.5" as a number, 3 as a text, and 0 is true as usual in Lua. The global
    // mark is still nil when it is passed, but the script assigns it further down, unlike the
    // misspelt name in the next test.
    EXPECT_EQ(run(R"(
        local function gives(expected, ...)
            local whole, real, text, flag = echo(...)
            assert(("%d %.1f [%s] %s"):format(whole, real, text, flag) == expected, expected)
        end
        gives("7 0.0 [] false")
        gives("2 1.5 [3] true", 2.0, "1.5", 3, 0)
        gives("7 0.0 [] false", mark, nil, nil, nil)
        mark = 1
    )"),
              "");
}

TEST(LuaEngine, CommandsNameWhatIsWrongAndReadItAsNothing) {
    for (const auto& [arguments, mistake] : {std::pair{"2.5", "argument 1 is not a whole number"},
                                             {"'2', 'much'", "argument 2 is not a number"},
                                             {"0, 0 / 0", "argument 2 is not finite"},
                                             {"0, 0, {}", "argument 3 is not a text"},
                                             {"0, targt", "argument 2 is missing: there is no \"targt\""}}) {
        // Made anew in each round, so the count is that of one script. The mistake goes to the
        // error output, while the script itself runs on to its end and leaves no last error.
        const ExpectedAssertion wrong;
        testing::internal::CaptureStderr();
        EXPECT_EQ(run(std::string("\n local whole, real, text = echo(") + arguments + ") assert(real == 0 and text == '')"), "");
        EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr(std::string("test.lua:2: echo: ") + mistake));
        EXPECT_EQ(wrong.count(), 1) << arguments;
    }
}

TEST(LuaEngine, AnOwnerMayLetGoDuringTheRun) {
    Owner owner{0, create()};
    owner.engine->setUserPointer(&owner);
    load(owner.engine, "letGo() after = {}");
    // The plain pointer is needed because the script sets the owner's reference to null during
    // this call. The engine must live until advance returns, as the script still creates a table
    // after letting go.
    owner.engine.get()->advance();
    EXPECT_EQ(owner.engine, nullptr);
}

// Scripts are downloads, and nothing that they do may end the game or reach out of it.
TEST(LuaEngine, StopsHostileScripts) {
    const ExpectedAssertion badInput;
    struct Case {
        std::string script, message;
    };
    // The time limit has to hold where a script could catch its error, in pcall, in an error
    // handler and inside coroutines. It also has to count work and not just steps: f(40) starts
    // about 2^40 short coroutines, each s .. 'y' copies 20 million bytes, and one string.find with
    // 40 repeated patterns backtracks inside a single call. Other cases name functions that are
    // absent, compiled chunks, finalizers, and the bounds on memory and nesting.
    for (const auto& [script, message] : {
             Case{"\x1bLua damaged", "binary chunk"},
             Case{"assert(load('\\27Lua', 'x', 'b'))", "binary chunk"},
             Case{"string.dump(print)", "'dump'"},
             Case{"os.execute('true')", "'execute'"},
             Case{"os.exit()", "'exit'"},
             Case{"io.open('a')", "'io'"},
             Case{"require('a')", "'require'"},
             Case{"dofile('a')", "'dofile'"},
             Case{"debug.getregistry()", "'debug'"},
             Case{"setmetatable({}, {__gc = function() error('late') end})", "finalizers"},
             Case{"while true do pcall(function() while true do end end) end", "too long"},
             Case{"local function f() while true do end end xpcall(f, f) f()", "too long"},
             Case{"while true do coroutine.wrap(function() for i = 1, 900000 do end end)() end", "too long"},
             Case{"while true do coroutine.resume(coroutine.create(function() while true do end end)) end", "too long"},
             Case{"local function f(n) if n > 0 then coroutine.wrap(f)(n - 1) coroutine.wrap(f)(n - 1) end end f(40)",
                  "too long"},
             Case{"local s = ('x'):rep(1000):rep(20000) while true do local t = s .. 'y' end", "too long"},
             Case{"string.find(('a'):rep(40), ('a*'):rep(40) .. 'b')", "too long"},
             Case{"table.move({}, 1, 0x7ffffffe, 2)", "too many"},
             Case{"local t = {} while true do t[#t + 1] = ('x'):rep(1000):rep(1000) .. #t end", "memory"},
             Case{"local function f() return coroutine.wrap(f)() end f()", "overflow"},
         }) {
        const std::string error = run(script);
        EXPECT_NE(error.find(message), std::string::npos) << script << ": " << error;
    }
    // The result does not matter here. After this script any access to an absent global raises an
    // error, and the helper then sets and reads one from the host, which must still work.
    run("setmetatable(_G, {__index = error, __newindex = error})");
    // The limits must not refuse harmless use: repeating an empty text 2147483647 times costs
    // nothing, and ordinary patterns still match.
    EXPECT_EQ(run("assert(string.rep('', 0x7fffffff) == '' and ('hp = 12'):match('(%a+)%s*=%s*(%d+)') == 'hp')"), "");
    // The script fills the memory until pcall returns, and then store asks for 4000000 bytes more
    // on behalf of the host. That must not end the script with an error.
    EXPECT_EQ(run("local t = {} pcall(function() while true do t[#t + 1] = ('x'):rep(1000):rep(1000) end end) store()"), "");
    // In a thread of its own the script still has its owner.
    EXPECT_EQ(run("coroutine.wrap(function() assert(count() == 1) end)()"), "");
}
