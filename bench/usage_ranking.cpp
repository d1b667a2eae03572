// A usage ranking from its answer's rows to its first frame, with 1,000 rows beside 20. Fails when the long one takes more
// than twice as long. Run from the project's root. There is no server: it is given its answer directly.
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <ctime>

#include "app/parameter/Stores.h"
#include "app/parts/quest/ranking/UsageRankingList.h"
#include "bench/GrownTables.h"
#include "bench/Screens.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"

using namespace talvek;
using parts::PopupRanking;
namespace master = parameter::master;

namespace {

constexpr float FRAME = 1 / 60.f;
constexpr int ROUNDS = 15, FEW = 20, MANY = 1000, FIGHTERS = 7;
constexpr double MOST_RATIO = 2;

// The ids repeat after seven ranks: rank 1 gets character 100201 with skill 1002011, rank 7 gets
// 100101, and rank 8 is 100201 again.
VariantVector answer(int rows) {
    VariantVector ranking;
    for (int rank = 1; rank <= rows; ++rank) {
        const int characterId = 100101 + rank % FIGHTERS * 100;
        ranking.emplace_back(VariantMap{
            {"characterId", characterId}, {"skillId", characterId * 10 + 1}, {"rank", rank}, {"useRate", 90.0 / rank}});
    }
    return ranking;
}

// Milliseconds of the best round.
double measure(PopupRanking::Type type, int rows) {
    // The answer is made before the clock starts, so the cost of building it is not counted.
    const VariantVector ranking = answer(rows);
    const std::vector<parts::UsageRankingList::Unit> floors{{{}, {}, "2d/quest/skillranking/skillrank_tab_text_5.png", 0}};
    // Fills the list within the call, without waiting for anything. It holds the ranking by
    // reference, which outlives the popups of all rounds.
    const auto fetch = [&](parts::UsageRankingList* list, const master::QuestStageID& floor) {
        list->setData(floor, list->getRankingList(ranking));
    };
    double best = 1e9;
    for (int round = 0; round < ROUNDS; ++round) {
        // Counts processor time, so waiting does not add to the result.
        const std::clock_t start = std::clock();
        auto* const popup = PopupRanking::create(
            type, [&] { return parts::CharaRankingListContainer::create(floors, fetch); },
            [&] { return parts::SkillRankingListContainer::create(floors, fetch); });
        popup->open();
        Engine::getInstance()->frame(FRAME);
        best = std::min(best, 1e3 * double(std::clock() - start) / CLOCKS_PER_SEC);
        // Taking the popup down comes after the time is read, and happens in each round so that
        // popups do not pile up in the scene.
        popup->removeFromParent();
        RefCounted::drain();
    }
    std::printf("%-10s %4d rows %7.2f ms\n", type == PopupRanking::Type::Skill ? "skills" : "characters", rows, best);
    return best;
}

}  // namespace

int main() {
    if (!prepareScreens("usage-ranking")) return 1;
    Engine::getInstance()->replace(Scene::create());
    Engine::getInstance()->frame(FRAME);

    rulesToBuild().build(master::sampleTables());

    double worst = 0;
    for (const auto type : {PopupRanking::Type::Character, PopupRanking::Type::Skill}) {
        const double few = measure(type, FEW);
        // Each type is compared with its own short list: 4 ms for few and 10 ms for many give 2.5.
        // The larger of the two ratios decides.
        worst = std::max(worst, measure(type, MANY) / few);
    }
    std::printf("ratio %.2f\n", worst);
    std::fflush(nullptr);
    // Gives exit code 1 when the ratio is above the limit, otherwise 0. _exit does not flush the
    // output, hence the flush before it.
    _exit(worst > MOST_RATIO);
}
