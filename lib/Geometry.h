#pragma once

#include "engine/base/Math.h"
#include "lib/Names.h"

namespace engine {
class Camera;
class SceneNode;
}  // namespace engine

namespace talvek {

// Where lines meet things in space. Without a meeting the result is false and the point stays as it was.
namespace math {

// All points with normal · point = distance.
struct Plane {
    Vec3 normal;
    float distance = 0;
};

// The whole line through a and b counts, not only the part between them.
bool intersectsSegmentPlane(Vec3& out, const Vec3& a, const Vec3& b, const Plane& plane);
// From a towards b and beyond. A start inside the sphere is the meeting point itself.
bool intersectsSegmentSphere(Vec3& out, const Vec3& a, const Vec3& b, const Vec3& center, float radius);
// What a touch points at on the ground, the plane y = 0.
bool intersectsGroundScreenPosition(Vec3& out, const Vec2& screenPosition, const Camera& camera);

// The heading in degrees from one node to another, on the floor.
float getAngle(const SceneNode* from, const SceneNode* to);

// Degrees about x, y and z. The last one counts the other way round.
Vec3 getRotationFromQuaternion(const Quaternion& rotation);

}  // namespace math

}  // namespace talvek
