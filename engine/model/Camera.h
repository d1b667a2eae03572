#pragma once

#include "engine/draw/FrameBuffer.h"
#include "engine/scene/SceneNode.h"

namespace engine {

// A node whose place and projection decide how its share of the scene is seen. It looks along its -z. At first it is
// orthographic and shows the window's points.
class Camera : public SceneNode {
public:
    static Camera* create();
    bool init() override;

    // Degrees, vertical. A field of view or size of 0 or less keeps the old projection.
    void setPerspective(float fieldOfView, float aspect, float near, float far);
    // Unmoved, it shows x 0 to width, y 0 to height, and z at least from -1000 to 1000, whatever near and far say.
    void setOrthographic(float width, float height, float near, float far);
    void copyProjection(const Camera* camera);
    // Changes nothing else, and nothing at all on an orthographic camera, whose field of view is 0.
    void setFieldOfView(float degrees);
    float fieldOfView() const { return _fieldOfView; }
    float aspect() const { return _aspect; }
    float nearPlane() const { return _near; }
    float farPlane() const { return _far; }

    // The bit of the nodes' camera masks that it shows; cameras draw by rising flag.
    void setFlag(unsigned flag) { _flag = flag; }
    unsigned getFlag() const { return _flag; }
    // Null: the window.
    void setFrameBuffer(FrameBuffer* buffer) { _frameBuffer = buffer; }
    FrameBuffer* getFrameBuffer() const { return _frameBuffer; }
    // Pixels from the lower left. Size 0, as at first: the whole buffer, or the window's design area.
    void setViewport(const Rect& pixels) { _viewport = pixels; }
    const Rect& getViewport() const { return _viewport; }

    // Worked out at each call, so that whatever moves the node at that moment counts.
    Mat4 viewMatrix() const { return worldToNode(); }
    const Mat4& projectionMatrix() const { return _projection; }

    // Between the world and window points whose y counts from the top, whatever buffer it draws into. The third value is
    // the depth: 0 near, 1 far. Points behind the camera land far outside the window.
    Vec2 project(const Vec3& point) const;
    Vec3 unproject(const Vec3& windowPoint) const;
    // Whether any of a box in world space may show. The box counts a quarter larger, since arms leave it.
    bool sees(const Box3& box) const;

    // The camera of what is being visited or drawn; null outside a frame. The renderer sets it.
    static Camera* current();
    static void setCurrent(Camera* camera);

    void onEnter() override;
    void onExit() override;

private:
    Mat4 _projection;
    RefPtr<FrameBuffer> _frameBuffer;
    Scene* _scene = nullptr;
    Rect _viewport;
    float _fieldOfView = 0, _aspect = 1, _near = 0, _far = 0;
    unsigned _flag = 1;
};

}  // namespace engine
