#pragma once

#include <lua.hpp>

#include <cstddef>
#include <memory>
#include <string>

#include "engine/base/RefCounted.h"
#include "lib/Names.h"

namespace talvek {

// Runs a script a step at a time: the owner loads it, advances it, and goes on with it after each yield. An engine has a
// state of its own or shares that of another one, with all globals. Numbers in scripts have 32 bits.
//
// Scripts are downloads: they are text, reach no files, processes or debug functions, and one that takes too much time or
// memory fails like any other. (Time is looked at between calls of Lua's library; those known to be slow refuse
// large tasks.) A failed script has simply ended: the reason is logged, reported as a failed assertion and kept in `lastError`.
//
// Commands for scripts are written with lib/lua/Native.h.
class LuaEngine : public RefCounted {
public:
    ~LuaEngine() override;

    // A state of its own.
    bool init();
    // A thread beside those of `base`, in its state.
    bool initByCoroutine(LuaEngine* base);
    static LuaEngine* createCoroutine(LuaEngine* base);

    // The table ends with a null name.
    void addGlobalFunction(const luaL_Reg* functions);
    void setGlobal(const std::string& name, float value);
    void setGlobal(const std::string& name, int value);
    void setGlobal(const std::string& name, const std::string& value);
    void setGlobal(const std::string& name, const char* value) { setGlobal(name, std::string(value)); }
    void setGlobal(const std::string& name, void* value);
    void setGlobal(const std::string& name, bool value);
    // What is missing or does not fit reads as 0, "", null or false.
    void getGlobal(const std::string& name, float& value) const;
    void getGlobal(const std::string& name, int& value) const;
    void getGlobal(const std::string& name, std::string& value) const;
    void getGlobal(const std::string& name, void*& value) const;
    void getGlobal(const std::string& name, bool& value) const;

    // How native functions find the object that runs the script: the owner sets it, they ask with the thread that they are
    // called on. Null if there is none.
    void setUserPointer(void* pointer);
    static void* getUserPointer(lua_State* thread);

    // The name only serves diagnosis. A missing file is reported and loads nothing.
    void loadBuffer(const void* bytes, size_t size, const std::string& name);
    void loadFile(const std::string& path);
    // Starts the script or goes on after its last yield.
    void advance();
    // False before the start and when the script has returned or failed.
    bool isYield() const;

    bool hasLuaFunction(const std::string& name) const;
    // The function cannot yield.
    void callLuaFunction(const std::string& name);

    // Keeps and reports the message of a failure, which lies on top of the thread's stack; a success clears it.
    void Verify(int status);
    const std::string& lastError() const { return _lastError; }
    const std::string& scriptName() const { return _scriptName; }

    // "file:line: " of the script's code that the thread is at, or "".
    static std::string position(lua_State* thread);
    // The global that the script's line has read last, if there is none of that name; else "".
    static std::string unknownName(lua_State* thread);
    // Reports a script's mistake as a failed assertion.
    static void report(const std::string& mistake);
    // With the place at which this engine's script waits.
    void reportHere(const std::string& mistake) const { report(position(_pLuaState) + mistake); }

private:
    struct State;

public:
    // While it lives, the scripts' limit of memory does not hold: nobody would catch that error in the game's own code.
    class HostMemory {
    public:
        explicit HostMemory(lua_State* thread);
        ~HostMemory();
        HostMemory(const HostMemory&) = delete;
        HostMemory& operator=(const HostMemory&) = delete;

    private:
        State& _state;
        const bool _wasLimited;
    };

    struct ScopedAccessor {
        // Fills a table that becomes a global or a field of its parent at the end of the scope. Without a name it stays
        // on top of the thread's stack.
        class CTableOutput {
        public:
            CTableOutput(LuaEngine* engine, const std::string& name, CTableOutput* parent = nullptr);
            ~CTableOutput();
            CTableOutput(const CTableOutput&) = delete;
            CTableOutput& operator=(const CTableOutput&) = delete;

            void SetField(const std::string& key, float value);
            void SetField(const std::string& key, int value);
            void SetField(const std::string& key, const std::string& value);
            void SetRaw(int index, float value);
            void SetRaw(int index, int value);
            void SetRaw(int index, const std::string& value);

        private:
            lua_State* _thread;
            HostMemory _memory;
            int _table;
            CTableOutput* _parent;
            std::string _name;
        };
    };

private:
    class Run;
    void start(std::shared_ptr<State> state);
    void fail(const std::string& message);
    // The stack of these two is the main thread's, which is never suspended.
    void popGlobal(const std::string& name);
    int pushGlobal(const std::string& name) const;

    std::shared_ptr<State> _state;
    lua_State* _pLuaState = nullptr;
    // Keeps the thread from being collected.
    int _anchor = LUA_NOREF;
    std::string _scriptName;
    std::string _lastError;
};

}  // namespace talvek
