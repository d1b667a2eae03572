#pragma once

namespace talvek {

// Lets coloured texts name the player: "<UserName>" and "<red:UserName>". Once, at launch.
void declare_keyword_mapping();

}  // namespace talvek
