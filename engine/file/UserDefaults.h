#pragma once

#include <string>

#include "engine/base/ByteBuffer.h"
#include "engine/file/LocalTable.h"

namespace engine {

// The app's settings, kept between launches. Each change is written at once. Any thread.
class UserDefaults {
public:
    static UserDefaults* getInstance();

    // Any stored number other than 0 is true.
    bool getBoolForKey(const std::string& key, bool fallback = false);
    int getIntegerForKey(const std::string& key, int fallback = 0);
    float getFloatForKey(const std::string& key, float fallback = 0);
    double getDoubleForKey(const std::string& key, double fallback = 0);
    std::string getStringForKey(const std::string& key, const std::string& fallback = {});
    ByteBuffer getDataForKey(const std::string& key, const ByteBuffer& fallback = {});

    void setBoolForKey(const std::string& key, bool value);
    void setIntegerForKey(const std::string& key, int value);
    void setFloatForKey(const std::string& key, float value);
    void setDoubleForKey(const std::string& key, double value);
    void setStringForKey(const std::string& key, const std::string& value);
    // The null buffer removes the key.
    void setDataForKey(const std::string& key, const ByteBuffer& value);

    // Removes every key.
    void reset() { _table.clear(); }
    // Nothing is ever left to write.
    void flush() {}

private:
    UserDefaults();
    LocalTable _table;
};

}  // namespace engine
