#pragma once

#include <cstddef>
#include <functional>
#include <memory>

#include "engine/base/Color.h"
#include "engine/base/Math.h"
#include "engine/base/RefCounted.h"
#include "engine/draw/BlendMode.h"

namespace engine {

class Camera;
class FrameBuffer;
class Image;
class Scene;
class SceneNode;
class ShaderState;
class Texture;

// GL calls of a node's own, run when their turn comes in the frame.
struct DrawCommand {
    enum Queue { Flat, Opaque, Transparent };
    Queue queue = Flat;
    float globalZ = 0;
    // Node to world; gives the depth.
    Mat4 transform;
    std::function<void()> draw;
    // The object that `draw` uses.
    RefPtr<RefCounted> keep;
};

// A corner of a flat picture, in node space. The colour is straight, not multiplied by its opacity.
struct QuadVertex {
    Vec3 position;
    Color4B color;
    Vec2 texCoord;
};

struct Quad {
    QuadVertex lowerLeft, lowerRight, upperLeft, upperRight;
};

// Turns the node tree into GL calls. Each tree is visited once a frame; a command goes to the queue of the camera that
// its node belongs to.
class Renderer {
public:
    Renderer();
    ~Renderer();

    // One picture: the scene through its cameras, then the notification node. Either may be null.
    void drawFrame(Scene* scene, SceneNode* notificationNode);

    // --- For nodes, inside their `visit` and `draw`.
    void add(const DrawCommand& command);
    // One more figure stands where the node is drawn: GlView tells when the edges there are smooth.
    void addFigure();
    // Flat pictures, moved to world space at once; neighbours that look alike become one GL call. The data is copied and
    // the texture retained. Null texture: plain colour. Null state: the built-in program.
    void addQuads(const Quad* quads, size_t count, const Mat4& transform, Texture* texture, const BlendMode& blend,
                  float globalZ = 0, ShaderState* state = nullptr);
    // Loose triangles in the same way, three corners each.
    void addTriangles(const QuadVertex* corners, size_t count, const Mat4& transform, Texture* texture, const BlendMode& blend,
                      float globalZ = 0, ShaderState* state = nullptr);
    // Nothing is drawn outside the rectangle (in the space of `transform`) until the matching `popClip`. A turned
    // rectangle clips to its upright box.
    void pushClip(const Rect& rect, const Mat4& transform);
    void popClip();
    // Chooses the camera for a node with this mask: `SceneNode` calls it before visiting a child and before `draw`.
    void select(unsigned cameraMask);
    // Whether any of the node's rectangle lies in what its camera shows; outside a frame, in the window.
    bool isOnScreen(const Mat4& transform, const Size& size) const;

    // --- Inside a command.
    // The camera's matrices, as this pass uses them.
    const Mat4& viewMatrix() const;
    const Mat4& projectionMatrix() const;
    // Sets the GL factors. Opacity always blends in the same way, so a buffer that was cleared opaque stays so.
    static void applyBlend(const BlendMode& blend);

    // --- Around GL calls of others.
    // Call it after GL calls outside a command: the renderer sets everything anew.
    void forgetState();
    void count(int draws, int vertices);
    int drawCount() const;
    int vertexCount() const;

    // The pixels of a buffer, or of the window for null. For tests and pictures.
    RefPtr<Image> capture(FrameBuffer* buffer = nullptr);

private:
    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace engine
