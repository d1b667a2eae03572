/*
 * Draws the meshes of a model a second time with the outline programs of the graphics settings.
 * `setTarget` collects the meshes of the sprite and of the nodes below it, and pairs each with the
 * state of a program that suits it. `draw` then sets up blending and depth, and passes each
 * visible mesh to `drawMesh`, which supplies its matrices and issues the call. Sprites and models
 * are held weakly, meshes and states strongly.
 */
#include "app/3d/Effect3DOutline.h"

#include <GLES2/gl2.h>

#include "app/parameter/Graphics.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/cc/graphics/CachedGLProgram.h"
#include "lib/cc/graphics/EffectSprite3D.h"

namespace talvek {

namespace {

void describeVertices(const Mesh& mesh, ShaderState& state) {
    size_t offset = 0;
    // The attributes must be listed as they lie in the buffer, packed and made of floats: after a
    // position of 3 floats the next one starts at byte 12.
    for (const Mesh::Attribute& attribute : mesh.attributes()) {
        state.setAttribute(attribute.name, attribute.count, attribute.type, false, mesh.vertexSize(), offset);
        offset += attribute.count * sizeof(float);
    }
}

// From a node's space to that of one above it.
Mat4 wayUp(const SceneNode* node, const SceneNode* top) {
    Mat4 way;
    // The matrix of `top` itself is left out, because `draw` already receives it in `transform`.
    // If `top` is not above the node, the way leads to the root.
    for (; node && node != top; node = node->getParent()) way = node->getNodeToParentTransform() * way;
    return way;
}

}  // namespace

Effect3DOutline* Effect3DOutline::create() {
    auto* const effect = new Effect3DOutline;
    effect->autorelease();
    return effect;
}

Effect3DOutline::Effect3DOutline() = default;
Effect3DOutline::~Effect3DOutline() = default;

void Effect3DOutline::setTarget(EffectSprite3D* sprite) {
    // The same sprite again changes nothing, so parts attached later need a call to
    // `registerMeshes`.
    if (!ASSERTED(sprite) || sprite == _sprite) return;
    _sprite = sprite;
    _meshes.clear();
    registerMeshes(sprite);
}

void Effect3DOutline::registerMeshes(SceneNode* node) {
    if (auto* const model = dynamic_cast<Model*>(node)) {
        const auto& settings = parameter::Graphics::getInstance()->outline;
        for (Mesh* mesh : model->meshes()) {
            CachedGLProgram* const program = mesh->skin() ? settings.skinnedProgram : settings.program;
            // Without a program in the settings the mesh simply gets no outline.
            if (!program) continue;
            describeVertices(*mesh, *program->getCachedState());
            _meshes.push_back({model, mesh, program->getCachedState()});
        }
    }
    // Only ever adds: a node registered twice would be drawn twice.
    for (SceneNode* child : node->getChildren()) registerMeshes(child);
}

void Effect3DOutline::draw(const Mat4& transform) {
    // The contour would show through what fades, also when it is the bearer of this model that does.
    if (!ASSERTED(_sprite) || !_sprite->isVisible() || _sprite->shownOpacity() != 255) return;
    glDepthMask(_depthWrite);
    glEnable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    Renderer::applyBlend({GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA});
    for (const Registration& entry : _meshes)
        if (entry.sprite && entry.sprite->isVisible() && entry.mesh->isVisible()) drawMesh(entry, transform);
    // The buffers are unbound, depth writing is on and the depth test off again for whatever is
    // drawn next.
    glBindBuffer(GL_ARRAY_BUFFER, 0);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, 0);
    glDepthMask(GL_TRUE);
    glDisable(GL_DEPTH_TEST);
}

void Effect3DOutline::drawMesh(const Registration& entry, const Mat4& transform) const {
    Mesh& mesh = *entry.mesh;
    ShaderState& state = *entry.programState;
    const Mat4 way = wayUp(entry.sprite, _sprite);
    state.set("Opacity", 1.f);
    state.set("Distance", _sprite->getCameraDistance());
    glBindBuffer(GL_ARRAY_BUFFER, mesh.vertexBuffer());
    // Straight to the program: the state would keep a copy of the matrices for each mesh and frame.
    if (Skin* const skin = mesh.skin()) {
        // `glUniform` writes to the program in use, so `apply` has to come first in both branches.
        state.apply(transform * way);
        glUniform4fv(state.program()->uniform("u_matrixPalette"), int(skin->paletteSize()), &skin->palette()->x);
    } else {
        // Three rows are enough, as the fourth of an affine matrix is always (0, 0, 0, 1). Here
        // the way goes in separately and `apply` gets only `transform`.
        const Vec4 rows[] = {way.row(0), way.row(1), way.row(2)};
        state.apply(transform);
        glUniform4fv(state.program()->uniform("WorldMatrix"), std::size(rows), &rows->x);
    }
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, mesh.indexBuffer());
    glDrawElements(mesh.mode(), mesh.indexCount(), mesh.indexType(), nullptr);
    Engine::getInstance()->renderer()->count(1, mesh.indexCount());
}

}  // namespace talvek
