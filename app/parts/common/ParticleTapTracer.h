#pragma once

#include "app/parts/BuilderPart.h"

namespace engine {
class ParticleNode;
}

namespace talvek::parts {

// Sparks where a finger touches the screen and along its way. Whatever lies below gets the touches too.
class ParticleTapTracer : public BuilderPart {
public:
    static ParticleTapTracer* create() { return make<ParticleTapTracer>(); }
    bool init() override;
    // A burst that ends by itself. Null without its file.
    ParticleNode* createParticle();

private:
    void spawn(const Vec2& point);

    Vec2 _lastPoint;
};

}  // namespace talvek::parts
