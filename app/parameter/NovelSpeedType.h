#pragma once

#include <cstdint>

namespace talvek {

// How fast stories play. The numbers are stored.
enum class NovelSpeedType : int32_t { X1 = 1, X2, X4 };

}  // namespace talvek
