#pragma once

#include "engine/base/Variant.h"
#include "lib/Names.h"

namespace talvek::api {

// Gives the way to the server the game's own behaviour: what every request carries, what every answer changes, and what
// the player is told when a request fails. Once, at launch.
void setup();

// Android's code.
int getOSValue();
// The device's local time, as "2024-05-06T07:08:09.123".
VariantValue getCurrentDateTime();

}  // namespace talvek::api
