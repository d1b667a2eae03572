/*
 * Steps a small stage through frames of chosen length and compares where the camera and its
 * helpers end up. The fixture puts one camera into the scene; a test sets up a track, shake, push
 * or viewer on it, then runs frames, because motion advances with them. Places are compared by
 * distance, so expected values can be worked out by hand.
 */
#include "lib/cc/graphics/MultiCamera.h"

#include <gtest/gtest.h>

#include <cmath>

#include "lib/cc/graphics/CameraViewer.h"
#include "tests/ExpectedAssertion.h"
#include "tests/engine/Stage.h"
#include "tests/lib/ShippedAssets.h"

using namespace talvek;

namespace {

// Moves for a second.
constexpr auto FILE_NAME = "3d/camera/plain_approach.c3b";

void expectNear(const Vec3& actual, const Vec3& wanted, float tolerance = 0.01f) {
    EXPECT_LT(actual.distance(wanted), tolerance) << actual.x << " " << actual.y << " " << actual.z;
}

class MultiCameraTest : public testing::Test {
protected:
    void SetUp() override {
        camera->setPerspective(60, 0.5f, 50, 40000);
        stage.scene()->addChild(camera);
    }
    const ShippedAssets assets;
    Stage stage;
    const RefPtr<MultiCamera> camera = MultiCamera::create();
};

// The plain track and the rig must lead the camera along the same way. The frames add up to 0.5 +
// 2 * 0.3 = 1.1 seconds, just past the end of the motion.
TEST_F(MultiCameraTest, PlaysATrackWithAndWithoutARig) {
    MultiCamera::Animation* const animation = camera->getAnimation();
    Vec3 places[2][3];
    for (const bool rig : {false, true}) {
        animation->load(FILE_NAME, rig);
        EXPECT_FALSE(animation->isActive() && !rig);
        animation->play("camera", false);
        places[rig][0] = camera->getPosition3D();
        // The first step of a rig's motion has no time of its own to lose.
        stage.frame(0.5f);
        places[rig][1] = camera->getPosition3D();
        EXPECT_FALSE(animation->isDone());
        stage.frames(2, 0.3f);
        places[rig][2] = camera->getPosition3D();
        EXPECT_TRUE(animation->isDone());
        EXPECT_TRUE(animation->isActive());
    }
    // Without this a camera that never moved would pass the comparison below.
    EXPECT_GT(places[0][0].distance(places[0][2]), 10);
    for (int i = 0; i < 3; ++i) expectNear(places[1][i], places[0][i], 0.5f);
    EXPECT_NE(camera->fieldOfView(), 60);

    // Stopped, it leaves the camera to others.
    animation->stop();
    camera->setPosition3D({1, 2, 3});
    stage.frame();
    expectNear(camera->getPosition3D(), {1, 2, 3});
    for (const bool rig : {false, true}) {
        animation->load(FILE_NAME, rig);
        animation->play("unknown", false);
        stage.frame();
        expectNear(camera->getPosition3D(), {1, 2, 3});
    }
}

// Going 300 - 75 = 225 points to the left takes the eye a quarter of a turn around the origin, at
// the same distance.
TEST_F(MultiCameraTest, TheViewerCirclesItsTargetByFinger) {
    camera->setPosition3D({0, 0, 1000});
    MultiCamera::Viewer viewer;
    viewer.setup(camera);
    stage.dispatcher->touch(TouchPhase::Began, 0, {300, 100});
    stage.dispatcher->touch(TouchPhase::Moved, 0, {75, 100});
    viewer.update(0);
    expectNear(viewer.eye(), {1000, 0, 0});

    // A second finger spreads by 100 points.
    stage.dispatcher->touch(TouchPhase::Began, 1, {100, 100});
    // Finger 0 stays in place, so the gap grows from 25 to 125 points and the eye comes from 1000
    // to 400, 6 units a point.
    stage.dispatcher->touch(TouchPhase::Moved, 0, {75, 100});
    stage.dispatcher->touch(TouchPhase::Moved, 1, {200, 100});
    viewer.update(0);
    expectNear(viewer.eye(), {400, 0, 0});
    for (const int finger : {0, 1}) stage.dispatcher->touch(TouchPhase::Cancelled, finger, {});
}

TEST_F(MultiCameraTest, ReportsTheEndOfALoopOnce) {
    MultiCamera::Animation* const animation = camera->getAnimation();
    int ends = 0;
    animation->load(FILE_NAME, true);
    const ExpectedAssertion badInput;
    animation->setOnFinishedCallback([&] { ends = 100; });
    animation->play("camera", true);
    animation->setOnFinishedCallback([&] { ++ends; });
    // 27 frames of 0.1 seconds pass the end of the loop twice and stop at 0.7 in the third round,
    // yet the callback runs once.
    stage.frames(27, 0.1f);
    EXPECT_EQ(ends, 1);
    EXPECT_NEAR(animation->getElapsed(), 0.7f, 0.01f);
    EXPECT_FALSE(animation->isDone());
}

TEST_F(MultiCameraTest, ShakesFromSideToSide) {
    camera->setPosition3D({0, 100, 0});
    MultiCamera::Shake* const shake = camera->getShake();
    shake->set({10, 20, 30}, 0.35f);
    // A tenth of the shake is gone after each frame. The first gives 0.1 + 0.9 * 0.59049 = 0.631
    // of the strength, so x is -6.31; the second gives 0.395 with the sign turned, so x is 3.95.
    const float first = 0.1f + 0.9f * std::pow(0.9f, 5.f), second = 0.1f + 0.9f * std::pow(0.8f, 5.f);
    stage.frame(0.01f);
    expectNear(shake->offset(), {-10 * first, -20 * first, 0});
    expectNear(camera->getWorldPosition3D(), Vec3(0, 100, 0) + shake->offset());
    stage.frame(0.01f);
    expectNear(shake->offset(), {10 * second, 20 * second, 0});
    camera->setShakeEnabled(false);
    expectNear(camera->getWorldPosition3D(), {0, 100, 0});
    camera->setShakeEnabled(true);
    stage.frames(9, 0.01f);
    EXPECT_FALSE(shake->isActive());
    expectNear(camera->getWorldPosition3D(), {0, 100, 0});
}

TEST_F(MultiCameraTest, PushesTowardsAPointAndComesBack) {
    // As a camera motion would.
    camera->onUpdatePosture = [](MultiCamera* c, const Vec3&, const Quaternion&) { c->setPosition3D({0, 0, 200}); };
    camera->getPush()->set({}, 50, 0.2f, 0.3f);
    // The push covers 50 units in 0.2 seconds, stays for 0.3 and returns in 0.2: two frames in,
    // three at 150, two back.
    const float CASES[] = {175, 150, 150, 150, 150, 175, 200, 200};
    for (const float z : CASES) {
        stage.frame(0.1f);
        expectNear(camera->getPosition3D(), {0, 0, z}, 0.1f);
    }
}

TEST_F(MultiCameraTest, RidesOnNodesAndFollowsOtherCameras) {
    const RefPtr<SceneNode> ship = SceneNode::create();
    ship->setPosition3D({100, 0, 0});
    camera->setPosition3D({0, 0, 10});
    camera->follow(ship);
    // A quarter turn about y makes (10, 0, 0) of the offset (0, 0, 10), hence 100 + 10.
    ship->setRotation3D({0, 90, 0});
    expectNear(camera->getWorldPosition3D(), {110, 0, 0});
    camera->followCaptured(ship);
    ship->setPosition3D({});
    expectNear(camera->getWorldPosition3D(), {110, 0, 0});

    const RefPtr<MultiCamera> second = MultiCamera::create();
    // What is taken over is the first camera's own position, not its place in the world, and the
    // second one's push must not change it.
    second->syncSource = camera.get();
    second->getPush()->set({}, 50, 0, 10);
    stage.scene()->addChild(second);
    stage.frame();
    expectNear(second->getPosition3D(), {0, 0, 10});
    EXPECT_EQ(second->fieldOfView(), 60);
}

}  // namespace
