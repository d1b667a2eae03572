#pragma once

#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace talvek::parts {
class ButtonYellow;
class CharacterModel;
}  // namespace talvek::parts

namespace talvek::scene {

// What the lists and details of characters share.

constexpr float CHARACTER_FIELD_OF_VIEW = 45;

// Puts the camera there and turns it, upright, to the target.
void placeCamera(SceneNode* camera, const Vec3& eye, const Vec3& target);
// Where its chest is in the world; false for a model without one.
bool findChest(parts::CharacterModel* model, Vec3& position);
// The button that leads to the runes is locked until the player has come far enough.
void lockUnlessRunesAreOpen(parts::ButtonYellow* button);

}  // namespace talvek::scene
