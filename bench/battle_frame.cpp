// A whole frame of a battle of four against five on auto play, undrawn, beside the bare posing of the same nine models.
#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>

#include "app/3d/CharacterModel.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/NodeLoaders.h"
#include "app/parts/battle/BattleCharacter.h"
#include "app/scene/Arguments.h"
#include "app/scene/battle/Battle.h"
#include "engine/base/Random.h"
#include "engine/file/FileUtils.h"
#include "engine/host/GlView.h"
#include "engine/model/Mesh.h"
#include "engine/model/MotionAction.h"
#include "engine/model/Skeleton.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scheduler.h"
#include "lib/cc/graphics/EffectSprite3D.h"
#include "lib/cc/json/Json.h"

using namespace talvek;
using scene::Battle;

namespace {

constexpr float FRAME = 1 / 30.f;
constexpr int LEVEL = 40;
// At 30 frames a second this is 30 seconds of the fight, over before anything is timed.
constexpr int WARM_UP_FRAMES = 900;

// Run from the project's folder.
void loadWorld() {
    FileUtils::setRoots(PACKAGE, "/tmp/talvek-bench");
    FileUtils::setSearchPaths({"assets/", ""});
    // Nothing is drawn on it, but without a surface no effect keeps its picture, and each would read it anew.
    GlView::configure(16, 16, true);
    GlView::create("Battle");
    parameter::master::Data::Tables tables;
    for (const auto& entry : std::filesystem::directory_iterator("sample/tables")) {
        std::ifstream file(entry.path());
        // The file's name without its extension is the table's key.
        tables[entry.path().stem()] = Json::valueFromStr(std::string((std::istreambuf_iterator<char>(file)), {}).c_str());
    }
    rulesToBuild().build(std::move(tables));
    register_node_loader();
    Bishamon::getInstance()->init();
}

Battle::Entries entries(std::initializer_list<int> ids) {
    Battle::Entries list;
    for (const int id : ids) {
        // The fighters are made from the rules and do not come from the player's own list, so they
        // are alike in every run.
        const parameter::user::BattleCharacter record(rules().findCharacterById(id), LEVEL);
        list.push_back(std::make_shared<Battle::EntryCharacter>(record));
    }
    return list;
}

// What drawing would ask of a model.
void makePalettes(const Model& body) {
    // Nothing is drawn, so nothing else here would use the palettes; `DoNotOptimize` keeps the
    // compiler from dropping the work. Every mesh must have a skin.
    for (Mesh* const mesh : body.meshes()) benchmark::DoNotOptimize(mesh->skin()->palette());
}

// Nobody falls, so the fight goes on.
void frame(Battle& battle, bool isVisited = true) {
    // The scheduler alone moves the fight on without walking the scene, so the difference between
    // the two branches is the cost of the visit.
    if (isVisited)
        Engine::getInstance()->frame(FRAME);
    else
        Engine::getInstance()->scheduler()->update(FRAME);
    // Objects left to the pool are released here, as they would otherwise pile up over thousands
    // of frames.
    RefCounted::drain();
    for (parts::BattleCharacter* const fighter : battle._characters) {
        // Health is refilled after each frame, so damage never adds up from one frame to the next.
        fighter->_power.hp = fighter->_power.hpMax;
        makePalettes(*fighter->getModel()->getModel());
    }
}

// The first call loads the world and warms the battle up; later ones return the same battle where
// it stands. The library may call a benchmark several times to find its number of iterations, so
// this must not begin anew each time.
Battle& runningBattle() {
    if (Battle::s_Instance) return *Battle::s_Instance;
    loadWorld();
    // Seeded before the battle is made, so that chance falls out the same way in each run of the
    // program.
    randomGenerator().seed(1);
    auto* const argument = scene::createArgument<Battle::Argument>();
    argument->downloadAssets = false;
    argument->onBattleFinished = [](Battle*) {};
    argument->party.members = entries({100101, 100201, 100301, 100501});
    Battle::Wave& wave = argument->waveList.emplace_back();
    wave.enemies = entries({300101, 300201, 300301, 300401, 300501});
    wave.background = "3d/models/bg/bg_qst01/bg_qst01_wave01_01.c3b";
    // Without auto play the fight would stop at the first turn that waits for the player. The
    // setting goes by type of battle, so it is taken from the argument.
    player().enabledAutoBattle(true, argument->battleType);
    Battle* const battle = make<Battle>();
    // The argument has to be in place before the engine shows the scene.
    battle->setArgument(argument);
    Engine::getInstance()->replace(battle);
    // These frames are visited too, so what is set up on a first visit is done before the timing.
    for (int i = 0; i < WARM_UP_FRAMES; ++i) frame(*battle);
    return *battle;
}

// With 1 the scene is also visited, and its commands for drawing are collected.
void WholeFrame(benchmark::State& state) {
    // Fetched before the loop, so loading and warming up are not timed.
    Battle& battle = runningBattle();
    const int turns = battle.getTurnCount();
    for (auto _ : state) frame(battle, state.range(0));
    // The battle is shared and its count goes on, so only the turns of this measurement are
    // reported. They tell how much fighting the timed frames held.
    state.counters["turns"] = battle.getTurnCount() - turns;
}
BENCHMARK(WholeFrame)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

// Loads a second set of the nine models and plays each one's idle motion, with no battle,
// scheduler or scene around it. The battle only supplies the paths and stands still meanwhile.
void OnlyPosed(benchmark::State& state) {
    std::vector<std::pair<RefPtr<Model>, RefPtr<MotionAction>>> models;
    for (const parts::BattleCharacter* const fighter : runningBattle()._characters) {
        const parts::CharacterModel& model = *fighter->getModel();
        auto& [body, idle] = models.emplace_back(
            Model::create(model.getModel()->getModelPath()),
            MotionAction::create(Motion::load(model.getCharacterFilePath("3d/anim/battle/%s_bt_idle_lp.c3b"))));
        // An action needs its target before the first `step`.
        idle->startWithTarget(body);
    }
    for (auto _ : state) {
        for (const auto& [body, idle] : models) {
            idle->step(FRAME);
            // The motion begins again at its end; otherwise later rounds would time models that no
            // longer move.
            if (idle->isDone()) idle->startWithTarget(body);
            makePalettes(*body);
        }
    }
}
BENCHMARK(OnlyPosed)->Unit(benchmark::kMicrosecond);

}  // namespace

BENCHMARK_MAIN();
