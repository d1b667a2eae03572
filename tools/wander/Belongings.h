#pragma once

#include <string>

namespace wander {

// What the player has on the device, as "name=count" with blanks between: the server's order `holds` reads it. Empty while
// nobody is signed in.
std::string describeBelongings();

}  // namespace wander
