#pragma once

#include <vector>

#include "lib/cc/graphics/Effect3D.h"

namespace engine {
class Mesh;
class Model;
class SceneNode;
class ShaderState;
}  // namespace engine

namespace talvek {

// The dark contour of a toon model: its meshes drawn once more, pushed outwards. It knows the meshes that are there when it is
// added; colour and width are those of the graphics settings.
class Effect3DOutline : public Effect3D {
public:
    static Effect3DOutline* create();
    Effect3DOutline();
    ~Effect3DOutline() override;

    void draw(const Mat4& transform) override;
    void setTarget(EffectSprite3D* sprite) override;
    // Those of the node and of all below it.
    void registerMeshes(SceneNode* node);

private:
    struct Registration {
        WeakPtr<Model> sprite;
        RefPtr<Mesh> mesh;
        RefPtr<ShaderState> programState;
    };
    void drawMesh(const Registration& entry, const Mat4& transform) const;

    std::vector<Registration> _meshes;
    bool _depthWrite = true;
    WeakPtr<EffectSprite3D> _sprite;
};

}  // namespace talvek
