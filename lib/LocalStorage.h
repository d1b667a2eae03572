#pragma once

#include <string>

#include "engine/base/ByteBuffer.h"
#include "engine/file/LocalTable.h"
#include "lib/Names.h"
#include "lib/Singleton.h"

namespace talvek {

// What the game remembers for the player: values by key, each kept as text and written at once. A key read as another type
// is converted from that text. Starting over resets it; the app's own settings are in `UserDefaults`.
class LocalStorage {
public:
    static LocalStorage* getInstance();
    static void destroyInstance();

    bool getBoolForKey(const char* key, bool defaultValue);
    int getIntegerForKey(const char* key, int defaultValue);
    long long getLongForKey(const char* key, long long defaultValue);
    float getFloatForKey(const char* key, float defaultValue);
    double getDoubleForKey(const char* key, double defaultValue);
    std::string getStringForKey(const char* key, const std::string& defaultValue);
    ByteBuffer getDataForKey(const char* key, const ByteBuffer& defaultValue);

    void setBoolForKey(const char* key, bool value);
    void setIntegerForKey(const char* key, int value);
    void setLongForKey(const char* key, long long value);
    void setFloatForKey(const char* key, float value);
    void setDoubleForKey(const char* key, double value);
    void setStringForKey(const char* key, const std::string& value);
    void setDataForKey(const char* key, const ByteBuffer& value);

    // Removes every key.
    void reset();

private:
    friend class Singleton<LocalStorage>;
    LocalStorage();
    LocalTable _table;
};

}  // namespace talvek
