#pragma once

#include <cstddef>
#include <string>
#include <vector>

namespace engine::kit {

// The words of each line of a stand-in file: a short text that takes a sound's, movie's or effect's place. Empty for any
// other content.
using Lines = std::vector<std::vector<std::string>>;
Lines readStandIn(const std::string& path);
Lines readStandIn(const void* bytes, size_t size);

}  // namespace engine::kit
