#pragma once

#include <string>

namespace talvek {

// Where a crash reporter would hear of what the game is doing. There is none yet, so nothing happens.
class CrashlyticsUtil {
public:
    static void setLogUserId(long long userId);
    static void log(const char* text);
    static void setKeyValue(const std::string& key, const std::string& value);
};

}  // namespace talvek
