/*
 * Keeps a list of the lights on stage, which they join on entering and leave on exit, and picks
 * from it the light of a scene. The list holds plain pointers and keeps no light alive.
 */
#include "engine/model/Light.h"

#include <algorithm>
#include <vector>

namespace engine {
namespace {

// Those on stage, in order of their entry.
std::vector<Light*> lights;

}  // namespace

Light* Light::createAmbient(const Color4F& color) {
    Light* light = make<Light>();
    if (light) light->_light = color;
    return light;
}

Light* Light::createDirectional(const Color4F& color) {
    Light* light = createAmbient(color);
    if (light) light->_directional = true;
    return light;
}

void Light::onEnter() {
    SceneNode::onEnter();
    lights.push_back(this);
}

void Light::onExit() {
    lights.erase(std::remove(lights.begin(), lights.end(), this), lights.end());
    SceneNode::onExit();
}

Light::Sum Light::sum(const Scene* scene) {
    Sum sum;
    // The bool of a light serves as the index: 0 ambient, 1 directional. A filled place is not
    // replaced, so the earliest entry wins.
    const Light* found[2] = {};
    for (const Light* light : lights)
        if (!found[light->_directional] && light->getScene() == scene && light->isShown()) found[light->_directional] = light;
    if (!found[false] && !found[true]) return sum;
    const auto color = [](const Light* light) {
        return light ? Vec3(light->_light.r, light->_light.g, light->_light.b) : Vec3();
    };
    // A missing kind counts as black here. With a directional light alone, ambient drops from its
    // default of 1 to 0.
    sum.ambient = color(found[false]);
    sum.directional = color(found[true]);
    if (found[true]) sum.direction = found[true]->nodeToWorld().back().normalized();
    return sum;
}

}  // namespace engine
