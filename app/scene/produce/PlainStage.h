#pragma once

#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace talvek::scene {

// The lens and the depth of all stages of a run.
constexpr float FIELD_OF_VIEW = 45, FLAT_DEPTH = 1;

// Where the main character and the camera stand on a ground that has no camera's file.
inline void placeOnPlainStage(SceneNode* model, SceneNode* camera) {
    model->setPosition3D({-150, 0, -30});
    model->setRotation3D({0, -20, 0});
    camera->setPosition3D({-268.8987f, 120.4151f, 537.901f});
    camera->setRotation3D({-2.5855f, -7.0752f, 0});
}

}  // namespace talvek::scene
