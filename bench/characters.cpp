// Character models: a frame of ten with faces, shadows and outlines beside posing ten bare models, both undrawn; and the
// second model of a character beside the first.
#include <benchmark/benchmark.h>

#include "app/3d/CharacterModel.h"
#include "engine/draw/TextureCache.h"
#include "engine/file/FileUtils.h"
#include "engine/host/GlView.h"
#include "engine/model/MotionAction.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "lib/cc/graphics/EffectSprite3D.h"

using namespace talvek;
using parts::CharacterModel;

namespace {

constexpr int FIGHTERS = 10;
constexpr float FRAME = 1 / 60.f;
constexpr auto BODY = "3d/models/chara/ch001001/ch001001.c3b";
constexpr auto IDLE = "3d/anim/battle/ch001001_bt_idle_lp.c3b";

// Shaders and pictures need a surface, although nothing is drawn on it.
bool prepare(benchmark::State& state) {
    FileUtils::setRoots(PACKAGE, "/tmp/talvek-bench");
    FileUtils::setSearchPaths({"assets/", ""});
    GlView::configure(16, 16, true);
    // Made once for the whole run and shared by all benchmarks. A failure is kept as well: the
    // pointer stays null, and each later benchmark is skipped in its turn.
    static GlView* const view = GlView::create("Characters");
    if (!view) state.SkipWithError("no surface");
    return view;
}

CharacterModel* createFighter() {
    CharacterModel* const fighter = CharacterModel::create();
    fighter->load(BODY);
    fighter->animateBasic(parts::AnimBattleDefault);
    return fighter;
}

// Asks for the palette of every mesh and keeps the compiler from dropping the result. The bare
// models and the full characters both go through here, so that their figures include the same
// work. Every mesh must have a skin.
void makePalettes(const Model& model) {
    for (Mesh* mesh : model.meshes()) benchmark::DoNotOptimize(mesh->skin()->palette());
}

void TenBareModels(benchmark::State& state) {
    if (!prepare(state)) return;
    // The pairs hold references, so models and motions live until the benchmark ends.
    std::vector<std::pair<RefPtr<Model>, RefPtr<MotionAction>>> all;
    for (int i = 0; i < FIGHTERS; ++i) {
        const auto& [model, motion] = all.emplace_back(Model::create(BODY), MotionAction::create(Motion::load(IDLE)));
        motion->startWithTarget(model);
    }
    for (auto _ : state) {
        for (const auto& [model, motion] : all) {
            motion->step(FRAME);
            // Starts a finished motion over, so that the models keep moving however many
            // iterations are run.
            if (motion->isDone()) motion->startWithTarget(model);
            makePalettes(*model);
        }
    }
}
BENCHMARK(TenBareModels)->Unit(benchmark::kMicrosecond);

// In a fight each also holds its weapons and watches its neighbour.
void TenCharacters(benchmark::State& state, bool inFight) {
    if (!prepare(state)) return;
    Scene* const scene = Scene::create();
    std::vector<CharacterModel*> all;
    for (int i = 0; i < FIGHTERS; ++i) {
        CharacterModel* const fighter = createFighter();
        fighter->setPositionX(100.f * i);
        if (!inFight) fighter->clearAttachModels();
        // This has to come before the fighter joins the list, as back() is then still its
        // neighbour. The first has none to watch.
        if (inFight && !all.empty()) fighter->watch(all.back());
        scene->addChild(all.emplace_back(fighter));
    }
    Engine::getInstance()->replace(scene);
    for (auto _ : state) {
        // The frame and the drain are both timed, and the palettes are asked for after the frame
        // has moved the fighters on.
        Engine::getInstance()->frame(FRAME);
        for (CharacterModel* fighter : all) makePalettes(*fighter->getModel());
        RefCounted::drain();
    }
    // Puts an empty scene in place of the fighters and runs a frame with it, so that the next
    // benchmark doesn't start with them on the stage.
    Engine::getInstance()->replace(Scene::create());
    Engine::getInstance()->frame(FRAME);
}
BENCHMARK_CAPTURE(TenCharacters, Plain, false)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(TenCharacters, InFight, true)->Unit(benchmark::kMicrosecond);

void Load(benchmark::State& state, bool isFirst) {
    if (!prepare(state)) return;
    // One fighter is made before the timing. It fills the caches for the second case, and in both
    // cases whatever is set up only once and lies outside the caches dropped below is already
    // done.
    createFighter();
    for (auto _ : state) {
        state.PauseTiming();
        // Lets go of the fighter of the round before, outside the timing. It must precede the
        // dropping, since dropUnused() is meant for what nobody holds any more.
        RefCounted::drain();
        if (isFirst) {
            Model::dropCachedData();
            Motion::dropUnused();
            TextureCache::dropUnused();
        }
        state.ResumeTiming();
        benchmark::DoNotOptimize(createFighter());
    }
}
BENCHMARK_CAPTURE(Load, First, true)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Load, Second, false)->Unit(benchmark::kMicrosecond);

}  // namespace

BENCHMARK_MAIN();
