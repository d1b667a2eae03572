/*
 * Compares intersections and rotation angles with values worked out by hand, and walks a folder
 * browser through the source tree. Points count as equal within a thousandth, because the results
 * are rounded floats. The browser's test uses relative paths and needs the folder that holds
 * "tests" as its working directory.
 */
#include "lib/Geometry.h"

#include <gtest/gtest.h>

#include "engine/model/Camera.h"
#include "lib/PathFinder.h"

using namespace talvek;

namespace {

void expectNear(const Vec3& point, const Vec3& expected) {
    EXPECT_LT(point.distance(expected), 1e-3f) << point.x << " " << point.y << " " << point.z;
}

}  // namespace

TEST(Geometry, ALineMeetsAPlaneAlsoBeyondItsEnds) {
    const math::Plane ground{{0, 1, 0}, 0};
    Vec3 point(7, 7, 7);
    // Both ends lie at height 2, so the line is parallel to the ground. The result point must keep
    // its old value, which is why it starts at 7 and not at zero.
    EXPECT_FALSE(math::intersectsSegmentPlane(point, {0, 2, 0}, {5, 2, 0}, ground));
    expectNear(point, {7, 7, 7});
    // The line falls by 1 for each unit of x. Its end is still at height 1, so it reaches the
    // ground at x = 2, twice the segment's length.
    EXPECT_TRUE(math::intersectsSegmentPlane(point, {0, 2, 0}, {1, 1, 0}, ground));
    expectNear(point, {2, 0, 0});
}

TEST(Geometry, ALineMeetsTheNearSideOfASphere) {
    // The sphere has radius 1 around the origin. A line goes on beyond b but not back behind a, a
    // start inside the sphere is itself the result, and a miss leaves the point at its default.
    const struct {
        Vec3 a, b;
        bool meets;
        Vec3 point;
    } cases[] = {
        {{0, 0, 5}, {0, 0, 4}, true, {0, 0, 1}},
        {{0, 0, 0.5f}, {0, 0, 9}, true, {0, 0, 0.5f}},
        {{0, 0, 5}, {0, 0, 6}, false, {}},
        {{2, 0, 5}, {2, 0, 0}, false, {}},
    };
    for (const auto& c : cases) {
        Vec3 point;
        EXPECT_EQ(math::intersectsSegmentSphere(point, c.a, c.b, {}, 1), c.meets);
        expectNear(point, c.point);
    }
}

TEST(Geometry, ATouchPointsAtTheGround) {
    Camera* const camera = Camera::create();
    camera->setPerspective(60, 320 / 568.f, 1, 1000);
    camera->setPosition3D({0, 100, 0});
    // From a height of 100 and tilted down by 45 degrees, the ray through the middle of the screen
    // meets the ground 100 ahead, along negative z.
    camera->setRotation3D({-45, 0, 0});
    Vec3 point;
    EXPECT_TRUE(math::intersectsGroundScreenPosition(point, {160, 284}, *camera));
    EXPECT_LT(point.distance({0, 0, -100}), 0.1f);
    const float middle = point.z;
    EXPECT_TRUE(math::intersectsGroundScreenPosition(point, {160, 100}, *camera));
    EXPECT_GT(point.z, middle) << "lower on the screen is nearer";
}

TEST(Geometry, TellsTheAnglesOfARotation) {
    expectNear(math::getRotationFromQuaternion({}), {});
    expectNear(math::getRotationFromQuaternion(Quaternion::fromAxis({1, 0, 0}, 30)), {30, 0, 0});
    expectNear(math::getRotationFromQuaternion(Quaternion::fromAxis({0, 0, 1}, 30)), {0, 0, -30});
    // Rounded up, so that the sine is a little more than 1.
    EXPECT_NEAR(math::getRotationFromQuaternion({0, 0.70710683f, 0, 0.70710683f}).y, 90, 0.1f);
}

TEST(PathFinder, BrowsesFolders) {
    const auto lists = [](const PathFinder& finder, const std::string& name) {
        for (const auto& entry : finder.getEntries())
            if (entry.name == name) return true;
        return false;
    };
    PathFinder finder;
    finder.setCurrentDirectory("tests/lib");
    EXPECT_EQ(finder.getCurrentDirectory(), "tests/lib/");
    EXPECT_TRUE(lists(finder, "GeometryTest.cpp"));
    // Filters add up and need not be whole extensions: ".cp" lets "main.cpp" through. Folders are
    // listed whatever the filters say, or nobody could browse on from here.
    finder.addExtensionFilter(".cp");
    finder.addExtensionFilter(".md");
    finder.setCurrentDirectory("..");
    EXPECT_EQ(finder.getCurrentDirectory(), "tests/");
    EXPECT_TRUE(lists(finder, "main.cpp"));
    EXPECT_TRUE(lists(finder, "lib"));
    EXPECT_FALSE(lists(finder, "TestServer.h"));
    finder.setCurrentDirectory(".");
    EXPECT_TRUE(lists(finder, "main.cpp"));
    finder.setCurrentDirectory("no such folder");
    EXPECT_TRUE(finder.getEntries().empty());
}
