#pragma once

#include <vector>

#include "engine/draw/BlendMode.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/SceneNode.h"

namespace engine {

// Coloured triangles in node space.
class DrawNode : public SceneNode {
public:
    static DrawNode* create();
    ~DrawNode() override;

    void clear();
    void triangle(const Vec2& a, const Vec2& b, const Vec2& c, const Color4F& color);
    // Two triangles with round ends.
    void segment(const Vec2& a, const Vec2& b, float width, const Color4F& color);
    void setBlend(const BlendMode& blend) { _blend = blend; }
    const BlendMode& getBlend() const { return _blend; }
    void setShaderState(ShaderState* state);
    ShaderState* getShaderState() const { return _shaderState; }

    void draw(Renderer* renderer, const Mat4& transform, unsigned flags) override;

protected:
    // 20 bytes, as they lie in the GL buffer.
    struct Vertex {
        Vec2 position;
        Color4B color;
        Vec2 texCoord;
    };
    static_assert(sizeof(Vertex) == 20);
    std::vector<Vertex> _vertices;
    // Brings the vertices to the GPU, after a change only.
    void upload();
    // The GL calls, run as a command.
    virtual void onDraw(const Mat4& transform);
    unsigned _buffer = 0;
    bool _changed = true;

private:
    BlendMode _blend = BlendMode::alpha;
    RefPtr<ShaderState> _shaderState;
};

}  // namespace engine
