/*
 * Models, motions and cameras are checked by numbers, with no picture drawn. Motions are stepped
 * by hand: `start` loads one, starts it on a model and takes the first tick, and the test then
 * asks bones or nodes for their places, which are worked out when asked for. `loadDescribed`
 * instead writes a small model file from a piece of its description and loads that, for odd input.
 * Loaded data is cached by the engine, so the helpers and the fixture's destructor drop it where a
 * later load must not meet it.
 */
#include <gtest/gtest.h>

#include "engine/base/Random.h"
#include "engine/draw/TextureCache.h"
#include "engine/file/FileUtils.h"
#include "engine/model/Camera.h"
#include "engine/model/Model.h"
#include "engine/model/ModelFile.h"
#include "engine/model/MotionAction.h"
#include "tests/engine/Stage.h"

using namespace engine;

namespace {

constexpr auto BODY = "3d/test/mannequin.c3b";
constexpr auto IDLE = "3d/test/mannequin_idle.c3b";
constexpr auto FALL = "3d/test/mannequin_fall.c3b";
constexpr auto HIT = "3d/test/mannequin_hit.c3b";
// Serves as a model and as a motion: the same file holds the rig and the curves that move it.
constexpr auto CAMERA = "3d/camera/plain_approach.c3b";

// A place that is not a number fails as well, since comparisons with NaN are false.
void expectNear(const Vec3& is, const Vec3& expected, float error = 0.01f) {
    EXPECT_LT(is.distance(expected), error) << is.x << " " << is.y << " " << is.z;
}

// A model that consists of these members of its description.
std::shared_ptr<const ModelData> loadDescribed(std::string description) {
    description = R"({"asset": {"version": "2.0"}, "scenes": [{"nodes": [0]}], )" + description + "}";
    // The text is filled up with spaces to a multiple of four bytes, as binary glTF demands: 101
    // becomes 104, and 104 stays.
    description.resize((description.size() + 3) / 4 * 4, ' ');
    // Five words of four bytes stand before the text, hence the 20 in the total length.
    const uint32_t length = uint32_t(description.size()), head[] = {0x46546c67, 2, length + 20, length, 0x4e4f534a};
    const std::string bytes = std::string(reinterpret_cast<const char*>(head), sizeof head) + description;
    const std::string file = FileUtils::writablePath() + "odd.c3b";
    FileUtils::write(file, bytes.data(), bytes.size());
    // The file name is the same for each description, so cached data would bring back the model of
    // an earlier call.
    ModelData::dropCached();
    return ModelData::load(file);
}

// As the game's own: `step` is replaced whole, and the progress stands still at the end.
class OwnStep : public MotionAction {
public:
    // The first tick counts as zero whatever time it is given. The lower bound for the duration
    // keeps an empty motion from dividing by zero, and the upper bound of 1 holds the last pose,
    // however long the step.
    void step(float seconds) override {
        _elapsed = _firstTick ? 0 : _elapsed + seconds;
        _firstTick = false;
        update(std::min(_elapsed / std::max(_duration, 1e-7f), 1.f));
    }
};

class ModelTest : public testing::Test {
protected:
    ModelTest() {
        FileUtils::setRoots(TEST_PACKAGE, FileUtils::writablePath());
        FileUtils::setSearchPaths({"assets/", ""});
    }
    // Pictures that were loaded without a surface are of no use to tests that draw.
    ~ModelTest() override {
        // Waiting references are let go first; what they still hold would otherwise count as used
        // when the caches are emptied.
        RefCounted::drain();
        Model::dropCachedData();
        TextureCache::dropUnused();
    }

    static RefPtr<OwnStep> start(Model* model, const char* path, float fadeTime) {
        RefPtr<OwnStep> action = make<OwnStep>(Motion::load(path));
        action->setFadeTime(fadeTime);
        action->startWithTarget(model);
        // Uses up the first tick, which `OwnStep` counts as zero, so that a test's next step moves
        // the motion by its full time.
        action->step(0);
        // Only the test holds it.
        RefCounted::drain();
        return action;
    }

    Stage stage;
};

// Bones answer in the space of the model, attached nodes in that of the world: with the model at x
// = 100 the same hand is at 20.5 and at 120.5. Asking twice for one bone gives the same node, and
// an unknown name gives null.
TEST_F(ModelTest, BonesArePosedWithoutAFrameAndApartFromTheScene) {
    const RefPtr<Model> model = Model::create(BODY);
    ASSERT_TRUE(model);
    model->setPosition3D({100, 0, 0});
    Bone* hand = model->skeleton()->bone("_j100");
    expectNear(hand->worldMatrix().translation(), {20.5f, 28, 1});
    EXPECT_EQ(model->attachNode("_j100"), model->attachNode("_j100"));
    expectNear(model->attachNode("_j100")->getWorldPosition3D(), {120.5f, 28, 1});
    EXPECT_FALSE(model->attachNode("nowhere"));

    const auto action = start(model, FALL, 0);
    action->step(10);
    // Flat on its back; the box follows only its bounds node.
    EXPECT_LT(model->skeleton()->bone("_j004")->worldMatrix().translation().y, 20);
    // The head has sunk below 20, yet the box still reaches up to the standing height.
    EXPECT_NEAR(model->worldBox3D().max.y, 87.8f, 1);
    EXPECT_NEAR(model->modelHeight(), 87.82575f, 0.001f);
}

TEST_F(ModelTest, BonesTakeTurnsOfTheirOwnAndForeignTranslations) {
    const RefPtr<Model> model = Model::create(BODY);
    Bone *neck = model->skeleton()->bone("_j003"), *head = model->skeleton()->bone("_j004");
    // No step or frame follows: the head hangs below the neck and has to show the turn as soon as
    // it is asked.
    neck->setPreTransform(Mat4::rotationX(90));
    expectNear(head->worldMatrix().translation(), {0, 46, 3});

    const auto action = start(model, HIT, 0);
    Bone* face = model->skeleton()->bone("_j201");
    face->setTranslatePolicy(2);
    // A picture number, not a place.
    expectNear(face->localMatrix().translation(), {0, 10, 0});
}

TEST_F(ModelTest, MotionsFadeIntoEachOther) {
    const RefPtr<Model> model = Model::create(BODY);
    auto idle = start(model, IDLE, 0.15f);
    // With nothing to fade from, the first motion counts whole at once, in spite of its fade time.
    EXPECT_EQ(idle->weight(), 1);

    // Much longer than the motion itself, whose end must not stop the fade.
    auto hit = start(model, HIT, 2);
    EXPECT_TRUE(hit->isFadingIn());
    hit->step(0.5f);
    // After 0.5 of 2 seconds the new motion has a quarter and the old one the rest. The next steps
    // bring the sum to 2.1, past the end of the fade.
    EXPECT_NEAR(hit->weight(), 0.25f, 1e-4f);
    EXPECT_NEAR(idle->weight(), 0.75f, 1e-4f);
    hit->step(1);
    hit->step(0.6f);
    EXPECT_EQ(idle->weight(), 0);
    EXPECT_FALSE(hit->isFadingIn());

    // A new round of the same motion is no new motion.
    hit->startWithTarget(model);
    hit->step(0);
    EXPECT_EQ(hit->weight(), 1);

    // Once the old one is gone, the new one counts whole, however far it is.
    auto fall = start(model, FALL, 1);
    // `idle` still exists but has weight 0, so `fall` is alone in shaping the pose. It must do so
    // fully although its own fade is at 0.9, and neither a fade out nor its destruction may move
    // the head afterwards.
    hit = nullptr;
    fall->step(0.9f);
    const Vec3 alone = model->skeleton()->bone("_j004")->worldMatrix().translation();
    fall->beginFadeOut();
    fall->step(0);
    expectNear(model->skeleton()->bone("_j004")->worldMatrix().translation(), alone);
    // And its last pose outlives it.
    fall = nullptr;
    expectNear(model->skeleton()->bone("_j004")->worldMatrix().translation(), alone);
}

TEST_F(ModelTest, MotionsKeepTheirPhaseAtAnotherSpeedAndMoveNodesAtOnce) {
    const RefPtr<Model> rig = Model::create(CAMERA);
    ASSERT_TRUE(rig);
    EXPECT_FALSE(rig->skeleton());
    EXPECT_NEAR(rig->fieldOfView("camera"), 30, 0.001f);
    EXPECT_EQ(rig->fieldOfView("nowhere"), 0);

    const auto action = start(rig, CAMERA, 0);
    SceneNode* camera = rig->findNode("camera");
    expectNear(camera->getPosition3D(), {-3, 106, 590});
    action->step(0.5f);
    const Vec3 half = camera->getPosition3D();
    // The duration halves from 1 to 0.5, so the elapsed time has to shrink with it, from 0.5 to
    // 0.25. Left at 0.5 it would mean progress 1, and the camera would jump to its end.
    action->setSpeed(2);
    EXPECT_NEAR(action->getDuration(), 0.5f, 1e-5f);
    action->step(0);
    expectNear(camera->getPosition3D(), half);
    action->step(5);
    expectNear(camera->getPosition3D(), {-3, 99, 521});

    const Motion* motion = action->motion();
    EXPECT_EQ(motion->names(), std::vector<std::string>{"camera"});
    EXPECT_FALSE(motion->curves("nowhere"));
    const auto& translation = motion->curves("camera")->translation;
    EXPECT_EQ(translation->lastKey(), 1);
    // A time before the first key gives the first key's value.
    expectNear(translation->at(-1), {-3, 106, 590});
}

// Whatever a download left behind: null or a model, and never a crash.
TEST_F(ModelTest, DamagedFilesAreRefused) {
    EXPECT_FALSE(Model::create("3d/nowhere.c3b"));
    EXPECT_FALSE(Motion::load("3d/nowhere.c3b"));
    EXPECT_FALSE(Motion::load("3d/loc/loc_s_01.c3b"));

    FileUtils::setMissingFileNotice(false);
    // A fixed seed, so that a failing round comes back in the next run.
    std::mt19937 random(1);
    int refused = 0;
    for (const char* path : {HIT, "3d/test/sword.c3b", BODY}) {
        const ByteBuffer whole = FileUtils::readData(path);
        for (int round = 0; round < 30; ++round) {
            ByteBuffer bytes = whole;
            size_t size = bytes.size();
            // Every third round cuts the file short: round 0 leaves nothing, round 15 half, round
            // 27 nine tenths. That makes ten cuts for each of three files, the 30 refusals asked
            // for at the end.
            if (round % 3 == 0) size = size * round / 30;
            // Digits of the description: offsets, counts and numbers of parts.
            else
                for (int i = 0; i < 6;) {
                    // The search starts behind the 20 bytes of the head. Digits are replaced by
                    // digits, so the length stays right and the description can still be read,
                    // with wrong numbers in it; other bytes are passed over without being counted.
                    uint8_t& byte = bytes.bytes()[randomInt(20, int(std::min<size_t>(size, 9000)) - 1, random)];
                    if (byte < '0' || byte > '9') continue;
                    byte = uint8_t(randomInt('0', '9', random));
                    ++i;
                }
            const std::string file = FileUtils::writablePath() + "damaged" + std::to_string(round) + ".c3b";
            ASSERT_TRUE(FileUtils::write(file, bytes.bytes(), size));
            // The three source files share the names "damaged0" to "damaged29", so data cached
            // under them has to go before each load.
            Model::dropCachedData();
            Model* model = Model::create(file);
            Motion* motion = Motion::load(file);
            refused += !model;
            if (!model || !motion) continue;
            if (auto* action = MotionAction::create(motion)) {
                action->startWithTarget(model);
                action->step(0);
                action->step(0.3f);
            }
            if (model->skeleton()) model->skeleton()->version();
        }
        Motion::dropUnused();
    }
    FileUtils::setMissingFileNotice(true);
    EXPECT_GE(refused, 30);
}

TEST_F(ModelTest, CamerasTakePointsToTheWindowAndBack) {
    auto* camera = Camera::create();
    stage.scene()->addChild(camera);
    // Unmoved and flat: the window's points, with y from the top.
    const Size window = stage.engine->windowSize();
    const Vec2 flat = camera->project({10, 20, 0});
    expectNear(Vec3(flat), {10, window.height - 20, 0});

    camera->setPerspective(40, 0.5f, 5, 1000);
    camera->setPosition3D({50, 80, 300});
    camera->setRotation3D({-10, 20, 0});
    // The point is chosen in the camera's own space: 200 ahead, between the planes at 5 and 1000,
    // and 8 below the axis, which puts it in the lower half of the window.
    const Vec3 point = camera->nodeToWorld().transformPoint(Vec3(12, -8, -200));
    const Vec2 shown = camera->project(point);
    // Depth 0 and 1 give the ends of the ray through the shown point. The cross product of two
    // unit vectors is the sine of their angle, so a tiny one means that the original point lies on
    // this ray.
    const Vec3 near = camera->unproject({shown.x, shown.y, 0}), far = camera->unproject({shown.x, shown.y, 1});
    EXPECT_LT((point - near).normalized().cross((far - near).normalized()).length(), 1e-3f);
    EXPECT_GT(shown.y, window.height / 2);

    EXPECT_TRUE(camera->sees({point, point}));
    const Vec3 behind = camera->nodeToWorld().transformPoint(Vec3(0, 0, 50));
    EXPECT_FALSE(camera->sees({behind, behind}));
    // A point behind the camera is thrown far outside, so that nothing placed there turns up
    // mirrored in the window.
    EXPECT_GT(camera->project(behind).x, window.width * 10);

    // Zero is refused and the old angle stays. A camera without perspective has no angle: it
    // reports 0 and ignores a new one.
    camera->setFieldOfView(0);
    EXPECT_EQ(camera->fieldOfView(), 40);
    camera->setOrthographic(100, 100, 0, 10);
    camera->setFieldOfView(30);
    EXPECT_EQ(camera->fieldOfView(), 0);
}

}  // namespace

TEST_F(ModelTest, OddTreesNeitherHangNorShareTheirNames) {
    // The node is its own child, twice, so following children without a check would not end. The
    // next text nests 100000 arrays, too deep for a reader that calls itself for each, and has to
    // be refused.
    EXPECT_TRUE(loadDescribed(R"("nodes": [{"children": [0, 0]}])"));
    EXPECT_FALSE(loadDescribed(R"("nodes": [{}], "extras": )" + std::string(100000, '[') + std::string(100000, ']')));
    const auto twins = loadDescribed(R"("nodes": [{"children": [1, 2, 3]}, {}, {"name": "a"}, {"name": "a"}])");
    ASSERT_TRUE(twins);
    // Nodes without a name get different ones. Of two equal names the first node keeps it and the
    // second is renamed, so a name leads to one node.
    EXPECT_NE(twins->nodes[0].name, twins->nodes[1].name);
    EXPECT_EQ(twins->nodes[2].name, "a");
    EXPECT_NE(twins->nodes[3].name, "a");
}

TEST_F(ModelTest, APicturesAddressIsDecoded) {
    // Three corners of three floats take 36 bytes, which are 48 characters in base64. The
    // picture's address loses its percent sign escape and is taken relative to the folder of the
    // model file.
    const auto model = loadDescribed(R"("nodes": [{"mesh": 0}],
        "meshes": [{"primitives": [{"attributes": {"POSITION": 0}, "material": 0}]}],
        "accessors": [{"bufferView": 0, "componentType": 5126, "count": 3, "type": "VEC3"}],
        "bufferViews": [{"buffer": 0, "byteLength": 36}],
        "buffers": [{"byteLength": 36, "uri": "data:application/octet-stream;base64,)" +
                                     std::string(48, 'A') + R"("}],
        "materials": [{"pbrMetallicRoughness": {"baseColorTexture": {"index": 0}}}],
        "textures": [{"source": 0}], "images": [{"uri": "a%20b.png"}])");
    ASSERT_TRUE(model);
    ASSERT_EQ(model->nodes.at(0).meshes.size(), 1u);
    EXPECT_EQ(model->nodes[0].meshes[0]->pictures[0], FileUtils::writablePath() + "a b.png");
}
