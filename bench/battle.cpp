// Battles of the sample world, undrawn: whole fights of the rules alone, what passive skills add to the wait for a turn, and
// what battles leave in memory. Run from the project's root.
#include <benchmark/benchmark.h>

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/NodeLoaders.h"
#include "app/parts/battle/BattleCharacter.h"
#include "app/scene/battle/Battle.h"
#include "bench/GrownTables.h"
#include "bench/Memory.h"
#include "engine/file/FileUtils.h"
#include "engine/scene/Engine.h"
#include "tests/app/battle/AutoFight.h"

using namespace talvek;
using sample_battle::fighters;
using scene::Battle;

namespace {

constexpr float FRAME = 1 / 60.f;
// Its script has a "GAUGE" function.
constexpr int EAGER_SKILL = 2006014;
const std::vector<int> PARTY{100101, 100201, 100301, 100601}, ENEMIES{300101, 300201, 302801, 300301, 300401};

void prepare() {
    if (!rules().getCharacters().empty()) return;
    FileUtils::setRoots(PACKAGE, "/tmp/talvek-bench");
    FileUtils::setSearchPaths({"assets/", ""});
    rulesToBuild().build(parameter::master::sampleTables());
    register_node_loader();
    player().enabledAutoBattle(true, BattleType::QUEST);
}

void frame() {
    Engine::getInstance()->frame(FRAME);
    RefCounted::drain();
}

void show(Scene* scene) {
    Engine::getInstance()->replace(scene);
    frame();
}

// Up to its first turn.
Battle* open(const sample_battle::Argument& argument) {
    argument->onBattleFinished = [](Battle*) { Engine::getInstance()->replace(Scene::create()); };
    Battle* const battle = make<Battle>();
    battle->setArgument(argument);
    show(battle);
    while (!battle->isInState(Battle::State::WAIT_TURN)) frame();
    return battle;
}

sample_battle::Argument fourAgainstFive() { return sample_battle::create(fighters(PARTY, 30), {fighters(ENEMIES, 30)}); }

// With their set-up. "game_time" is how many times faster than in the game they pass.
void Fights(benchmark::State& state) {
    prepare();
    int seed = 0;
    double turns = 0, seconds = 0;
    for (auto _ : state) {
        randomGenerator().seed(seed++);
        AutoFight game(sample_battle::createRandom());
        while (AutoFight::goesOn(game.playTurn())) continue;
        turns += game.fight.getTurnCount();
        seconds += game.fight.gameTime;
    }
    state.counters["fights"] = {double(seed), benchmark::Counter::kIsRate};
    state.counters["turns"] = {turns, benchmark::Counter::kIsRate};
    state.counters["game_time"] = {seconds, benchmark::Counter::kIsRate};
}
BENCHMARK(Fights)->Iterations(1000)->Unit(benchmark::kMillisecond);

// A frame in which nobody's turn comes, without and with a "GAUGE" passive on every fighter.
void Waiting(benchmark::State& state) {
    prepare();
    const auto argument = fourAgainstFive();
    if (state.range(0))
        for (const auto& side : {argument->party.members, argument->waveList[0].enemies})
            for (const auto& entry : side) entry->skills.push_back({rules().findSkill(EAGER_SKILL), 1, 9});
    Battle* const battle = open(argument);
    for (auto _ : state) {
        for (Battle::Fighter* const fighter : battle->_characters) fighter->_power.gauge = 0;
        frame();
    }
    show(Scene::create());
}
BENCHMARK(Waiting)->Arg(false)->Arg(true)->Unit(benchmark::kMicrosecond);

// Megabytes after 5 and after 50 battles in the scene.
void Memory(benchmark::State& state) {
    prepare();
    int fought = 0;
    for (auto _ : state) {
        const WeakPtr<Battle> battle = open(fourAgainstFive());
        while (battle) frame();
        if (++fought == 5) state.counters["after_5"] = memoryOf(getpid(), "VmRSS");
    }
    state.counters["after_50"] = memoryOf(getpid(), "VmRSS");
}
BENCHMARK(Memory)->Iterations(50)->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
