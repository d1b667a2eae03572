#pragma once

namespace talvek {

// At the first launch of a new version: removes what older ones have left on the device.
void AppVersionConv();

}  // namespace talvek
