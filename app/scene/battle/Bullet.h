#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace engine {
class IntervalAction;
}

namespace talvek::parts {
class BattleCharacter;
}

namespace talvek::scene {

class BattleEffects;

// What a script has said of its next bullet: an effect or a model that flies from the performer. It is only a sight; the
// script deals the damage by itself.
struct BattleBullet {
    static constexpr Vec3 DEFAULT_BULLET_OFFSET{0, 100, 0};
    enum Tween { TWEEN_LINEAR, TWEEN_EASE_IN, TWEEN_EASE_OUT, TWEEN_EASE_IN_OUT };

    // A stop before the flight, counted from the one before, as the performer faces.
    struct Stay {
        Vec3 position;
        float moveTime, waitTime;
    };
    // What is fired, and for how long it flies.
    struct Shot {
        std::string file;
        float duration, scale;

        bool isEffect() const { return file.find(".bmb") != std::string::npos; }
    };
    // Where one flight goes. The two offsets turn by the yaws; the second also grows with the target.
    struct Aim {
        Vec3 destination;
        float startYaw, endYaw, endScale;
    };

    // From a bone of the performer to a bone of the target: the reference and the spine unless the script names others.
    Vec3 offset = DEFAULT_BULLET_OFFSET, offsetDst;
    int offsetBase = 1, offsetDstBase = 2;
    bool swapPosition = false;
    std::vector<Stay> stays;

    // Beside, above and along the way; or, if absolute, the point that the way bends to.
    Vec3 curve;
    bool curveAbsolute = false;
    // Whether it turns along a curve.
    bool curveFlag = true;
    float jumpHeight = 0;
    int jumpCount = 0;
    int tween = TWEEN_LINEAR;
    float tweenArg = 2;

    Vec3 rotate;
    std::string anim;
    float animSpeed = 1;
    float lifeTime = 0, fadeOut = 0, fadeIn = 0;
    std::string endParticle;
    // How long before a model's end the effect starts.
    float endParticleLead = 0;
    float endParticleScale = 1;

    void reset() { *this = BattleBullet(); }
    void fire(BattleEffects& effects, parts::BattleCharacter& performer, const Shot& shot, const Aim& aim) const;
    Vec3 getControlPoint(const Vec3& start, const Vec3& end) const;

private:
    // The seconds that it lives may change with it.
    SceneNode* createNode(const Shot& shot, float& seconds) const;
    IntervalAction* createFlight(float seconds, const Vec3& start, const Vec3& end) const;
    Action* createEndParticle(BattleEffects& effects, parts::BattleCharacter& performer, SceneNode* node) const;
};

}  // namespace talvek::scene
