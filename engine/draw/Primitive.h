#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "engine/draw/BlendMode.h"
#include "engine/draw/Renderer.h"

namespace engine {

// A fixed piece of geometry on the GPU: boards, grids, wire shapes.
class Primitive : public RefCounted {
public:
    enum class Mode { Triangles, TriangleStrip, Lines, LineLoop, LineStrip };
    // The attributes of a vertex, in the order in which they lie in it. Bytes count as parts of 255.
    struct Attribute {
        enum Kind { Floats, Bytes };
        std::string name;
        int count;
        Kind kind;
    };
    ~Primitive() override;
    static Primitive* create(Mode mode, const std::vector<Attribute>& attributes, const void* bytes, size_t size);

    // Draws it. Null texture and null state choose the built-in programs.
    DrawCommand command(Texture* texture, ShaderState* state, const BlendMode& blend, DrawCommand::Queue queue,
                        const Mat4& transform);
    int vertexCount() const { return _vertexCount; }

private:
    Primitive() = default;
    void draw(Texture* texture, ShaderState* state, const BlendMode& blend, const Mat4& transform) const;

    Mode _mode = Mode::Triangles;
    std::vector<Attribute> _attributes;
    int _vertexSize = 0, _vertexCount = 0;
    unsigned _buffer = 0;
};

}  // namespace engine
