/*
 * Computes meeting points of lines with planes and spheres, and angles for turning nodes. A touch
 * becomes a ground point in two steps: the camera turns it into a near and a far point, and the
 * line through them is met with the ground plane.
 */
#include "lib/Geometry.h"

#include <algorithm>
#include <cmath>

#include "engine/model/Camera.h"
#include "engine/scene/Engine.h"

namespace talvek {

namespace {
constexpr math::Plane GROUND{{0, 1, 0}, 0};
}

bool math::intersectsSegmentPlane(Vec3& out, const Vec3& a, const Vec3& b, const Plane& plane) {
    const Vec3 way = b - a;
    const float approach = plane.normal.dot(way);
    // A parallel line would divide by zero. One that lies within the plane counts as no meeting
    // too.
    if (approach == 0) return false;
    out = a + way * ((plane.distance - plane.normal.dot(a)) / approach);
    return true;
}

bool math::intersectsSegmentSphere(Vec3& out, const Vec3& a, const Vec3& b, const Vec3& center, float radius) {
    const Vec3 direction = (b - a).normalized();
    const Vec3 fromCenter = a - center;
    const float along = fromCenter.dot(direction);
    const float outside = fromCenter.dot(fromCenter) - radius * radius;
    if (outside > 0 && along > 0) return false;
    const float root = along * along - outside;
    if (root < 0) return false;
    // The nearer of the two crossings; from inside it lies behind the start, hence the 0. From 5
    // away, straight at a sphere of radius 2: along = -5, outside = 21, root = 4, distance 3.
    out = a + direction * std::max(0.f, -along - std::sqrt(root));
    return true;
}

bool math::intersectsGroundScreenPosition(Vec3& out, const Vec2& screenPosition, const Camera& camera) {
    // The camera counts y from the top.
    const float y = Engine::getInstance()->windowSize().height - screenPosition.y;
    const Vec3 near = camera.unproject({screenPosition.x, y, 0});
    const Vec3 far = camera.unproject({screenPosition.x, y, 1});
    return intersectsSegmentPlane(out, near, far, GROUND);
}

float math::getAngle(const SceneNode* from, const SceneNode* to) {
    const Vec3 way = to->getPosition3D() - from->getPosition3D();
    // 0 degrees looks along z and 90 along x.
    return toDegrees(std::atan2(way.x, way.z));
}

Vec3 math::getRotationFromQuaternion(const Quaternion& q) {
    // Rounding may lead just beyond 1 at a quarter turn.
    const float sine = std::clamp(2 * (q.w * q.y - q.z * q.x), -1.f, 1.f);
    return {toDegrees(std::atan2(2 * (q.y * q.z + q.w * q.x), 1 - 2 * (q.x * q.x + q.y * q.y))), toDegrees(std::asin(sine)),
            -toDegrees(std::atan2(2 * (q.x * q.y + q.w * q.z), 1 - 2 * (q.y * q.y + q.z * q.z)))};
}

}  // namespace talvek
