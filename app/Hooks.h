#pragma once

namespace talvek {

struct Settings;

// Gives each key and address to whoever uses it. At launch, first of all.
void applySettings(const Settings& settings);

// The lower rooms declare what they need of the screens; here they get it. At launch, before the first request.
void connectRooms();

}  // namespace talvek
