#pragma once

#include <string>

namespace talvek {

// Lets coloured texts name the player: "<UserName>" and "<red:UserName>". Once, at launch.
void declare_keyword_mapping();
// The guide's lines and the stories have keywords for the first heroes ("zoz"); players read their names.
void putHeroNames(std::string& text);

}  // namespace talvek
