#pragma once

#include "lib/cc/BuilderNode.h"

// The map of the rainbow's bridge: a layout whose members "1" to "9" are its stages.
namespace talvek::parts {

// The stages before this one are cleared.
void showBridgeStage(BuilderNode* map, int stage);
// From the stage before.
void stepToBridgeStage(BuilderNode* map, int stage);

}  // namespace talvek::parts
