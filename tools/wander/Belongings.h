#pragma once

#include <string>

namespace wander {

// What the player has on the device, and what it offers him for money, as "name=count" with blanks between: the server's
// order `holds` reads it. Empty while nobody is signed in.
std::string describeBelongings();

}  // namespace wander
