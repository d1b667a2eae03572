/*
 * Listens for touches from `init` on and plays one burst where each begins, using the same node
 * again and hiding it afterwards.
 */
#include "app/parts/animation/AnimationTapReaction.h"

#include "engine/draw/ParticleNode.h"
#include "engine/event/EventDispatcher.h"
#include "engine/event/Touch.h"
#include "engine/scene/Engine.h"

namespace talvek::parts {

bool AnimationTapReaction::init() {
    if (!BuilderPart::init("ccbi/parts/common/TapReaction.ccbi")) return false;
    setVisible(false);
    TouchListener* const listener = TouchListener::create();
    listener->onTouchBegan = [this](Touch* touch, Event*) {
        play(touch->location());
        return true;
    };
    Engine::getInstance()->dispatcher()->add(listener, this);
    return true;
}

void AnimationTapReaction::play(const Vec2& place) {
    // The touch's place is set as a world position, so it doesn't depend on where the parent
    // stands.
    setWorldPosition(place);
    for (const char* member : {"_particle1", "_particle2"}) {
        // Restarting lets a quick second tap begin a fresh burst; a missing member is skipped.
        if (auto* const particles = layout()->getVariableAs<ParticleNode*>(member)) particles->restart();
    }
    runAnimation("TapReaction", [this] { setVisible(false); });
}

}  // namespace talvek::parts
