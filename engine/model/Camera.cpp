/*
 * Moves points between the world and the window, and tells which boxes may show. The setters store
 * the projection together with the numbers it was made from, so that a later change of the field
 * of view can rebuild it. Projecting and box tests multiply it by the inverse of the node's place,
 * and unprojecting takes the same way backwards. On stage the camera is registered with its scene,
 * which it remembers until it leaves.
 */
#include "engine/model/Camera.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"

namespace engine {
namespace {

Camera* currentCamera = nullptr;

// Flat nodes lie on z = 0 and models in the interface before and behind it.
constexpr float FLAT_DEPTH = 1000;
constexpr float FAR_OUTSIDE = 1e5f;
// A quarter more, spread on both sides.
constexpr float BOX_MARGIN = 1.25f;

// Row 3 makes w the distance in front of the eye, since m[11] is -1 and the view looks along -z.
// With near 1 and far 3, m[10] is -2 and m[14] is -3: z -1 gives -1 / 1 = -1, and z -3 gives 3 / 3
// = 1.
Mat4 perspective(float fieldOfView, float aspect, float near, float far) {
    const float f = 1 / std::tan(toRadians(fieldOfView) / 2);
    Mat4 result;
    result.m[0] = f / aspect;
    result.m[5] = f;
    result.m[10] = (far + near) / (near - far);
    result.m[11] = -1;
    result.m[14] = 2 * far * near / (near - far);
    result.m[15] = 0;
    return result;
}

// The shift of -1 puts the origin at the lower left: x 0 becomes -1 and x = width becomes 1. W
// stays 1, so depth changes no size.
Mat4 orthographic(float width, float height, float near, float far) {
    Mat4 result;
    result.m[0] = 2 / width;
    result.m[5] = 2 / height;
    result.m[10] = 2 / (near - far);
    result.m[12] = -1;
    result.m[13] = -1;
    result.m[14] = (far + near) / (near - far);
    return result;
}

// A frame asks one camera about many models in a row, and inverting is dear.
const Mat4& viewOf(const Camera& camera) {
    // One pair is shared by whatever cameras ask, and the place is the key. The reference returned
    // is overwritten by a call with another place, so it must be used at once.
    static Mat4 lastPlace, lastView;
    const Mat4 place = camera.nodeToWorld();
    if (place != lastPlace) {
        lastPlace = place;
        lastView = place.inverted();
    }
    return lastView;
}

}  // namespace

Camera* Camera::create() { return make<Camera>(); }

bool Camera::init() {
    if (!SceneNode::init()) return false;
    const Size window = Engine::getInstance()->windowSize();
    setOrthographic(window.width, window.height, -FLAT_DEPTH, FLAT_DEPTH);
    return true;
}

void Camera::setPerspective(float fieldOfView, float aspect, float near, float far) {
    // Asked as a negated whole, so that NaN is turned away too. The old projection and its numbers
    // then stay together.
    if (!(fieldOfView > 0 && fieldOfView < 180 && aspect > 0 && near > 0 && far > near)) return;
    _fieldOfView = fieldOfView;
    _aspect = aspect;
    _near = near;
    _far = far;
    _projection = perspective(fieldOfView, aspect, near, far);
}

void Camera::setOrthographic(float width, float height, float near, float far) {
    if (!(width > 0 && height > 0)) return;
    // 0 marks the camera as orthographic, and setFieldOfView goes by it.
    _fieldOfView = 0;
    _aspect = width / height;
    // The range can only grow: near 1 and far 500 become -1000 and 1000, so flat nodes at z 0 are
    // not cut off.
    _near = std::min(near, -FLAT_DEPTH);
    _far = std::max(far, FLAT_DEPTH);
    _projection = orthographic(width, height, _near, _far);
}

void Camera::copyProjection(const Camera* camera) {
    if (!camera) return;
    _projection = camera->_projection;
    _fieldOfView = camera->_fieldOfView;
    _aspect = camera->_aspect;
    _near = camera->_near;
    _far = camera->_far;
}

void Camera::setFieldOfView(float degrees) {
    if (_fieldOfView > 0 && degrees != _fieldOfView) setPerspective(degrees, _aspect, _near, _far);
}

Vec2 Camera::project(const Vec3& point) const {
    const Size window = Engine::getInstance()->windowSize();
    const Vec4 clip = _projection * (viewOf(*this) * Vec4(point, 1));
    // At w 0 the division fails, and behind the eye it would mirror the point into the window.
    if (!(clip.w > 0)) return {FAR_OUTSIDE, FAR_OUTSIDE};
    return {(clip.x / clip.w + 1) / 2 * window.width, (1 - clip.y / clip.w) / 2 * window.height};
}

Vec3 Camera::unproject(const Vec3& windowPoint) const {
    const Size window = Engine::getInstance()->windowSize();
    // Undoes the last step of project: in a window 800 wide, x 200 becomes -0.5. Depth 0 to 1
    // becomes -1 to 1.
    const Vec4 clip(windowPoint.x / window.width * 2 - 1, 1 - windowPoint.y / window.height * 2, windowPoint.z * 2 - 1, 1);
    const Vec4 eye = _projection.inverted() * clip;
    return nodeToWorld().transformPoint(Vec3(eye.x, eye.y, eye.z) / eye.w);
}

bool Camera::sees(const Box3& box) const {
    const Mat4 toClip = _projection * viewOf(*this);
    // Half of the enlarged size: a side of 8 gives 5 instead of 4.
    const Vec3 middle = box.center(), half = (box.max - box.min) * (BOX_MARGIN / 2);
    // For each of the six sides of the view: how many corners lie beyond it.
    int beyond[6] = {};
    // The three bits of the number choose the signs, so corner 5 is +x, -y, +z. Comparing with w
    // instead of dividing by it keeps corners behind the eye on the right side.
    for (int corner = 0; corner < 8; ++corner) {
        const Vec3 offset(corner & 1 ? half.x : -half.x, corner & 2 ? half.y : -half.y, corner & 4 ? half.z : -half.z);
        const Vec4 p = toClip * Vec4(middle + offset, 1);
        beyond[0] += p.x < -p.w;
        beyond[1] += p.x > p.w;
        beyond[2] += p.y < -p.w;
        beyond[3] += p.y > p.w;
        beyond[4] += p.z < -p.w;
        beyond[5] += p.z > p.w;
    }
    // Only a box wholly beyond one single side is refused. A large box around the view, whose
    // corners lie beyond different sides, still counts as seen, and so may one that just misses an
    // edge of the view.
    return std::none_of(std::begin(beyond), std::end(beyond), [](int corners) { return corners == 8; });
}

Camera* Camera::current() { return currentCamera; }
void Camera::setCurrent(Camera* camera) { currentCamera = camera; }

void Camera::onEnter() {
    SceneNode::onEnter();
    _scene = getScene();
    if (_scene) _scene->addCamera(this);
}

void Camera::onExit() {
    if (_scene) _scene->removeCamera(this);
    _scene = nullptr;
    SceneNode::onExit();
}

}  // namespace engine
