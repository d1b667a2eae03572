/*
 * Listens to touches and leaves short particle bursts along the finger's way: one where it lands,
 * one where it lifts, and others between them once it has gone far enough from the last. Each
 * burst is a child that removes itself, so nothing here keeps track of them.
 */
#include "app/parts/common/ParticleTapTracer.h"

#include "engine/draw/ParticleNode.h"
#include "engine/event/EventDispatcher.h"
#include "engine/event/Touch.h"
#include "engine/scene/Engine.h"

namespace talvek::parts {

namespace {
constexpr float SPACING = 32;
constexpr float SCALE = 0.1f;
constexpr float SECONDS = 0.1f;
}  // namespace

bool ParticleTapTracer::init() {
    if (!SceneNode::init()) return false;
    TouchListener* const listener = TouchListener::create();
    listener->onTouchBegan = [this](Touch* touch, Event*) {
        spawn(touch->location());
        // Without true the listener would get no moves and no end of this touch.
        return true;
    };
    listener->onTouchMoved = [this](Touch* touch, Event*) {
        // Measured from the last burst, not the last event, so slow moves add up.
        if (touch->location().distance(_lastPoint) > SPACING) spawn(touch->location());
    };
    listener->onTouchEnded = [this](Touch* touch, Event*) { spawn(touch->location()); };
    Engine::getInstance()->dispatcher()->add(listener, this);
    return true;
}

void ParticleTapTracer::spawn(const Vec2& point) {
    _lastPoint = point;
    if (ParticleNode* const particle = createParticle()) particle->setWorldPosition(point);
}

ParticleNode* ParticleTapTracer::createParticle() {
    ParticleNode* const particle = ParticleNode::create("2d/common/particle_texture.plist");
    if (!particle) return nullptr;
    addChild(particle);
    particle->setScale(SCALE);
    particle->set("duration", SECONDS);
    particle->setRemoveWhenFinished(true);
    particle->restart();
    return particle;
}

}  // namespace talvek::parts
