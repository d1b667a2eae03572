#pragma once

#include <memory>
#include <string>

#include "engine/base/Variant.h"
#include "engine/draw/BlendMode.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"
#include "engine/scene/SceneNode.h"

namespace engine {

// A swarm of small pictures.
class ParticleNode : public SceneNode {
public:
    static ParticleNode* create();
    // From a property list; null when there is none.
    static ParticleNode* create(const std::string& path);

    ParticleNode();
    ~ParticleNode() override;

    // One property, with the names of the property list: texture, blend, max, duration, rate, gravity, radialAccel,
    // tangentialAccel, area, positionType, and with a spread of the same name + "Var" life, angle, speed, startSize,
    // endSize, startColor, endColor, startSpin, endSpin. False for an unknown name.
    bool set(const std::string& name, const VariantValue& value);
    void restart();
    // The living ones end by themselves.
    void stopEmitting();
    void setRemoveWhenFinished(bool remove);
    size_t particleCount() const;

    void onEnter() override;
    void update(float seconds) override;
    void draw(Renderer* renderer, const Mat4& transform, unsigned flags) override;

private:
    struct Swarm;
    std::unique_ptr<Swarm> _swarm;
};

}  // namespace engine
