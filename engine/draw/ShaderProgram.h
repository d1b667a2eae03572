#pragma once

#include <functional>
#include <map>
#include <string>
#include <unordered_map>
#include <variant>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/RefCounted.h"

namespace engine {

class Texture;

// A linked GL program. Each text gets a preamble that declares the precision and the layer's attributes and values:
//   a_position a_color a_texCoord a_normal a_texCoord1 a_weights a_joints
//   u_mvp u_modelView u_projection u_model u_cameraPosition u_texture0 u_texture1 u_texture2
//   u_tint u_uvOffset u_ambient u_directional u_lightDirection
// The vertex texts of sprites hand on v_color and v_texCoord.
class ShaderProgram : public RefCounted {
public:
    // Sprite vertices lie in world space; `SpriteMvp` draws the same as `Sprite`.
    enum Kind { Sprite, SpriteMvp, Color, TextureColor, Mesh, SkinnedMesh };
    ~ShaderProgram() override;
    static ShaderProgram* builtin(Kind kind);
    static const char* vertexText(Kind kind);

    // Defines are written "NAME VALUE;NAME;". False and the compiler's log on failure. Then `link`, `updateUniforms`.
    bool init(const std::string& vertexText, const std::string& fragmentText, const std::string& defines = "");
    bool link();
    void updateUniforms();
    // Readies the object for another `init`.
    void reset();

    unsigned glName() const { return _name; }
    // Every program has the layer's attributes at the same places, used or not.
    enum Place { Position, VertexColor, TexCoord, Normal, TexCoord1, Weights, Joints, PlaceCount };
    // -1 where the program has no such value.
    int uniform(const std::string& name) const;
    int attribute(const std::string& name) const;

    // Programs by a text of the caller's choice.
    static ShaderProgram* find(const std::string& key);
    static void store(const std::string& key, ShaderProgram* program);
    static void each(const std::function<void(const std::string& key, ShaderProgram*)>& function);
    // Plays a lost GL context: built-in programs are made anew, then the hook is called.
    static void setReloadHook(std::function<void()> hook);
    static void reloadAll();

private:
    unsigned _name = 0;
    std::unordered_map<std::string, int> _uniforms;
    std::unordered_map<std::string, int> _attributes;
};

// The values to draw with. They are read when a command is drawn: of two settings in one frame the last shows in both.
class ShaderState : public RefCounted {
public:
    using Value = std::variant<float, Vec2, Vec3, Vec4, Mat4, std::vector<float>, std::vector<Vec3>, std::vector<Vec4>>;
    static ShaderState* create(ShaderProgram* program);
    // One a program; null for null.
    static ShaderState* shared(ShaderProgram* program);
    ShaderState* copy() const;

    ShaderProgram* program() const { return _program; }
    // Names that the shader lacks are ignored.
    void set(const std::string& name, const Value& value);
    const Value* get(const std::string& name) const;
    void setTexture(const std::string& name, Texture* texture);

    // --- For GL calls inside a command.
    // `type` is a GL type; the offset counts from the bound buffer's start.
    void setAttribute(const std::string& name, int count, unsigned type, bool normalized, int stride, size_t offset);
    // Binds program, attributes, textures and values; the camera is the one that is being drawn. `texture` serves
    // "u_texture0" unless the state has one of its own.
    void apply(const Mat4& transform, Texture* texture = nullptr);

private:
    struct Attribute {
        int count;
        unsigned type;
        bool normalized;
        int stride;
        size_t offset;
    };
    RefPtr<ShaderProgram> _program;
    std::map<std::string, Value> _values;
    std::map<std::string, RefPtr<Texture>> _textures;
    std::map<std::string, Attribute> _attributes;
};

}  // namespace engine
