/*
 * Tells the shader where the corners lie in the window, in pixels, and which two colours to blend,
 * just before each draw. Without a shader state or a view it draws all the same.
 */
#include "app/parts/chart/DrawNodeEx.h"

#include "engine/draw/ShaderProgram.h"
#include "engine/host/GlView.h"
#include "engine/scene/Engine.h"

namespace talvek::parts {

namespace {
Vec4 toVector(const Color4F& color) { return {color.r, color.g, color.b, color.a}; }
}  // namespace

void DrawNodeEx::setColor(const Color4F& innerColor1, const Color4F& innerColor2) {
    _innerColor1 = innerColor1;
    _innerColor2 = innerColor2;
}

void DrawNodeEx::onDraw(const Mat4& transform) {
    ShaderState* const state = getShaderState();
    const GlView* const view = Engine::getInstance()->view();
    if (state && view) {
        for (size_t i = 0; i < _vertices.size(); ++i) {
            // With scale 2 and a viewport at (0, 100), a corner transformed to (10, 20) is sent as
            // (20, 140).
            const Vec2 pixel = transform.transformPoint(_vertices[i].position) * view->scale() + view->viewport().origin;
            state->set("u_Pos" + std::to_string(i + 1), pixel);
        }
        state->set("u_InnerColor1", toVector(_innerColor1));
        state->set("u_InnerColor2", toVector(_innerColor2));
    }
    DrawNode::onDraw(transform);
}

}  // namespace talvek::parts
