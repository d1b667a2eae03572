/*
 * Keeps each setting as text in one `LocalTable`. The setters turn a value into text and the
 * getters parse it again, so the table knows no types: true is stored as "1" and can be read as an
 * integer. The object holds no copy of its own, and the table's lock is what lets threads share
 * it.
 */
#include "engine/file/UserDefaults.h"

#include "engine/base/Text.h"
#include "engine/base/Variant.h"

namespace engine {

UserDefaults* UserDefaults::getInstance() {
    // Never destroyed, so that code still running while the process ends can read and write
    // settings.
    static auto* const instance = new UserDefaults;
    return instance;
}

UserDefaults::UserDefaults() { _table.open("UserDefaults"); }

bool UserDefaults::getBoolForKey(const std::string& key, bool fallback) {
    std::string text;
    // The fallback is for a missing key only: a stored 0 is false even when the fallback is true.
    return _table.get(key, text) ? exactReal(text) != 0 : fallback;
}

int UserDefaults::getIntegerForKey(const std::string& key, int fallback) {
    std::string text;
    return _table.get(key, text) ? VariantValue(text).asInt() : fallback;
}

float UserDefaults::getFloatForKey(const std::string& key, float fallback) {
    std::string text;
    return _table.get(key, text) ? float(exactReal(text)) : fallback;
}

double UserDefaults::getDoubleForKey(const std::string& key, double fallback) {
    std::string text;
    return _table.get(key, text) ? exactReal(text) : fallback;
}

std::string UserDefaults::getStringForKey(const std::string& key, const std::string& fallback) {
    std::string text;
    return _table.get(key, text) ? text : fallback;
}

ByteBuffer UserDefaults::getDataForKey(const std::string& key, const ByteBuffer& fallback) {
    std::string text;
    ByteBuffer data;
    // Text that cannot be decoded counts like a missing key, so no half-decoded data gets out.
    return _table.get(key, text) && base64Decode(text, data) ? data : fallback;
}

void UserDefaults::setBoolForKey(const std::string& key, bool value) { _table.set(key, value ? "1" : "0"); }
void UserDefaults::setIntegerForKey(const std::string& key, int value) { _table.set(key, std::to_string(value)); }
void UserDefaults::setFloatForKey(const std::string& key, float value) { _table.set(key, exactText(value)); }
void UserDefaults::setDoubleForKey(const std::string& key, double value) { _table.set(key, exactText(value)); }
void UserDefaults::setStringForKey(const std::string& key, const std::string& value) { _table.set(key, value); }

void UserDefaults::setDataForKey(const std::string& key, const ByteBuffer& value) {
    if (value.isNull())
        _table.remove(key);
    else
        _table.set(key, base64Encode(value.bytes(), value.size()));
}

}  // namespace engine
