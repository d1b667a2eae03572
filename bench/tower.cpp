// A frame of the tower's map at rest with its 100 floors, beside the same map with only the floors in sight. Undrawn, so
// that no cost of drawing hides the difference. Run from the project's root.
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <ctime>

#include "app/parameter/Stores.h"
#include "app/parts/tower/TowerMap.h"
#include "bench/GrownTables.h"
#include "bench/Screens.h"
#include "engine/base/Text.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "lib/UnixTime.h"

using namespace talvek;
namespace tower = parameter::tower;

namespace {

constexpr float FRAME = 1 / 60.f;
constexpr int ROUNDS = 7, FRAMES = 20000;
constexpr int64_t IN_THE_SAMPLES_TERM = 1800000000;

// Microseconds in the best round.
double measureFrame(parts::TowerMap* map) {
    std::clock_t best = 0;
    for (int round = 0; round < ROUNDS; ++round) {
        const std::clock_t start = std::clock();
        for (int frame = 0; frame < FRAMES; ++frame) {
            map->followScroll();
            Engine::getInstance()->frame(FRAME);
            RefCounted::drain();
        }
        best = round == 0 ? std::clock() - start : std::min(best, std::clock() - start);
    }
    return 1e6 * double(best) / CLOCKS_PER_SEC / FRAMES;
}

// The map must not scroll afterwards. Tells how many are left.
int removeHiddenFloors(parts::TowerMap* map) {
    int left = 0;
    for (int layer = 1; layer <= tower::LAYER_COUNT; ++layer) {
        const auto* const layerNode = map->layout()->getVariableAs<BuilderNode*>(std::to_string(layer).c_str());
        for (int floor = 1; floor <= tower::FLOORS_PER_LAYER; ++floor) {
            SceneNode* const location = layerNode->getVariable(format("loc%d", floor).c_str());
            if ((*location->getChildren().begin())->isVisible())
                ++left;
            else
                location->removeAllChildren();
        }
    }
    return left;
}

}  // namespace

int main() {
    if (!prepareScreens("tower")) return 1;
    rulesToBuild().build(parameter::master::sampleTables());
    UnixTime::getInstance()->initWithUnixTime(IN_THE_SAMPLES_TERM);

    const auto quests = tower::Quest::createRunning();
    quests.front()->updateProgress();
    Scene* const scene = Scene::create();
    auto* const map = parts::TowerMap::create();
    scene->addChild(map);
    Engine::getInstance()->replace(scene);
    Engine::getInstance()->frame(FRAME);
    map->showQuest(*quests.front(), false);

    const double whole = measureFrame(map);
    const int seen = removeHiddenFloors(map);
    const double few = measureFrame(map);
    std::printf("100 floors %.2f us a frame, the %d in sight %.2f us: %.2f times (target 1.5)\n", whole, seen, few, whole / few);
    std::fflush(nullptr);
    _exit(0);
}
