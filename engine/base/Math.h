/*
 * Supplies the value types for 2D and 3D geometry: vectors, sizes, rectangles, boxes, rotations
 * and matrices. Plain operators work component by component and return new values, and the
 * compound ones assign the result of the plain ones. A Mat4 carries points and directions into
 * another space, while Rect and Box3 take one to be moved as a whole. A Quaternion holds a
 * rotation alone; Mat4 can be built from it and can be decomposed into scale, rotation and
 * translation again.
 */
#pragma once

#include <cmath>

namespace engine {

// Plain structs of floats, zero by default. Angles are degrees everywhere in the layer; these two serve the formulas.
constexpr float PI = 3.14159265358979f;
// The parentheses form the factor from constants alone, which leaves one multiplication by the
// argument: 90 gives about 1.5708.
constexpr float toRadians(float degrees) { return degrees * (PI / 180); }
constexpr float toDegrees(float radians) { return radians * (180 / PI); }

// Equality is exact, without a tolerance, so two results that should agree on paper may still
// differ by rounding. A NaN component makes a vector unequal even to itself.
struct Vec2 {
    float x = 0, y = 0;
    constexpr Vec2() = default;
    constexpr Vec2(float x_, float y_) : x(x_), y(y_) {}
    constexpr Vec2 operator+(const Vec2& o) const { return {x + o.x, y + o.y}; }
    constexpr Vec2 operator-(const Vec2& o) const { return {x - o.x, y - o.y}; }
    constexpr Vec2 operator*(float f) const { return {x * f, y * f}; }
    // The divisor must not be 0; nothing checks it, and the components would become infinite or
    // NaN.
    constexpr Vec2 operator/(float f) const { return {x / f, y / f}; }
    constexpr Vec2 operator-() const { return {-x, -y}; }
    // The sum is complete before anything is assigned, so `v += v` works although both sides are
    // the same object.
    Vec2& operator+=(const Vec2& o) { return *this = *this + o; }
    Vec2& operator-=(const Vec2& o) { return *this = *this - o; }
    Vec2& operator*=(float f) { return *this = *this * f; }
    Vec2& operator/=(float f) { return *this = *this / f; }
    constexpr bool operator==(const Vec2& o) const { return x == o.x && y == o.y; }
    constexpr bool operator!=(const Vec2& o) const { return !(*this == o); }
    // 0 for perpendicular vectors, negative when they point more than 90 degrees apart. With
    // itself it gives the squared length, which `length` builds on.
    constexpr float dot(const Vec2& o) const { return x * o.x + y * o.y; }
    float length() const { return std::sqrt(dot(*this)); }
    float distance(const Vec2& o) const { return (*this - o).length(); }
    // The zero vector stays zero.
    Vec2 normalized() const;
    // `t` is not clamped. From (0, 0) to (10, 20), 0.25 gives (2.5, 5) and 1.5 runs past the end
    // to (15, 30).
    constexpr Vec2 lerp(const Vec2& o, float t) const { return *this + (o - *this) * t; }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;
    constexpr Vec3() = default;
    constexpr Vec3(float x_, float y_, float z_) : x(x_), y(y_), z(z_) {}
    // Explicit, so that a 2D vector does not slip unnoticed into a 3D calculation.
    constexpr explicit Vec3(const Vec2& v, float z_ = 0) : x(v.x), y(v.y), z(z_) {}
    constexpr Vec3 operator+(const Vec3& o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vec3 operator-(const Vec3& o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
    constexpr Vec3 operator/(float f) const { return {x / f, y / f, z / f}; }
    constexpr Vec3 operator-() const { return {-x, -y, -z}; }
    Vec3& operator+=(const Vec3& o) { return *this = *this + o; }
    Vec3& operator-=(const Vec3& o) { return *this = *this - o; }
    Vec3& operator*=(float f) { return *this = *this * f; }
    Vec3& operator/=(float f) { return *this = *this / f; }
    constexpr bool operator==(const Vec3& o) const { return x == o.x && y == o.y && z == o.z; }
    constexpr bool operator!=(const Vec3& o) const { return !(*this == o); }
    constexpr float dot(const Vec3& o) const { return x * o.x + y * o.y + z * o.z; }
    // Follows the order of the axes: x cross y is (1, 0, 0) cross (0, 1, 0) = (0, 0, 1). Swapping
    // the operands flips the sign, and parallel vectors give zero.
    constexpr Vec3 cross(const Vec3& o) const { return {y * o.z - z * o.y, z * o.x - x * o.z, x * o.y - y * o.x}; }
    float length() const { return std::sqrt(dot(*this)); }
    float distance(const Vec3& o) const { return (*this - o).length(); }
    Vec3 normalized() const;
    constexpr Vec3 lerp(const Vec3& o, float t) const { return *this + (o - *this) * t; }
};

struct Vec4 {
    float x = 0, y = 0, z = 0, w = 0;
    constexpr Vec4() = default;
    constexpr Vec4(float x_, float y_, float z_, float w_) : x(x_), y(y_), z(z_), w(w_) {}
    // With `w` 1 the vector is a point and takes part in a matrix's translation; with 0 it is a
    // direction and does not.
    constexpr Vec4(const Vec3& v, float w_) : x(v.x), y(v.y), z(v.z), w(w_) {}
    constexpr Vec4 operator+(const Vec4& o) const { return {x + o.x, y + o.y, z + o.z, w + o.w}; }
    constexpr Vec4 operator-(const Vec4& o) const { return {x - o.x, y - o.y, z - o.z, w - o.w}; }
    constexpr Vec4 operator*(float f) const { return {x * f, y * f, z * f, w * f}; }
    constexpr Vec4 operator/(float f) const { return {x / f, y / f, z / f, w / f}; }
    constexpr Vec4 operator-() const { return {-x, -y, -z, -w}; }
    Vec4& operator+=(const Vec4& o) { return *this = *this + o; }
    Vec4& operator-=(const Vec4& o) { return *this = *this - o; }
    Vec4& operator*=(float f) { return *this = *this * f; }
    Vec4& operator/=(float f) { return *this = *this / f; }
    constexpr bool operator==(const Vec4& o) const { return x == o.x && y == o.y && z == o.z && w == o.w; }
    constexpr bool operator!=(const Vec4& o) const { return !(*this == o); }
    // `w` counts like the other components, here and in `length`: (3, 4, 0, 1) has length
    // sqrt(26), not 5.
    constexpr float dot(const Vec4& o) const { return x * o.x + y * o.y + z * o.z + w * o.w; }
    float length() const { return std::sqrt(dot(*this)); }
    float distance(const Vec4& o) const { return (*this - o).length(); }
    Vec4 normalized() const;
    constexpr Vec4 lerp(const Vec4& o, float t) const { return *this + (o - *this) * t; }
};

struct Size {
    float width = 0, height = 0;
    constexpr Size() = default;
    constexpr Size(float width_, float height_) : width(width_), height(height_) {}
    // Explicit in both directions, so that a size and a position are not mixed up by accident.
    constexpr explicit Size(const Vec2& v) : width(v.x), height(v.y) {}
    constexpr explicit operator Vec2() const { return {width, height}; }
    constexpr Size operator+(const Size& o) const { return {width + o.width, height + o.height}; }
    constexpr Size operator-(const Size& o) const { return {width - o.width, height - o.height}; }
    constexpr Size operator*(float f) const { return {width * f, height * f}; }
    constexpr Size operator/(float f) const { return {width / f, height / f}; }
    constexpr bool operator==(const Size& o) const { return width == o.width && height == o.height; }
    constexpr bool operator!=(const Size& o) const { return !(*this == o); }
    // Both sides have to be 0. A size of 0 by 5 has no area, yet it is not zero here.
    constexpr bool isZero() const { return width == 0 && height == 0; }
};

// The declaration is enough for the signatures below, which take the matrix by reference; its
// definition has to wait for Quaternion's.
struct Mat4;

// Only origin and size are stored; the far edges are computed on each call. The size is meant to
// be non-negative: with a negative width `maxX` lies below `minX`, and `contains` is false for
// every point.
struct Rect {
    Vec2 origin;
    Size size;
    constexpr Rect() = default;
    constexpr Rect(float x, float y, float width, float height) : origin(x, y), size(width, height) {}
    constexpr Rect(const Vec2& origin_, const Size& size_) : origin(origin_), size(size_) {}
    constexpr float minX() const { return origin.x; }
    constexpr float midX() const { return origin.x + size.width / 2; }
    constexpr float maxX() const { return origin.x + size.width; }
    constexpr float minY() const { return origin.y; }
    constexpr float midY() const { return origin.y + size.height / 2; }
    constexpr float maxY() const { return origin.y + size.height; }
    constexpr bool operator==(const Rect& o) const { return origin == o.origin && size == o.size; }
    constexpr bool operator!=(const Rect& o) const { return !(*this == o); }
    // All four edges belong to the rectangle.
    constexpr bool contains(const Vec2& p) const { return p.x >= minX() && p.x <= maxX() && p.y >= minY() && p.y <= maxY(); }
    // Two rectangles meet when their spans overlap on both axes. Touching counts: x from 0 to 10
    // and x from 10 to 15 pass because 10 <= 10, so the common part may have no area.
    constexpr bool intersects(const Rect& o) const {
        return minX() <= o.maxX() && o.minX() <= maxX() && minY() <= o.maxY() && o.minY() <= maxY();
    }
    Rect united(const Rect& other) const;
    // The common part; a size of 0 without one.
    Rect intersected(const Rect& other) const;
    // The upright box of the moved corners.
    Rect transformed(const Mat4& transform) const;
};

// Unlike Rect it keeps two opposite corners. The constructor does not sort them, so the caller has
// to pass the smaller coordinate of each axis in `min`.
struct Box3 {
    Vec3 min, max;
    constexpr Box3() = default;
    constexpr Box3(const Vec3& min_, const Vec3& max_) : min(min_), max(max_) {}
    constexpr Vec3 center() const { return (min + max) / 2; }
    Box3 united(const Box3& other) const;
    Box3 transformed(const Mat4& transform) const;
};

// `w` starts at 1, which makes a default quaternion the identity instead of an invalid all-zero
// one.
struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;
    constexpr Quaternion() = default;
    constexpr Quaternion(float x_, float y_, float z_, float w_) : x(x_), y(y_), z(z_), w(w_) {}
    static Quaternion fromAxis(const Vec3& axis, float degrees);
    // About x first, then y, then z; z counts clockwise as in 2D.
    static Quaternion fromEuler(const Vec3& degrees);
    // One of the triples of angles that give this rotation: the one nearest to `near`.
    Vec3 toEuler(const Vec3& near = {}) const;
    // a * b turns by b first.
    Quaternion operator*(const Quaternion& o) const;
    // Compares the four numbers, not the rotations: q and -q turn everything alike but are unequal
    // here.
    constexpr bool operator==(const Quaternion& o) const { return x == o.x && y == o.y && z == o.z && w == o.w; }
    constexpr bool operator!=(const Quaternion& o) const { return !(*this == o); }
    // The reverse rotation, provided the length is 1. For another length the true inverse would
    // also need a division by the squared length.
    constexpr Quaternion conjugate() const { return {-x, -y, -z, w}; }
    Vec3 rotate(const Vec3& v) const;
    // The identity for length 0.
    Quaternion normalized() const;
    // The short way round.
    Quaternion slerp(const Quaternion& to, float t) const;
};

// 16 floats, column by column, as GL takes them. Vectors are columns; a * b applies b first.
struct Mat4 {
    // The identity. Column c, row r sits at `m[c * 4 + r]`, so the translation occupies 12 to 14.
    float m[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};
    static Mat4 translation(const Vec3& offset);
    static Mat4 scale(const Vec3& factors);
    static Mat4 rotation(const Quaternion& turn);
    static Mat4 rotationX(float degrees);
    static Mat4 rotationY(float degrees);
    // Counter-clockwise, as the axis demands; a node's 2D rotation counts the other way.
    static Mat4 rotationZ(float degrees);
    Mat4 operator*(const Mat4& o) const;
    Vec4 operator*(const Vec4& v) const;
    bool operator==(const Mat4& o) const;
    bool operator!=(const Mat4& o) const { return !(*this == o); }
    // A singular matrix gives the identity.
    Mat4 inverted() const;
    Mat4 transposed() const;
    // w = 1, without a division.
    Vec3 transformPoint(const Vec3& p) const;
    Vec2 transformPoint(const Vec2& p) const;
    // w = 0.
    Vec3 transformVector(const Vec3& v) const;
    // `i` runs from 0 to 3. A row's elements lie 4 apart because storage goes by columns: row 1
    // reads 1, 5, 9 and 13.
    Vec4 row(int i) const { return {m[i], m[4 + i], m[8 + i], m[12 + i]}; }
    // The first column is where the x axis ends up. It carries the scale too, so normalize it when
    // only the direction matters; the same holds for the next three.
    Vec3 right() const { return {m[0], m[1], m[2]}; }
    Vec3 up() const { return {m[4], m[5], m[6]}; }
    Vec3 back() const { return {m[8], m[9], m[10]}; }
    Vec3 forward() const { return -back(); }
    Vec3 translation() const { return {m[12], m[13], m[14]}; }
    // A mirrored matrix gets the minus in scale x; a zero column gives scale 0 and no rotation, never NaN.
    void decompose(Vec3* scale, Quaternion* rotation, Vec3* translation) const;
};

}  // namespace engine
