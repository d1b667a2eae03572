// The championship's ranking from its answer to its first frame, with 1,000 rows beside 20. Fails when the long one takes more
// than twice as long. Run from the project's root. There is no server: it is given its answer directly.
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <ctime>

#include "app/parameter/Stores.h"
#include "app/parts/championship/ChampionshipRanking.h"
#include "bench/GrownTables.h"
#include "bench/Screens.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "lib/Api/Api.h"

using namespace talvek;
using parts::ChampionshipRanking;
namespace master = parameter::master;

namespace {

constexpr float FRAME = 1 / 60.f;
constexpr int ROUNDS = 15, FEW = 20, MANY = 1000, FIGHTERS = 7, EVENT = 40;
constexpr double MOST_RATIO = 2;

VariantMap answer(int rows) {
    VariantVector ranking;
    for (int rank = 1; rank <= rows; ++rank) {
        const VariantMap leader{{"ci", 100101 + rank % FIGHTERS * 100}, {"rt", 3}};
        ranking.emplace_back(
            VariantMap{{"un", "미나"}, {"bp", 5000 - rank}, {"pRank", rank}, {"ui", rank}, {"ul", 9}, {"lpc", leader}});
    }
    return {{"prl", std::move(ranking)}};
}

// Milliseconds of the best round.
double measure(int rows) {
    const VariantMap list = answer(rows);
    // It is over, so that the ranking opens with its top list.
    master::Event event;
    event.eventId = EVENT;
    double best = 1e9;
    for (int round = 0; round < ROUNDS; ++round) {
        const std::clock_t start = std::clock();
        auto* const ranking = ChampionshipRanking::create();
        ranking->event = &event;
        Engine::getInstance()->runningScene()->addChild(ranking);
        ranking->setUserList(ChampionshipRanking::Mode::Top, list);
        Engine::getInstance()->frame(FRAME);
        best = std::min(best, 1e3 * double(std::clock() - start) / CLOCKS_PER_SEC);
        ranking->removeFromParent();
        RefCounted::drain();
    }
    std::printf("%4d rows %7.2f ms\n", rows, best);
    return best;
}

}  // namespace

int main() {
    if (!prepareScreens("championship-ranking")) return 1;
    Engine::getInstance()->replace(Scene::create());
    Engine::getInstance()->frame(FRAME);

    rulesToBuild().build(master::sampleTables());

    // Its own request goes nowhere.
    Api::getInstance()->_cipherKey = Api::getInstance()->_cipherIV = "0123456789012345";

    const double few = measure(FEW);
    const double ratio = measure(MANY) / few;
    std::printf("ratio %.2f\n", ratio);
    std::fflush(nullptr);
    _exit(ratio > MOST_RATIO);
}
