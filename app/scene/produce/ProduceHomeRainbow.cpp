#include "app/scene/produce/ProduceHome.h"

namespace talvek::scene {

// Planned: the rainbow's button, its bridge and the conversion of points.
void ProduceHome::setRainbowView() {}

}  // namespace talvek::scene
