#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/draw/BlendMode.h"
#include "engine/draw/ShaderProgram.h"
#include "engine/draw/Texture.h"

namespace engine {

class Skeleton;
struct MeshData;

// The surface of one mesh. May be retained.
class Material : public RefCounted {
public:
    explicit Material(std::string name) : _name(std::move(name)) {}
    const std::string& name() const { return _name; }
    Vec2 uvOffset;

private:
    std::string _name;
};

// Ties a mesh to the bones that move it.
class Skin : public RefCounted {
public:
    Skin(Skeleton* skeleton, std::shared_ptr<const MeshData> data);
    // Three rows a joint, as the shaders' "u_matrixPalette" takes them. The size counts the `Vec4`s.
    const Vec4* palette();
    size_t paletteSize() const { return _palette.size(); }

private:
    RefPtr<Skeleton> _skeleton;
    std::shared_ptr<const MeshData> _data;
    std::vector<Vec4> _palette;
    unsigned _version = 0;
};

// A piece of a model with one material.
class Mesh : public RefCounted {
public:
    static constexpr int SLOTS = 3;
    Mesh(std::shared_ptr<const MeshData> data, Skeleton* skeleton);
    ~Mesh() override;

    const std::string& name() const;
    void setVisible(bool visible) { _visible = visible; }
    bool isVisible() const { return _visible; }
    Material* material() const { return _material; }
    // Null without bones.
    Skin* skin() const { return _skin; }

    // Slots 0 to 2: colour, and two stages above it, each laid over the last as its mode says.
    Texture* texture(int slot) const;
    void setTexture(int slot, Texture* texture);
    int stageCount() const;
    int stageMode(int slot) const;
    // Chooses the program; null: the built-in one. The state may be shared.
    void setShaderState(ShaderState* state) { _state = state; }
    ShaderState* getShaderState() const { return _state; }
    // Makes it transparent.
    void setBlend(const BlendMode& blend);
    const BlendMode& getBlend() const { return _blend; }
    bool isTransparent() const { return _transparent; }
    // Transparent meshes are drawn from far to near; false: before all those, in file order.
    void setSorted(bool sorted) { _sorted = sorted; }
    bool isSorted() const { return _sorted; }

    // --- For GL calls of others. All meshes with a skin share one layout, all others another; what the file lacks is
    // filled in.
    struct Attribute {
        const char* name;
        int count;
        unsigned type;
    };
    const std::vector<Attribute>& attributes() const;
    // Whether the file has it: "a_normal", "a_weights" and their like.
    bool has(const std::string& attribute) const;
    int vertexSize() const;
    unsigned vertexBuffer() const;
    unsigned indexBuffer() const;
    int indexCount() const;
    unsigned indexType() const;
    unsigned mode() const;

    // How one drawing of the mesh looks.
    struct Look {
        Mat4 transform;
        Vec4 tint{1, 1, 1, 1};
        Vec3 ambient{1, 1, 1}, directional, lightDirection{0, 0, 1};
        bool depthWrite = true;
    };
    // The GL calls, inside a command.
    void draw(const Look& look);

private:
    std::shared_ptr<const MeshData> _data;
    RefPtr<Skin> _skin;
    RefPtr<Material> _material;
    RefPtr<ShaderState> _state;
    std::array<RefPtr<Texture>, SLOTS> _textures;
    BlendMode _blend = BlendMode::premultiplied;
    bool _visible = true, _transparent = false, _sorted = true;
};

}  // namespace engine
