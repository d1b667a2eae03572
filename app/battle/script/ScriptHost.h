#pragma once

#include <map>

#include "app/battle/PerformSkill.h"

namespace talvek::battle {

// Where the skills' scripts run. Active skills are coroutines of one state and share its globals; a passive skill has a
// state of its own.
class ScriptHost {
public:
    ScriptHost();
    ~ScriptHost();

    // Gives a state the functions and constants of skills.
    static void initLua(LuaEngine* lua);
    // Into the skill's `script`. A file is read once a battle.
    void load(Skill& skill);
    // Loaded and not started, with the performance as its user pointer.
    RefPtr<LuaEngine> createCoroutine(PerformSkill& performance);
    // The script has run once, and has defined its functions.
    RefPtr<LuaEngine> createState(Skill& skill);

private:
    void loadInto(LuaEngine& lua, Skill& skill);

    RefPtr<LuaEngine> _lua;
    std::map<std::string, std::shared_ptr<const ByteBuffer>> _files;
};

}  // namespace talvek::battle
