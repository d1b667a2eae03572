// Ten fighters with running motions: what a frame costs the CPU, beside the bare work of sampling the curves and
// multiplying the matrices by hand.
#include <benchmark/benchmark.h>

#include "engine/draw/Renderer.h"
#include "engine/file/FileUtils.h"
#include "engine/host/GlView.h"
#include "engine/model/Model.h"
#include "engine/model/MotionAction.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"

using namespace engine;

namespace {

// Times animated models at three depths. Posed steps the engine's motions and asks for the
// skinning palettes, ByHand samples the same curves into plain arrays, and Frame runs the engine's
// whole frame with the models in a scene. All three get their models from fighters(), which starts
// the motions directly on them, so each loop has to advance the time itself.
constexpr int FIGHTERS = 10;
constexpr float FRAME = 1 / 60.f;
constexpr auto BODY = "3d/models/chara/ch001001/ch001001.c3b";
constexpr auto IDLE = "3d/anim/battle/ch001001_bt_idle_lp.c3b";
constexpr auto ATTACK = "3d/anim/battle/ch001001_bt_attack.c3b";

void findFiles() {
    FileUtils::setRoots(PACKAGE, "/tmp/talvek-bench");
    FileUtils::setSearchPaths({"assets/", ""});
}

struct Fighter {
    RefPtr<Model> model;
    // entering stays null unless the fighters are made with fading.
    RefPtr<MotionAction> running, entering;
};

std::vector<Fighter> fighters(bool fading) {
    std::vector<Fighter> result(FIGHTERS);
    for (Fighter& fighter : result) {
        fighter.model = Model::create(BODY);
        fighter.running = MotionAction::create(Motion::load(IDLE));
        fighter.running->startWithTarget(fighter.model);
        fighter.running->step(0);
        if (!fading) continue;
        fighter.entering = MotionAction::create(Motion::load(ATTACK));
        // So long that the fade is not over within a run, which keeps both motions at work in
        // every iteration.
        fighter.entering->setFadeTime(1e9f);
        fighter.entering->startWithTarget(fighter.model);
        fighter.entering->step(0);
    }
    return result;
}

// The motion goes on and every palette is made, as for drawing.
void Posed(benchmark::State& state) {
    findFiles();
    // Made before the loop, so loading is not timed. The argument is 0 for one motion and 1 for
    // two.
    const auto all = fighters(state.range(0));
    for (auto _ : state) {
        for (const Fighter& fighter : all) {
            fighter.running->step(FRAME);
            // Starts the idle motion again once it is over; otherwise later iterations would have
            // less to do.
            if (fighter.running->isDone()) fighter.running->startWithTarget(fighter.model);
            if (fighter.entering) fighter.entering->step(FRAME);
            // Nothing is drawn here, so the palettes have to be asked for, mesh by mesh.
            for (Mesh* mesh : fighter.model->meshes()) benchmark::DoNotOptimize(mesh->skin()->palette());
        }
    }
}
BENCHMARK(Posed)->Arg(false)->Arg(true)->Unit(benchmark::kMicrosecond);

// The same poses from the same curves, written down as directly as can be.
void ByHand(benchmark::State& state) {
    findFiles();
    // Has to live as long as the loop: motion and skeleton below point into the first fighter. Its
    // curves and bones serve for all ten.
    const auto all = fighters(false);
    const Motion* motion = all[0].running->motion();
    const Skeleton& skeleton = *all[0].model->skeleton();
    struct Joint {
        const CurveSet* curves;
        int parent;
        Mat4 rest;
    };
    std::vector<Joint> joints;
    for (Bone* bone : skeleton.bones()) {
        // The search covers the joints added so far, so it relies on parents coming before their
        // children in bones(). A bone whose parent is not found keeps -1 and counts as a root.
        int parent = -1;
        for (size_t i = 0; i < joints.size(); ++i)
            if (skeleton.bones()[i] == bone->parent()) parent = int(i);
        joints.push_back({motion->curves(bone->name()), parent, bone->localMatrix()});
    }
    std::vector<Mat4> world(joints.size());
    // Three rows per joint, so joint 2 has entries 6 to 8. The fourth row of an affine matrix is
    // always 0, 0, 0, 1 and need not be kept.
    std::vector<Vec4> palette(joints.size() * 3);
    float t = 0;
    for (auto _ : state) {
        // Runs a little past one second, then starts again at 0.
        t = t > 1 ? 0 : t + FRAME;
        for (int fighter = 0; fighter < FIGHTERS; ++fighter) {
            for (size_t i = 0; i < joints.size(); ++i) {
                const Joint& joint = joints[i];
                Mat4 local = joint.rest;
                if (joint.curves && joint.curves->rotation) {
                    // Without a translation curve the joint keeps the place it has at rest.
                    // Without a rotation curve this block is skipped and the whole rest matrix
                    // stays.
                    const Vec3 place = joint.curves->translation ? joint.curves->translation->at(t) : joint.rest.translation();
                    local = Mat4::rotation(joint.curves->rotation->at(t));
                    // Elements 12 to 14 hold the translation. They are written after the rotation,
                    // which replaces the whole matrix.
                    local.m[12] = place.x, local.m[13] = place.y, local.m[14] = place.z;
                }
                // The parent's matrix is already this frame's, because parents have smaller
                // indices.
                world[i] = joint.parent < 0 ? local : world[joint.parent] * local;
            }
            // Three meshes share the bones.
            for (size_t i = 0; i < joints.size(); ++i) {
                const Mat4 matrix = world[i] * joints[i].rest;
                for (int row = 0; row < 3; ++row) palette[i * 3 + row] = matrix.row(row);
            }
            benchmark::DoNotOptimize(palette.data());
        }
    }
}
BENCHMARK(ByHand)->Unit(benchmark::kMicrosecond);

// Whole frames, drawn into a few pixels. Without a graphics chip the driver's own work on the vertices is in it.
void Frame(benchmark::State& state) {
    findFiles();
    Engine* engine = Engine::getInstance();
    GlView::configure(16, 16, true);
    // Static, so that repeated calls of this function share one view. configure comes first, as it
    // sets what create is to make.
    static GlView* const view = GlView::create("Models");
    if (!view) return state.SkipWithError("no surface to draw on");
    engine->setView(view);
    const auto all = fighters(false);
    Scene* scene = Scene::create();
    for (const Fighter& fighter : all) scene->addChild(fighter.model);
    engine->replace(scene);
    for (auto _ : state) {
        for (const Fighter& fighter : all) fighter.running->step(FRAME);
        engine->frame(FRAME);
        RefCounted::drain();
    }
    // The view outlives this function, but the engine is not left holding it.
    engine->setView(nullptr);
}
BENCHMARK(Frame)->Unit(benchmark::kMicrosecond);

}  // namespace

BENCHMARK_MAIN();
