#pragma once

#include <memory>
#include <vector>

#include "app/3d/CharacterModel.h"

namespace talvek {

// Lets character models stroll about the origin: they walk, stand a while, and greet whom they run into. Its owner calls
// `update` each frame; the models must outlive it.
class RandomWalkOperator {
public:
    struct WalkNode {
        enum State { Walking, Staying, Greeting };
        parts::CharacterModel* model;
        Vec3 destination, velocity;
        State state = Staying;
        // A second.
        float speed = 115;
        // Left to stay or greet.
        float timer = 0;
        bool active = true;

        void setDestination(const Vec3& point);
        // Steps back to the safe distance.
        void avoid(const WalkNode& other);
        bool isReached() const;
        bool isSafeTraffic(const WalkNode& other) const;
    };

    // `range`: how far from the centre they go.
    static std::unique_ptr<RandomWalkOperator> create(const std::vector<parts::CharacterModel*>& models, float range);
    void init(const std::vector<parts::CharacterModel*>& models, float range);
    void update(float seconds);

private:
    void selectState(WalkNode& walker, float seconds);
    void startWalk(WalkNode& walker);
    void stay(WalkNode& walker);
    void greet(WalkNode& walker);
    void walk(WalkNode& walker, float seconds);
    void progressStay(WalkNode& walker, float seconds);
    void searchRoute(WalkNode& walker);
    // The first other one who is too near, or null.
    const WalkNode* findNear(const WalkNode& walker) const;

    std::vector<WalkNode> _walkers;
    Vec3 _center;
    float _range = 0;
};

}  // namespace talvek
