#pragma once

#include <cstdint>
#include <string>

#include "lib/Names.h"

namespace talvek {

// The game's days and months begin at midnight there, wherever the phone is.
constexpr int64_t GAME_ZONE_SECONDS = 9 * 3600;

// Times as the player reads them. What has hours is written by `StringUtil::timeToString`.

// "65:07".
std::string minutesAndSeconds(int64_t seconds);
// "3일 전": in whole days, hours or minutes.
std::string timeAgo(int64_t seconds);
// On the phone's clock, by a pattern of `strftime`: "%-m/%-d %H:%M까지" gives "3/7 09:05까지".
std::string dateAndTime(const char* pattern, int64_t time) __attribute__((format(strftime, 1, 0)));
// The same on the game's own clock: for days that the server names, without an hour.
std::string gameDate(const char* pattern, int64_t time) __attribute__((format(strftime, 1, 0)));

}  // namespace talvek
