#pragma once

#include <string>

#include "lib/lua/Native.h"

namespace talvek {

class LuaEngine;

// What story scripts can call and name. Each family of commands has a file; that of a run lies beside `ProduceNovel`.
namespace parts::novel {

void addCommands(LuaEngine& lua);
void addConstants(LuaEngine& lua);

extern const luaL_Reg TEXT_COMMANDS[], CHARACTER_COMMANDS[], SCREEN_COMMANDS[], STAGE_COMMANDS[], RUN_COMMANDS[];

// --- Arguments that a command needs. One that is absent, of the wrong kind or out of all reason is reported; the command then
// goes on with nothing or with the nearest sound value.

constexpr float LONGEST_SECONDS = 60;

int integerAt(const lua::Arguments& in, int position);
float numberAt(const lua::Arguments& in, int position);
float numberAt(const lua::Arguments& in, int position, float whenAbsent);
float secondsAt(const lua::Arguments& in, int position, float whenTooLong = LONGEST_SECONDS);
float optionalSecondsAt(const lua::Arguments& in, int position);
// From a fraction; more than 1 is 1.
uint8_t opacityAt(const lua::Arguments& in, int position);
std::string textAt(const lua::Arguments& in, int position);
// "" for a file that is not there.
std::string fileAt(const lua::Arguments& in, int position);

}  // namespace parts::novel

}  // namespace talvek
