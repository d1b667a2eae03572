// The home screen at rest and undrawn, beside an empty scene: the time of a frame, and what it builds and reads. Fails when
// a frame makes a label or reads a file. Run from the project's root. There is no server: it is given its banners directly.
#include <unistd.h>

#include <cstdio>
#include <ctime>
#include <fstream>

#include "app/parameter/Stores.h"
#include "app/parts/home/HomeHeader.h"
#include "app/scene/home/Home.h"
#include "bench/GrownTables.h"
#include "bench/Screens.h"
#include "engine/scene/Engine.h"
#include "engine/text/Label.h"
#include "lib/UnixTime.h"

using namespace talvek;

namespace {

constexpr float FRAME = 1 / 60.f;
// Each long enough for all banners to pass.
constexpr int WARM_FRAMES = 2400, FRAMES = 2400;
constexpr int64_t IN_THE_SAMPLES_TERM = 1800000000;

void pass(int frames) {
    for (int frame = 0; frame < frames; ++frame) {
        Engine::getInstance()->frame(FRAME);
        RefCounted::drain();
    }
}

// Of this thread. Asking is one of them.
long countReads() {
    std::ifstream io("/proc/thread-self/io");
    std::string key;
    for (long value = 0; io >> key >> value;)
        if (key == "syscr:") return value;
    return 0;
}

// Marks the labels that it meets, and counts those without a mark.
int countNewLabels(SceneNode* node) {
    const bool isNew = dynamic_cast<Label*>(node) && !node->getUserData();
    if (isNew) node->setUserData(node);
    int count = isNew;
    for (SceneNode* const child : node->getChildren()) count += countNewLabels(child);
    return count;
}

// Whether it was at rest.
bool measure(const char* name, Scene* scene) {
    Engine::getInstance()->replace(scene);
    pass(WARM_FRAMES);
    const int labels = countNewLabels(scene);
    int newLabels = 0;
    const long readsBefore = countReads();
    std::clock_t ticks = 0;
    for (int frame = 0; frame < FRAMES; ++frame) {
        const std::clock_t start = std::clock();
        pass(1);
        ticks += std::clock() - start;
        newLabels += countNewLabels(scene);
    }
    const long reads = countReads() - readsBefore - 1;
    std::printf("%-12s %7.1f us a frame, %d labels, %d new ones, %ld reads in %d frames\n", name,
                1e6 * double(ticks) / CLOCKS_PER_SEC / FRAMES, labels, newLabels, reads, FRAMES);
    return newLabels == 0 && reads == 0;
}

Scene* createHome() {
    auto* const home = make<scene::Home>();
    std::vector<parameter::user::HomeBanner> banners;
    for (const int bannerId : {10, 20, 30, 40, 50, 60}) banners.emplace_back(VariantMap{{"bannerId", bannerId}});
    home->getHeader()->setBannerData(banners);
    home->getHeader()->setBannerAutoScroll(true);
    return home;
}

}  // namespace

int main() {
    if (!prepareScreens("home")) return 1;
    rulesToBuild().build(parameter::master::sampleTables());
    UnixTime::getInstance()->initWithUnixTime(IN_THE_SAMPLES_TERM);

    measure("empty scene", Scene::create());
    const bool isAtRest = measure("home", createHome());
    std::fflush(nullptr);
    _exit(!isAtRest);
}
