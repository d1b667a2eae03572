/*
 * Keeps fixed geometry in a GL buffer of its own and draws it through commands that the renderer
 * runs later. The attributes give the layout of a vertex, from which its size, the vertex count
 * and the offsets are derived. A command holds on to what it needs, because drawing happens after
 * the scene has been visited.
 */
#include "engine/draw/Primitive.h"

#include <GLES2/gl2.h>

#include "engine/draw/ShaderProgram.h"
#include "engine/draw/Texture.h"
#include "engine/host/GlView.h"
#include "engine/scene/Engine.h"

namespace engine {

namespace {

// Indexed by Mode, so the order must match that enum.
constexpr unsigned MODES[] = {GL_TRIANGLES, GL_TRIANGLE_STRIP, GL_LINES, GL_LINE_LOOP, GL_LINE_STRIP};

int sizeOf(const Primitive::Attribute& attribute) {
    return attribute.count * int(attribute.kind == Primitive::Attribute::Floats ? sizeof(float) : 1);
}

}  // namespace

Primitive* Primitive::create(Mode mode, const std::vector<Attribute>& attributes, const void* bytes, size_t size) {
    auto* primitive = new Primitive;
    // Done at once, so the early return below leaks nothing.
    primitive->autorelease();
    primitive->_mode = mode;
    primitive->_attributes = attributes;
    for (const Attribute& attribute : attributes) primitive->_vertexSize += sizeOf(attribute);
    if (!primitive->_vertexSize) return nullptr;
    // An incomplete last vertex is dropped: 100 bytes at 16 each make 6. Without a GL view the
    // count is still set, but no buffer exists.
    primitive->_vertexCount = int(size) / primitive->_vertexSize;
    if (GlView::exists()) {
        glGenBuffers(1, &primitive->_buffer);
        glBindBuffer(GL_ARRAY_BUFFER, primitive->_buffer);
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(size), bytes, GL_STATIC_DRAW);
    }
    return primitive;
}

Primitive::~Primitive() {
    if (_buffer && GlView::exists()) glDeleteBuffers(1, &_buffer);
}

DrawCommand Primitive::command(Texture* texture, ShaderState* state, const BlendMode& blend, DrawCommand::Queue queue,
                               const Mat4& transform) {
    DrawCommand command;
    command.queue = queue;
    command.transform = transform;
    // The closure has only a bare this; keep is the command's hold on the primitive.
    command.keep = this;
    command.draw = [this, texture = RefPtr<Texture>(texture), state = RefPtr<ShaderState>(state), blend, transform] {
        draw(texture, state, blend, transform);
    };
    return command;
}

void Primitive::draw(Texture* texture, ShaderState* state, const BlendMode& blend, const Mat4& transform) const {
    if (!state) {
        const auto kind = texture ? ShaderProgram::TextureColor : ShaderProgram::Color;
        state = ShaderState::shared(ShaderProgram::builtin(kind));
    }
    // Bound first, because GL ties attribute pointers to the buffer bound when they are set.
    glBindBuffer(GL_ARRAY_BUFFER, _buffer);
    size_t offset = 0;
    for (const Attribute& attribute : _attributes) {
        const bool bytes = attribute.kind == Attribute::Bytes;
        state->setAttribute(attribute.name, attribute.count, bytes ? GL_UNSIGNED_BYTE : GL_FLOAT, bytes, _vertexSize, offset);
        offset += sizeOf(attribute);
    }
    state->apply(transform, texture);
    Renderer::applyBlend(blend);
    glDrawArrays(MODES[int(_mode)], 0, _vertexCount);
    Engine::getInstance()->renderer()->count(1, _vertexCount);
}

}  // namespace engine
