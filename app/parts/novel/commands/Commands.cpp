/*
 * Registers the five command tables with Lua and reads the arguments for them. Each reader reports
 * a bad argument and returns a usable substitute, so a faulty script line does not stop the story.
 * The narrower readers build on numberAt and textAt and inherit their limits.
 */
#include "app/parts/novel/commands/Commands.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"
#include "lib/lua/LuaEngine.h"

namespace talvek::parts::novel {

namespace {

constexpr float LARGEST_NUMBER = 100000;
constexpr size_t LONGEST_TEXT = 2000;

}  // namespace

void addCommands(LuaEngine& lua) {
    for (const luaL_Reg* const family : {TEXT_COMMANDS, CHARACTER_COMMANDS, SCREEN_COMMANDS, STAGE_COMMANDS, RUN_COMMANDS})
        lua.addGlobalFunction(family);
}

// The substitute 0 has a meaning for some commands: as a side it is L, as a character the main
// one.
int integerAt(const lua::Arguments& in, int position) { return in.needs(position) ? in.integer(position) : 0; }

float numberAt(const lua::Arguments& in, int position) {
    if (!in.needs(position)) return 0;
    // A value that clamping changes is reported: 250000 comes back as 100000.
    const float value = in.number(position), sound = std::clamp(value, -LARGEST_NUMBER, LARGEST_NUMBER);
    in.expect(position, value == sound, "of a usual size");
    return sound;
}

float numberAt(const lua::Arguments& in, int position, float whenAbsent) {
    // The default covers absence only, without a report; an argument that is present goes through
    // the usual checks.
    return in.has(position) ? numberAt(in, position) : whenAbsent;
}

float secondsAt(const lua::Arguments& in, int position, float whenTooLong) {
    const float seconds = numberAt(in, position);
    // By default 90 becomes 60 and -3 becomes 0, both with a report.
    if (in.expect(position, seconds >= 0 && seconds <= LONGEST_SECONDS, "a time of up to a minute")) return seconds;
    return seconds > 0 ? whenTooLong : 0;
}

float optionalSecondsAt(const lua::Arguments& in, int position) { return in.has(position) ? secondsAt(in, position) : 0; }

// Clamped before the cast, which could not hold more than 255. The fraction is cut off: 0.5 gives
// 127.
uint8_t opacityAt(const lua::Arguments& in, int position) { return uint8_t(std::clamp(numberAt(in, position), 0.f, 1.f) * 255); }

std::string textAt(const lua::Arguments& in, int position) {
    if (!in.needs(position)) return "";
    std::string text = in.text(position);
    if (in.expect(position, text.size() <= LONGEST_TEXT, "of a usual length")) return text;
    // In UTF-8 the later bytes of a letter begin with the bits 10. If a three-byte letter starts
    // at byte 1999, the cut moves back from 2000 to 1999 and drops the whole letter.
    size_t end = LONGEST_TEXT;
    // Not inside a letter.
    while (end > 0 && (text[end] & 0xc0) == 0x80) --end;
    return text.substr(0, end);
}

std::string fileAt(const lua::Arguments& in, int position) {
    const std::string path = textAt(in, position);
    if (FileUtils::fileExists(path)) return path;
    in.report(format("there is no file \"%s\"", path.c_str()));
    return "";
}

}  // namespace talvek::parts::novel
