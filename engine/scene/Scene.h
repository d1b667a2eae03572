#pragma once

#include "engine/scene/SceneNode.h"

namespace engine {

class Camera;

// The root of what runs: a node of window size. It can be built and filled long before it runs.
class Scene : public SceneNode {
public:
    static Scene* create();
    bool init() override;

    // The camera nodes on stage in this scene; they enter and leave their names themselves.
    const std::vector<Camera*>& cameras() const { return _cameras; }
    void addCamera(Camera* camera);
    void removeCamera(Camera* camera);

private:
    Scene* asScene() override { return this; }

    std::vector<Camera*> _cameras;
};

}  // namespace engine
