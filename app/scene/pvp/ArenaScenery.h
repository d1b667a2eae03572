#pragma once

namespace talvek::parts {
class CommonEnergyHeader;
class HomeHeader;
}  // namespace talvek::parts

namespace talvek::scene {

class LayeredScene;

// What the scenes of the arena and of the championship are built of.
namespace arena {

constexpr float FIELD_OF_VIEW = 45, FAR_PLANE = 6000;

void playMusic();
// The camera comes in, and then circles for ever.
void flyIn(LayeredScene& scene);
// Shows the arena points, above what is added later.
parts::CommonEnergyHeader* addEnergyHeader(LayeredScene& scene);
// Leaves only what tells of the player.
void trimHeader(parts::HomeHeader& header);

}  // namespace arena
}  // namespace talvek::scene
