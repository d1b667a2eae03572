/*
 * Works out rectangles, boxes, rotations and 4x4 matrices. A matrix is stored column after column,
 * and products of matrices and of quaternions apply the right-hand factor first. Euler angles are
 * degrees about x, then y, then z with its sign reversed; `fromEuler` and `toEuler` have to agree
 * on that. Zero lengths and singular matrices give a default value where a division by 0 would
 * follow.
 */
#include "engine/base/Math.h"

#include <algorithm>
#include <cstring>
#include <limits>

namespace engine {

namespace {

// Four numbers that the processor adds and multiplies at once.
using Column = float __attribute__((vector_size(4 * sizeof(float))));

// Copied byte by byte, as a vector type may ask for a stricter alignment than an array of floats
// has.
Column columnOf(const Mat4& matrix, int index) {
    Column column;
    std::memcpy(&column, matrix.m + 4 * index, sizeof column);
    return column;
}

// Matrix times vector as a weighted sum of columns, so no single row has to be gathered.
Column mixColumns(const Mat4& matrix, float x, float y, float z, float w) {
    return columnOf(matrix, 0) * x + columnOf(matrix, 1) * y + columnOf(matrix, 2) * z + columnOf(matrix, 3) * w;
}

}  // namespace

namespace {

template <class V>
V normalizedOrZero(const V& v) {
    const float length = v.length();
    return length > 0 ? v / length : V();
}

// The whole turn nearest to `near`.
float unwrapped(float degrees, float near) { return degrees + 360 * std::round((near - degrees) / 360); }

float spread(const Vec3& a, const Vec3& b) { return std::abs(a.x - b.x) + std::abs(a.y - b.y) + std::abs(a.z - b.z); }

// Each axis ends within half a turn of its counterpart: 350 beside 0 becomes 350 - 360 = -10.
Vec3 unwrapped(const Vec3& angles, const Vec3& near) {
    return {unwrapped(angles.x, near.x), unwrapped(angles.y, near.y), unwrapped(angles.z, near.z)};
}

}  // namespace

Vec2 Vec2::normalized() const { return normalizedOrZero(*this); }
Vec3 Vec3::normalized() const { return normalizedOrZero(*this); }
Vec4 Vec4::normalized() const { return normalizedOrZero(*this); }

Rect Rect::united(const Rect& o) const {
    const float x = std::min(minX(), o.minX()), y = std::min(minY(), o.minY());
    return {x, y, std::max(maxX(), o.maxX()) - x, std::max(maxY(), o.maxY()) - y};
}

// Rects that lie apart give size 0, not a negative one: spans 0 to 2 and 5 to 6 give position 5
// and max(0, 2 - 5) = 0.
Rect Rect::intersected(const Rect& o) const {
    const float x = std::max(minX(), o.minX()), y = std::max(minY(), o.minY());
    return {x, y, std::max(0.f, std::min(maxX(), o.maxX()) - x), std::max(0.f, std::min(maxY(), o.maxY()) - y)};
}

// The upright rect around all four moved corners; after a rotation any of them can be the
// outermost.
Rect Rect::transformed(const Mat4& transform) const {
    const Vec2 corners[] = {{minX(), minY()}, {maxX(), minY()}, {minX(), maxY()}, {maxX(), maxY()}};
    // Starts inside out, so that the first corner replaces both limits.
    Vec2 low(std::numeric_limits<float>::max(), std::numeric_limits<float>::max()), high = -low;
    for (const Vec2& corner : corners) {
        const Vec2 p = transform.transformPoint(corner);
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    return {low, Size(high - low)};
}

Box3 Box3::united(const Box3& o) const {
    return {{std::min(min.x, o.min.x), std::min(min.y, o.min.y), std::min(min.z, o.min.z)},
            {std::max(max.x, o.max.x), std::max(max.y, o.max.y), std::max(max.z, o.max.z)}};
}

Box3 Box3::transformed(const Mat4& transform) const {
    const Vec3 first = transform.transformPoint(min);
    Box3 box(first, first);
    for (int i = 1; i < 8; ++i) {
        // The bits of `i` choose the corner: 5 takes the largest x and z and the smallest y.
        // Corner 0 has already started the box.
        const Vec3 p = transform.transformPoint(Vec3(i & 1 ? max.x : min.x, i & 2 ? max.y : min.y, i & 4 ? max.z : min.z));
        box = box.united({p, p});
    }
    return box;
}

Quaternion Quaternion::fromAxis(const Vec3& axis, float degrees) {
    const float half = toRadians(degrees) / 2;
    const Vec3 part = axis.normalized() * std::sin(half);
    return {part.x, part.y, part.z, std::cos(half)};
}

Quaternion Quaternion::fromEuler(const Vec3& degrees) {
    return fromAxis({0, 0, 1}, -degrees.z) * fromAxis({0, 1, 0}, degrees.y) * fromAxis({1, 0, 0}, degrees.x);
}

Vec3 Quaternion::toEuler(const Vec3& near) const {
    const Quaternion q = normalized();
    // The sine of the y angle. Rounding can carry it just past 1, where `asin` would give NaN.
    const float sine = std::clamp(2 * (q.w * q.y - q.z * q.x), -1.f, 1.f);
    if (std::abs(sine) > 0.99999f) {
        // Looking straight along the pole x and z turn alike, so the present z can stay.
        const float sign = sine > 0 ? 1.f : -1.f;
        // Only x + z is fixed here, or x - z at the lower pole. With a sum of 50 and a present z
        // of 20, x becomes 30.
        const float together = toDegrees(2 * std::atan2(q.x, q.w));
        return unwrapped({together - sign * near.z, sign * 90, near.z}, near);
    }
    const Vec3 angles(toDegrees(std::atan2(2 * (q.w * q.x + q.y * q.z), 1 - 2 * (q.x * q.x + q.y * q.y))),
                      toDegrees(std::asin(sine)),
                      -toDegrees(std::atan2(2 * (q.w * q.z + q.x * q.y), 1 - 2 * (q.y * q.y + q.z * q.z))));
    const Vec3 one = unwrapped(angles, near);
    // The same orientation written the other way. `asin` stays within 90 degrees, so a turn of 100
    // about y comes out as 180, 80, 180; this form brings back 0, 100, 0 if that is nearer.
    const Vec3 other = unwrapped({angles.x + 180, 180 - angles.y, angles.z + 180}, near);
    return spread(one, near) <= spread(other, near) ? one : other;
}

Quaternion Quaternion::operator*(const Quaternion& o) const {
    return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y - x * o.z + y * o.w + z * o.x, w * o.z + x * o.y - y * o.x + z * o.w,
            w * o.w - x * o.x - y * o.y - z * o.z};
}

// The product q * v * inverse(q) in two cross products. It holds for unit quaternions only.
Vec3 Quaternion::rotate(const Vec3& v) const {
    const Vec3 axis(x, y, z);
    const Vec3 t = axis.cross(v) * 2;
    return v + t * w + axis.cross(t);
}

Quaternion Quaternion::normalized() const {
    const float length = std::sqrt(x * x + y * y + z * z + w * w);
    return length > 0 ? Quaternion(x / length, y / length, z / length, w / length) : Quaternion();
}

Quaternion Quaternion::slerp(const Quaternion& to, float t) const {
    float cosine = x * to.x + y * to.y + z * to.z + w * to.w;
    // A quaternion and its negative are the same rotation; turning the sign takes the shorter way
    // round.
    const float sign = cosine < 0 ? -1.f : 1.f;
    cosine *= sign;
    float from = 1 - t, other = t;
    // For nearly equal rotations the sine approaches 0, so the plain linear weights stay, and the
    // final normalizing corrects the length.
    if (cosine < 0.9995f) {
        const float angle = std::acos(cosine), sine = std::sin(angle);
        from = std::sin((1 - t) * angle) / sine;
        other = std::sin(t * angle) / sine;
    }
    other *= sign;
    return Quaternion(x * from + to.x * other, y * from + to.y * other, z * from + to.z * other, w * from + to.w * other)
        .normalized();
}

Mat4 Mat4::translation(const Vec3& offset) {
    Mat4 result;
    result.m[12] = offset.x, result.m[13] = offset.y, result.m[14] = offset.z;
    return result;
}

Mat4 Mat4::scale(const Vec3& factors) {
    Mat4 result;
    result.m[0] = factors.x, result.m[5] = factors.y, result.m[10] = factors.z;
    return result;
}

// Expects a unit quaternion; another length would bring in scaling and skew. Each group of four is
// a column, the image of one axis.
Mat4 Mat4::rotation(const Quaternion& q) {
    const float xx = q.x * q.x, yy = q.y * q.y, zz = q.z * q.z, xy = q.x * q.y, xz = q.x * q.z, yz = q.y * q.z;
    const float wx = q.w * q.x, wy = q.w * q.y, wz = q.w * q.z;
    return {{1 - 2 * (yy + zz), 2 * (xy + wz), 2 * (xz - wy), 0, 2 * (xy - wz), 1 - 2 * (xx + zz), 2 * (yz + wx), 0,
             2 * (xz + wy), 2 * (yz - wx), 1 - 2 * (xx + yy), 0, 0, 0, 0, 1}};
}

Mat4 Mat4::rotationX(float degrees) { return rotation(Quaternion::fromAxis({1, 0, 0}, degrees)); }
Mat4 Mat4::rotationY(float degrees) { return rotation(Quaternion::fromAxis({0, 1, 0}, degrees)); }
Mat4 Mat4::rotationZ(float degrees) { return rotation(Quaternion::fromAxis({0, 0, 1}, degrees)); }

Mat4 Mat4::operator*(const Mat4& o) const {
    Mat4 result;
    for (int column = 0; column < 16; column += 4) {
        const Column mixed = mixColumns(*this, o.m[column], o.m[column + 1], o.m[column + 2], o.m[column + 3]);
        std::memcpy(result.m + column, &mixed, sizeof mixed);
    }
    return result;
}

Vec4 Mat4::operator*(const Vec4& v) const {
    const Column mixed = mixColumns(*this, v.x, v.y, v.z, v.w);
    return {mixed[0], mixed[1], mixed[2], mixed[3]};
}

bool Mat4::operator==(const Mat4& o) const { return std::equal(m, m + 16, o.m); }

// Gauss-Jordan elimination: the matrix stands on the left and the identity on the right. The steps
// that turn the left half into the identity turn the right half into the inverse.
Mat4 Mat4::inverted() const {
    // Doubles: a camera far away has large translations beside small scales.
    double a[4][8] = {};
    for (int line = 0; line < 4; ++line) {
        for (int column = 0; column < 4; ++column) a[line][column] = m[column * 4 + line];
        a[line][4 + line] = 1;
    }
    for (int step = 0; step < 4; ++step) {
        // The largest value left in the column becomes the divisor. A matrix that swaps x and y
        // has 0 in its first place and could not be inverted without exchanging lines.
        int pivot = step;
        for (int line = step + 1; line < 4; ++line)
            if (std::abs(a[line][step]) > std::abs(a[pivot][step])) pivot = line;
        // Written as a negation so that NaN ends here too.
        if (!(std::abs(a[pivot][step]) > 1e-30)) return {};
        std::swap(a[step], a[pivot]);
        const double factor = 1 / a[step][step];
        for (double& value : a[step]) value *= factor;
        for (int line = 0; line < 4; ++line) {
            if (line == step) continue;
            // Kept aside because the loop below overwrites this very cell.
            const double share = a[line][step];
            for (int column = 0; column < 8; ++column) a[line][column] -= share * a[step][column];
        }
    }
    Mat4 result;
    for (int line = 0; line < 4; ++line)
        for (int column = 0; column < 4; ++column) result.m[column * 4 + line] = float(a[line][4 + column]);
    return result;
}

Mat4 Mat4::transposed() const {
    Mat4 result;
    // Cell `i` is line i % 4 of column i / 4; cell 1 therefore takes its value from cell 4.
    for (int i = 0; i < 16; ++i) result.m[i] = m[i % 4 * 4 + i / 4];
    return result;
}

// No division by w, so this does not suit a perspective projection.
Vec3 Mat4::transformPoint(const Vec3& p) const { return right() * p.x + up() * p.y + back() * p.z + translation(); }

// Takes z as 0 and drops the resulting z.
Vec2 Mat4::transformPoint(const Vec2& p) const { return {m[0] * p.x + m[4] * p.y + m[12], m[1] * p.x + m[5] * p.y + m[13]}; }

// Leaves the translation out, as directions have no position.
Vec3 Mat4::transformVector(const Vec3& v) const { return right() * v.x + up() * v.y + back() * v.z; }

void Mat4::decompose(Vec3* scale, Quaternion* rotation, Vec3* translation) const {
    if (translation) *translation = this->translation();
    Vec3 lengths(right().length(), up().length(), back().length());
    // A mirrored matrix has left-handed axes, which no rotation can produce. The mirroring goes
    // into the x scale, whichever axis it came from.
    if (right().cross(up()).dot(back()) < 0) lengths.x = -lengths.x;
    if (scale) *scale = lengths;
    if (!rotation) return;
    *rotation = {};
    // An axis of length 0 has no direction, so the rotation keeps its default.
    if (lengths.x == 0 || lengths.y == 0 || lengths.z == 0) return;
    const Vec3 x = right() / lengths.x, y = up() / lengths.y, z = back() / lengths.z;
    // The largest of the four parts is worked out first, which keeps the divisions away from 0.
    const float trace = x.x + y.y + z.z;
    if (trace > 0) {
        // `s` is four times w: the identity has trace 3, so s = 2 * sqrt(4) = 4 and w = 1. The
        // other branches do the same with x, y or z.
        const float s = 2 * std::sqrt(trace + 1);
        *rotation = {(y.z - z.y) / s, (z.x - x.z) / s, (x.y - y.x) / s, s / 4};
    } else if (x.x > y.y && x.x > z.z) {
        const float s = 2 * std::sqrt(1 + x.x - y.y - z.z);
        *rotation = {s / 4, (y.x + x.y) / s, (z.x + x.z) / s, (y.z - z.y) / s};
    } else if (y.y > z.z) {
        const float s = 2 * std::sqrt(1 + y.y - x.x - z.z);
        *rotation = {(y.x + x.y) / s, s / 4, (z.y + y.z) / s, (z.x - x.z) / s};
    } else {
        const float s = 2 * std::sqrt(1 + z.z - x.x - y.y);
        *rotation = {(z.x + x.z) / s, (z.y + y.z) / s, s / 4, (x.y - y.x) / s};
    }
    *rotation = rotation->normalized();
}

}  // namespace engine
