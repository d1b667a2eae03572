#include "app/api/ApiUtil.h"

namespace talvek::api {

int32_t ApiUtil::retryCount = 0;

void ApiUtil::setInt64(const VariantMap& map, const char* key, int64_t* target) {
    if (map.has(key)) *target = map.at(key).asLong();
}

void ApiUtil::setInt32(const VariantMap& map, const char* key, int32_t* target) {
    if (map.has(key)) *target = map.at(key).asInt();
}

void ApiUtil::setString(const VariantMap& map, const char* key, std::string* target) {
    if (map.has(key)) *target = map.at(key).asString();
}

void ApiUtil::setFloat(const VariantMap& map, const char* key, float* target) {
    if (map.has(key)) *target = map.at(key).asFloat();
}

void ApiUtil::setBool(const VariantMap& map, const char* key, bool* target) {
    if (map.has(key)) *target = map.at(key).asBool();
}

}  // namespace talvek::api
