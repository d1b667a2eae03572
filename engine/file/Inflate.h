#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

namespace engine {

// Unpacks zlib or gzip data; `expected` is a hint at the result's size. Empty for damaged or cut input. Any thread.
std::vector<uint8_t> inflate(const void* bytes, size_t size, size_t expected = 0);

}  // namespace engine
