/*
 * Keeps the player's values in one table file, opened when the object is first made. Each setter
 * turns its value into text, and each getter reads that text by the rules of its own type,
 * whichever setter wrote it. The default is meant for an absent key: a number or bool whose text
 * does not fit its type does not fall back to it.
 */
#include "lib/LocalStorage.h"

#include <cstdlib>

#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"

namespace talvek {

namespace {

// The table's file name on the device. Under another name the values saved so far would no longer
// be found.
constexpr auto TABLE_NAME = "HrmmDm7v4wQkRjg8YSGfkA9vLjZL7mJr";

Singleton<LocalStorage> instance;

}  // namespace

LocalStorage* LocalStorage::getInstance() { return instance.get(); }
void LocalStorage::destroyInstance() { instance.destroy(); }

LocalStorage::LocalStorage() { _table.open(FileUtils::writablePath() + TABLE_NAME); }

void LocalStorage::reset() { _table.clear(); }

bool LocalStorage::getBoolForKey(const char* key, bool defaultValue) {
    // Only the first character counts: "1" and "15" are true, while "0", "true" and an empty text
    // are false.
    std::string text;
    return _table.get(key, text) ? text.compare(0, 1, "1") == 0 : defaultValue;
}

int LocalStorage::getIntegerForKey(const char* key, int defaultValue) {
    return static_cast<int>(getLongForKey(key, defaultValue));
}

long long LocalStorage::getLongForKey(const char* key, long long defaultValue) {
    std::string text;
    // Reads the leading number and ignores the rest: "12.5" gives 12, and text without a number
    // gives 0.
    return _table.get(key, text) ? std::strtoll(text.c_str(), nullptr, 10) : defaultValue;
}

float LocalStorage::getFloatForKey(const char* key, float defaultValue) {
    return static_cast<float>(getDoubleForKey(key, defaultValue));
}

double LocalStorage::getDoubleForKey(const char* key, double defaultValue) {
    std::string text;
    return _table.get(key, text) ? exactReal(text) : defaultValue;
}

std::string LocalStorage::getStringForKey(const char* key, const std::string& defaultValue) {
    std::string text;
    return _table.get(key, text) ? text : defaultValue;
}

ByteBuffer LocalStorage::getDataForKey(const char* key, const ByteBuffer& defaultValue) {
    std::string text;
    ByteBuffer data;
    // Text that fails to decode is treated like an absent key.
    return _table.get(key, text) && base64Decode(text, data) ? data : defaultValue;
}

void LocalStorage::setBoolForKey(const char* key, bool value) { _table.set(key, value ? "1" : "0"); }
void LocalStorage::setIntegerForKey(const char* key, int value) { _table.set(key, std::to_string(value)); }
void LocalStorage::setLongForKey(const char* key, long long value) { _table.set(key, std::to_string(value)); }
void LocalStorage::setFloatForKey(const char* key, float value) { _table.set(key, exactText(value)); }
void LocalStorage::setDoubleForKey(const char* key, double value) { _table.set(key, exactText(value)); }
void LocalStorage::setStringForKey(const char* key, const std::string& value) { _table.set(key, value); }

void LocalStorage::setDataForKey(const char* key, const ByteBuffer& value) {
    _table.set(key, base64Encode(value.bytes(), value.size()));
}

}  // namespace talvek
