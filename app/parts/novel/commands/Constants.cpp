/*
 * Gives scripts names for the numbers that commands expect, as Lua globals. Most names get their
 * value from their place in a row, so the order within a row is part of the meaning. The
 * backgrounds come from the master data instead, with their own ids. All names share one global
 * space, which makes the order of the calls in addConstants matter too.
 */
#include <initializer_list>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/novel/commands/Commands.h"
#include "lib/lua/LuaEngine.h"

namespace talvek::parts::novel {

namespace {

// Numbered one after another.
void addRow(LuaEngine& lua, int first, std::initializer_list<const char*> names) {
    // With 1 as the start, nod is 1, jump 2 and shake 3. A name put into the middle of a row
    // shifts all that follow, so scripts would send other numbers for the same words.
    for (const char* const name : names) lua.setGlobal(name, first++);
}

void addLooks(LuaEngine& lua) {
    // The sides as the character commands read them from their first argument.
    addRow(lua, 0, {"L", "R"});
    lua.setGlobal("center", 0);
    lua.setGlobal("t_big", 0);
    lua.setGlobal("t_small", 2);
    // All eight names share the value 0, so a command cannot tell them apart by number.
    for (const char* const status :
         {"hp", "attack", "defense", "speed", "criticalDamage", "criticalHitRate", "effectResistance", "defalut"})
        lua.setGlobal(status, 0);
    // So a text is shaken by the plain number 1.
    addRow(lua, 1, {"nod", "jump", "shake"});
    // Starts again at 1, as other rows do: scaleSS equals nod in value. A number has a meaning
    // only together with the command that receives it.
    addRow(lua, 1,
           {"scaleSS", "scaleS", "scaleM", "scaleL", "scaleLL", "slideIn", "slideOut", "fadeInSS", "fadeInS", "fadeInM",
            "fadeInL", "fadeInLL", "fadeOut", "fadeIn"});
    // Seven names for 1 to 7; setCharacterBg accepts just this range, so a new colour needs a
    // higher PANEL_COUNT as well.
    addRow(lua, 1, {"beige", "red", "orange", "purple", "blue", "pink", "blue02"});
    addRow(
        lua, 1,
        {"feeldown", "question", "shock", "sweat", "exclamation", "hint", "waiwai", "ira", "noisy", "sweat02", "heart", "happy"});
    addRow(lua, 0, {"default", "yell", "whisper", "tb_narrare"});
    addRow(lua, 0, {"fin", "advance"});
}

void addExpressions(LuaEngine& lua) {
    // Runs from normalA at 1 to waiwaiA at 27. The letter at the end keeps these apart from the
    // emotions: shock is 3, shockA is 24.
    addRow(lua, 1,
           {"normalA",  "sadA",     "sadB",     "angryA",   "surprisedA", "surprisedB", "smileA",       "smileB",    "relaxA",
            "unique1A", "unique2A", "unique3A", "unique4A", "unique5A",   "unique6A",   "exclamationA", "feeldownA", "hintA",
            "happyA",   "heartA",   "iraA",     "noisyA",   "questionA",  "shockA",     "sweatA",       "sweatB",    "waiwaiA"});
}

void addComments(LuaEngine& lua) {
    // Counts from 0, so t_call is 0 and t_happy is 6. The prefix keeps t_happy from replacing the
    // emotion happy, which is 12.
    addRow(lua, 0, {"t_call",        "t_positivenod", "t_negativenod",    "t_hmm",           "t_askagain", "t_greeting",
                    "t_happy",       "t_anger",       "t_irritation",     "t_sorrow",        "t_cry",      "t_resignation",
                    "t_upset",       "t_fear",        "t_surprised",      "t_scream",        "t_realize",  "t_troubled",
                    "t_doubt",       "t_challenge",   "t_selfconfidence", "t_relief",        "t_sigh",     "t_caution",
                    "t_still",       "t_praise",      "t_suspicion",      "t_admire",        "t_boast",    "t_awkward",
                    "t_bravado",     "t_go",          "t_come",           "t_cheer",         "t_thanks",   "t_worry",
                    "t_welldone",    "t_apology",     "t_hurry",          "t_enthusiastic",  "t_consent",  "t_naturally",
                    "t_denial",      "t_agree",       "t_course",         "t_convinced",     "t_miss",     "t_attack",
                    "t_damage",      "t_laugh",       "t_chuckle",        "t_bittersmile",   "t_sneer",    "t_farewell",
                    "t_beforesleep", "t_sleepwell",   "t_sleep",          "t_sleepdeprived", "t_rally"});
}

void addRunValues(LuaEngine& lua) {
    // These rows begin at 1, so the 0 that integerAt returns for a missing argument matches none
    // of their names.
    addRow(lua, 1, {"fire", "water", "wind", "earth"});
    addRow(lua, 1, {"n", "r", "sr", "ssr"});
    addRow(lua, 1, {"difficultyEasy", "difficultyNormal", "difficultyHard"});
    addRow(lua, 1,
           {"firstMatch", "secondMatch", "thirdMatch", "auarterfinalMatch", "semifinalMatch", "finalMatch", "extraMatch"});
}

}  // namespace

// Of two with the same name the later one holds.
void addConstants(LuaEngine& lua) {
    addLooks(lua);
    // The place of this line settles clashes: a background called "red" would replace the colour,
    // while one called "fire" would be replaced by addRunValues further down.
    for (const auto& background : rules().getNovelBackgrounds()) lua.setGlobal(background.novelBgName, background.novelBgId);
    addExpressions(lua);
    // screenAnimation casts these numbers to its animation type, so their order has to agree with
    // that enum.
    addRow(lua, 1, {"whiteIn", "whiteOut", "darkIn", "darkOut", "waiting"});
    addComments(lua);
    addRunValues(lua);
}

}  // namespace talvek::parts::novel
