#pragma once

#include <string>

namespace engine {

// "a%20b" gives "a b". A percent sign without two hexadecimal digits stays.
std::string percentDecoded(const std::string& text);

}  // namespace engine
