#pragma once

#include <string>

#include "engine/base/Variant.h"
#include "lib/Names.h"

namespace talvek::parameter {

// Readers of answers and saves, with what counts when the key is missing.
inline const VariantMap& getSafeMap(const VariantMap& map, const char* key) { return map.at(key).asMap(); }

inline std::string getSafeMapString(const VariantMap& map, const char* key, const char* fallback) {
    return map.has(key) ? map.at(key).asString() : fallback;
}

inline int getSafeMapI32(const VariantMap& map, const char* key, int fallback) {
    return map.has(key) ? map.at(key).asInt() : fallback;
}

inline int64_t getSafeMapI64(const VariantMap& map, const char* key, int64_t fallback) {
    return map.has(key) ? map.at(key).asLong() : fallback;
}

}  // namespace talvek::parameter
