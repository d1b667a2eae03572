/*
 * Defines the shared pointer through which the produce steps are reached.
 */
#include "app/scene/ProduceSteps.h"

namespace talvek::scene {

ProduceSteps* ProduceSteps::s_instance = nullptr;

}  // namespace talvek::scene
