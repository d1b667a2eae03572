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

// Told when the player closes the popup of a failed request. Listeners stay for one request: the next good answer, to
// whatever request, removes them too. Who waits for the end of a request of his own uses its `_onGivenUp`.
constexpr auto EVENT_ERROR_POPUP_CLOSE = "CUSTOM_EVENT_KEY_API_ERROR_POPUP_CLOSE";

}  // namespace talvek::api
