#pragma once

#include <string>
#include <vector>

namespace engine::missing {

// Something that the game asked for and went on without. The kind is a word like "picture" or "sound". Any thread.
void note(const char* kind, const std::string& name);
// "KIND NAME" of each one so far, once and in the order of the alphabet.
std::vector<std::string> all();

}  // namespace engine::missing
