/*
 * Sizes a scene to the window at `init` and lists its cameras by plain pointers, which do not keep
 * them alive.
 */
#include "engine/scene/Scene.h"

#include <algorithm>

#include "engine/scene/Engine.h"

namespace engine {

Scene* Scene::create() { return make<Scene>(); }

bool Scene::init() {
    if (!SceneNode::init()) return false;
    setContentSize(Engine::getInstance()->windowSize());
    return true;
}

void Scene::addCamera(Camera* camera) {
    // Listed once at most, however often it is added.
    if (std::find(_cameras.begin(), _cameras.end(), camera) == _cameras.end()) _cameras.push_back(camera);
}

void Scene::removeCamera(Camera* camera) {
    _cameras.erase(std::remove(_cameras.begin(), _cameras.end(), camera), _cameras.end());
}

}  // namespace engine
