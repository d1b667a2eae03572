/*
 * Collects coloured triangles in a list and draws them all with one GL call. Changes touch only
 * the list and set `_changed`; `draw` merely queues a command, and `onDraw` uploads and paints
 * when that command runs. The transform is copied when queued, but the vertices are read when the
 * command runs, so later changes to the list still show.
 */
#include "engine/draw/DrawNode.h"

#include <GLES2/gl2.h>

#include <cmath>

#include "engine/draw/ShaderProgram.h"
#include "engine/host/GlView.h"
#include "engine/scene/Engine.h"

namespace engine {

namespace {
// Triangles in each round end of a segment.
constexpr int END_STEPS = 6;
}  // namespace

DrawNode* DrawNode::create() { return make<DrawNode>(); }

DrawNode::~DrawNode() {
    if (_buffer && GlView::exists()) glDeleteBuffers(1, &_buffer);
}

void DrawNode::clear() {
    _vertices.clear();
    _changed = true;
}

void DrawNode::triangle(const Vec2& a, const Vec2& b, const Vec2& c, const Color4F& color) {
    for (const Vec2& corner : {a, b, c}) _vertices.push_back({corner, Color4B(color), {}});
    _changed = true;
}

void DrawNode::segment(const Vec2& a, const Vec2& b, float width, const Color4F& color) {
    // Two equal points have no direction, so the x axis stands in; the body then has no area and
    // the ends form a dot.
    const Vec2 along = a == b ? Vec2(1, 0) : (b - a).normalized();
    const Vec2 side = Vec2(-along.y, along.x) * (width / 2);
    triangle(a - side, b - side, a + side, color);
    triangle(a + side, b - side, b + side, color);
    // Runs along the half circle behind `a`, from `side` to `-side`. With width 4 and a direction
    // of (1, 0), step 0 gives (0, 2), step 3 gives (-2, 0) and step 6 gives (0, -2). Negated, the
    // same offsets round off `b`.
    const auto onRim = [&](int step) {
        const float angle = PI * float(step) / END_STEPS;
        return side * std::cos(angle) - along * (width / 2 * std::sin(angle));
    };
    for (int step = 0; step < END_STEPS; ++step) {
        triangle(a, a + onRim(step), a + onRim(step + 1), color);
        triangle(b, b - onRim(step), b - onRim(step + 1), color);
    }
}

void DrawNode::setShaderState(ShaderState* state) { _shaderState = state; }

void DrawNode::upload() {
    if (!_changed) return;
    _changed = false;
    if (!_buffer) glGenBuffers(1, &_buffer);
    glBindBuffer(GL_ARRAY_BUFFER, _buffer);
    glBufferData(GL_ARRAY_BUFFER, _vertices.size() * sizeof(Vertex), _vertices.data(), GL_STATIC_DRAW);
}

void DrawNode::draw(Renderer* renderer, const Mat4& transform, unsigned) {
    if (_vertices.empty() || !shownOpacity()) return;
    DrawCommand command;
    command.globalZ = getGlobalZOrder();
    command.transform = transform;
    command.draw = [this, transform] { onDraw(transform); };
    command.keep = this;
    renderer->add(command);
}

void DrawNode::onDraw(const Mat4& transform) {
    if (!_shaderState) _shaderState = ShaderState::create(ShaderProgram::builtin(ShaderProgram::Color));
    upload();
    // Needed although `upload` binds too: that returns early when nothing has changed, and the
    // offsets below count from the start of this buffer.
    glBindBuffer(GL_ARRAY_BUFFER, _buffer);
    // Colour and opacity of the node go in as a uniform, so changing them needs no new upload.
    const Color4F tint(Color4B(shownColor(), shownOpacity()));
    _shaderState->set("u_tint", Vec4(tint.r, tint.g, tint.b, tint.a));
    _shaderState->setAttribute("a_position", 2, GL_FLOAT, false, sizeof(Vertex), offsetof(Vertex, position));
    _shaderState->setAttribute("a_color", 4, GL_UNSIGNED_BYTE, true, sizeof(Vertex), offsetof(Vertex, color));
    _shaderState->setAttribute("a_texCoord", 2, GL_FLOAT, false, sizeof(Vertex), offsetof(Vertex, texCoord));
    _shaderState->apply(transform);
    Renderer::applyBlend(_blend);
    glDrawArrays(GL_TRIANGLES, 0, int(_vertices.size()));
    Engine::getInstance()->renderer()->count(1, int(_vertices.size()));
}

}  // namespace engine
