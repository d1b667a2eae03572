#pragma once

#include <deque>

#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace talvek {

class EffectSprite3D;

// The dummies of a training ground, shared out among those who train on them.
class TrainingDummies {
public:
    struct Target {
        EffectSprite3D* model = nullptr;
        // It was attacked a moment ago.
        bool busy = false;
        float busyTimer = 0;
        int assigned = 0;

        void occupy(float seconds);
    };

    // At the locator, or at the origin without one.
    void add(SceneNode* parent, const SceneNode* locator);
    // The first with room for one more, who is turned towards it; null when all are taken.
    Target* assign(SceneNode* trainee);
    // The second, or the only one; null without any.
    Target* ofMainCharacter();
    void update(float seconds);

private:
    std::deque<Target> _targets;
};

}  // namespace talvek
