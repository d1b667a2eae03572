#pragma once

#include <cmath>

#include "engine/base/Math.h"
#include "lib/Names.h"

namespace talvek::parts {

// The turn about the vertical axis, in degrees, with which a model looks along the direction.
inline float yawOf(const Vec3& direction) { return toDegrees(std::atan2(direction.x, direction.z)); }

inline Vec3 turnedByYaw(const Vec3& vector, float degrees) { return Mat4::rotationY(degrees).transformVector(vector); }

}  // namespace talvek::parts
