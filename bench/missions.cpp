// The board of missions from its making to its first frame, with 500 rows beside 20. Fails when the long list takes more than
// twice as long. Run from the project's root. There is no server: it is given its answer directly.
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <ctime>

#include "app/parameter/Stores.h"
#include "app/parts/mission/PopupMissionList.h"
#include "bench/GrownTables.h"
#include "bench/Screens.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"

using namespace talvek;

namespace {

// Measures how the cost of opening the mission popup grows with its list. For each size, measure
// builds the tables, then repeatedly makes an answer from them, opens the popup with it and runs
// one frame. buildTables has to come before answer, which looks everything up in rules(). The
// ratio of the two best times decides the exit code.
constexpr float FRAME = 1 / 60.f;
constexpr int ROUNDS = 15, GROUP = 1, REWARD = 10005, QUOTA = 10;
constexpr double MOST_RATIO = 2;

void buildTables(int rows) {
    auto tables = parameter::master::sampleTables();
    VariantVector missions;
    for (int id = 1; id <= rows; ++id)
        missions.emplace_back(VariantMap{{"basicMissionId", id},
                                         {"basicMissionGroupId", GROUP},
                                         {"displayId", rows - id},
                                         {"missionTitle", "미션"},
                                         {"description", ""},
                                         {"rewardGroupId", REWARD},
                                         {"quota", QUOTA}});
    tables["mBasicMission"] = std::move(missions);
    rulesToBuild().build(std::move(tables));
}

parts::PopupMissionList::Groups answer() {
    parts::PopupMissionList::Groups groups;
    auto& group = *groups.emplace_back(std::make_unique<parameter::BasicMissionGroup>());
    group.master = rules().findBasicMissionGroup(GROUP);
    for (const auto* const mission : rules().getBasicMissionPtrList(GROUP)) {
        // Spreads the counts over 0 to 10: mission 10 has reached the quota, mission 11 is back at
        // 0.
        const int count = mission->basicMissionId % (QUOTA + 1);
        group.missions.push_back({mission, count, count == QUOTA, false});
    }
    return groups;
}

// Milliseconds of the best round.
double measure(int rows) {
    buildTables(rows);
    double best = 1e9;
    for (int round = 0; round < ROUNDS; ++round) {
        // The popup takes the groups by move, so each round needs new ones; they are made before
        // the clock is read.
        auto groups = answer();
        // Processor time of the process, so time spent waiting does not count.
        const std::clock_t start = std::clock();
        auto* const popup = make<parts::PopupMissionList>();
        popup->reserveOpenBasicMissionGroupId(GROUP);
        popup->open();
        popup->showList(std::move(groups));
        Engine::getInstance()->frame(FRAME);
        // Keeps the shortest round, as disturbances by other work mostly make a round longer.
        best = std::min(best, 1e3 * double(std::clock() - start) / CLOCKS_PER_SEC);
        // Clears the popup away outside the measured time, before the next round adds its own.
        popup->removeFromParent();
        RefCounted::drain();
    }
    std::printf("%3d rows %7.2f ms\n", rows, best);
    return best;
}

}  // namespace

int main() {
    if (!prepareScreens("missions")) return 1;
    Engine::getInstance()->replace(Scene::create());
    Engine::getInstance()->frame(FRAME);

    const double few = measure(20);
    const double ratio = measure(500) / few;
    std::printf("ratio %.2f\n", ratio);
    std::fflush(nullptr);
    // _exit does not flush the streams, hence the fflush before it. The result is 1 above the
    // ratio: 6 ms against 9 ms gives 1.5 and passes.
    _exit(ratio > MOST_RATIO);
}
