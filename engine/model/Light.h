#pragma once

#include "engine/scene/SceneNode.h"

namespace engine {

// Lights the models of its scene. The first visible one of each kind counts; without any, models stand in white ambient
// light. Colours may be negative or above 1.
class Light : public SceneNode {
public:
    static Light* createAmbient(const Color4F& light);
    // Shines from its own +z, so on a camera it is a head lamp.
    static Light* createDirectional(const Color4F& light);

    void setLight(const Color4F& light) { _light = light; }
    const Color4F& getLight() const { return _light; }
    bool isDirectional() const { return _directional; }

    void onEnter() override;
    void onExit() override;

    // What falls on the models of a scene.
    struct Sum {
        Vec3 ambient{1, 1, 1};
        Vec3 directional;
        // From the models to the light, in the world.
        Vec3 direction{0, 0, 1};
    };
    static Sum sum(const Scene* scene);

private:
    Color4F _light;
    bool _directional = false;
};

}  // namespace engine
