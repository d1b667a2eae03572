/*
 * Holds what one mesh looks like and issues its GL calls. Geometry, buffers and vertex layout come
 * from the shared MeshData; pictures, blending and program belong to the mesh, while place, tint
 * and light arrive with each drawing. A mesh with a skin uses the longer layout and takes its bone
 * matrices from the palette, which follows the version of the skeleton. Drawing binds pictures,
 * applies the shader state, sets uniforms, points the attributes into the buffers and only then
 * draws.
 */
#include "engine/model/Mesh.h"

#include <GLES2/gl2.h>

#include "engine/draw/Renderer.h"
#include "engine/draw/TextureCache.h"
#include "engine/model/ModelFile.h"
#include "engine/scene/Engine.h"

namespace engine {
namespace {

// In the order in which the file's reader lays them down.
const std::vector<Mesh::Attribute> PLAIN = {{"a_position", 3, GL_FLOAT},
                                            {"a_normal", 3, GL_FLOAT},
                                            {"a_color", 4, GL_FLOAT},
                                            {"a_texCoord", 2, GL_FLOAT},
                                            {"a_texCoord1", 2, GL_FLOAT}};
// Copies PLAIN, so it must stay below it: constants of one file are set up from top to bottom. The
// order here, the order of PLACES and the layout in the buffer have to agree.
const std::vector<Mesh::Attribute> SKINNED = [] {
    std::vector<Mesh::Attribute> attributes = PLAIN;
    attributes.push_back({"a_weights", 4, GL_FLOAT});
    attributes.push_back({"a_joints", 4, GL_FLOAT});
    return attributes;
}();
// The same, as places in every program.
constexpr ShaderProgram::Place PLACES[] = {ShaderProgram::Position, ShaderProgram::Normal,    ShaderProgram::VertexColor,
                                           ShaderProgram::TexCoord, ShaderProgram::TexCoord1, ShaderProgram::Weights,
                                           ShaderProgram::Joints};

// Stands where a mesh has no picture.
Texture* white() {
    // A single opaque pixel, made at the first call, when GL must be ready. The pointer is never
    // deleted, so no destructor touches the texture as the program ends.
    static const auto& texture = *new RefPtr<Texture>([] {
        const uint32_t pixel = 0xffffffff;
        const auto image = RefPtr<Image>::adopt(new Image);
        image->initWithPixels(&pixel, 1, 1, PixelFormat::RGBA8888);
        return Texture::create(*image);
    }());
    return texture;
}

}  // namespace

// --- Skin

Skin::Skin(Skeleton* skeleton, std::shared_ptr<const MeshData> data)
    : _skeleton(skeleton), _data(std::move(data)), _palette(_data->joints.size() * 3) {}

const Vec4* Skin::palette() {
    // The matrices are worked out anew only when the version has changed, so several drawings of
    // one pose share the work. The stored version starts at 0, so the skeleton has to report
    // another number for the first filling.
    const unsigned version = _skeleton->version();
    if (version == _version) return _palette.data();
    _version = version;
    for (size_t i = 0; i < _data->joints.size(); ++i) {
        // Read from right to left: the inverse bind matrix takes a vertex into the space of the
        // bone, and the bone's matrix takes it to where the bone is now. The fourth row would be 0
        // 0 0 1 and is left out. Joint 2 fills entries 6 to 8.
        const Mat4 matrix = _skeleton->bones()[_data->joints[i]]->worldMatrix() * _data->inverseBinds[i];
        for (int row = 0; row < 3; ++row) _palette[i * 3 + row] = matrix.row(row);
    }
    return _palette.data();
}

// --- Mesh

Mesh::Mesh(std::shared_ptr<const MeshData> data, Skeleton* skeleton)
    : _data(std::move(data)), _material(RefPtr<Material>::adopt(new Material(_data->materialName))), _transparent(_data->blends) {
    // Data with a skin needs a skeleton here, since the palette reads its version and bones.
    if (_data->isSkinned()) _skin = RefPtr<Skin>::adopt(new Skin(skeleton, _data));
    for (int slot = 0; slot < SLOTS; ++slot) {
        // A slot without a name or with a failed load stays null, and drawing binds the white
        // pixel there.
        if (_data->pictures[slot].empty()) continue;
        _textures[slot] = TextureCache::load(_data->pictures[slot]);
        if (_textures[slot]) _textures[slot]->setRepeat(true);
    }
}

Mesh::~Mesh() = default;

const std::string& Mesh::name() const { return _data->name; }

Texture* Mesh::texture(int slot) const { return slot >= 0 && slot < SLOTS ? _textures[slot].get() : nullptr; }

void Mesh::setTexture(int slot, Texture* texture) {
    if (slot >= 0 && slot < SLOTS) _textures[slot] = texture;
}

int Mesh::stageCount() const { return _data->stages; }
int Mesh::stageMode(int slot) const { return slot >= 0 && slot < SLOTS ? _data->modes[slot] : 0; }

void Mesh::setBlend(const BlendMode& blend) {
    _blend = blend;
    // Nothing sets this back, even if the blend mode is later an opaque one. The model then puts
    // the mesh among the transparent ones and writes no depth for it.
    _transparent = true;
}

const std::vector<Mesh::Attribute>& Mesh::attributes() const { return _skin ? SKINNED : PLAIN; }

// Tells what the file brought, not what the layout holds: attributes() lists colours even where
// this answers false for them. Positions are taken for granted, and an unknown name gives false.
bool Mesh::has(const std::string& attribute) const {
    static const std::pair<const char*, unsigned> BITS[] = {
        {"a_normal", MeshData::Normal},       {"a_color", MeshData::Color},     {"a_texCoord", MeshData::TexCoord},
        {"a_texCoord1", MeshData::TexCoord1}, {"a_weights", MeshData::Weights}, {"a_joints", MeshData::Joints}};
    for (const auto& [name, bit] : BITS)
        if (attribute == name) return _data->has & bit;
    return attribute == "a_position";
}

// A plain vertex has 3 + 3 + 4 + 2 + 2 = 14 floats, or 56 bytes; weights and joints make it 22
// floats, or 88 bytes.
int Mesh::vertexSize() const {
    int floats = 0;
    for (const Attribute& attribute : attributes()) floats += attribute.count;
    return floats * int(sizeof(float));
}

unsigned Mesh::vertexBuffer() const {
    _data->makeBuffers();
    return _data->vertexBuffer;
}

unsigned Mesh::indexBuffer() const {
    _data->makeBuffers();
    return _data->indexBuffer;
}

int Mesh::indexCount() const { return int(_data->indices.size()); }
unsigned Mesh::indexType() const { return _data->indexType(); }
unsigned Mesh::mode() const { return _data->mode; }

void Mesh::draw(const Look& look) {
    ShaderState* state = _state;
    if (!state) state = ShaderState::shared(ShaderProgram::builtin(_skin ? ShaderProgram::SkinnedMesh : ShaderProgram::Mesh));
    const ShaderProgram* program = state->program();
    // Without a usable program the mesh is left out, before any GL state has been touched.
    if (!program || !program->glName()) return;

    // Before the state, which may bring pictures of its own.
    for (int slot = 0; slot < SLOTS; ++slot) {
        glActiveTexture(GL_TEXTURE0 + slot);
        glBindTexture(GL_TEXTURE_2D, (_textures[slot] ? _textures[slot].get() : white())->glName());
    }
    // Back to unit 0, so that later binds which name no unit do not land on the last slot.
    glActiveTexture(GL_TEXTURE0);
    state->apply(look.transform);
    const auto set = [&](const char* name, const Vec3& value) {
        const int place = program->uniform(name);
        // A program need not use each of these values. GL also ignores place -1 by itself, so the
        // direct calls below need no test.
        if (place >= 0) glUniform3f(place, value.x, value.y, value.z);
    };
    set("u_ambient", look.ambient);
    set("u_directional", look.directional);
    set("u_lightDirection", look.lightDirection);
    set("u_uvSets", _data->coordinateSets);
    glUniform4f(program->uniform("u_tint"), look.tint.x, look.tint.y, look.tint.z, look.tint.w);
    glUniform2f(program->uniform("u_uvOffset"), _material->uvOffset.x, _material->uvOffset.y);
    if (_skin) glUniform4fv(program->uniform("u_matrixPalette"), int(_skin->paletteSize()), &_skin->palette()->x);

    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer());
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer());
    // What another mesh has enabled beyond these may point to a buffer that is gone. Shaders for both kinds of mesh tell
    // them apart by the weights.
    for (const int place : {ShaderProgram::Weights, ShaderProgram::Joints}) {
        glDisableVertexAttribArray(place);
        glVertexAttrib4f(place, 0, 0, 0, 0);
    }
    // Attributes and places advance together: a plain mesh uses the first five places, a skinned
    // one all seven, switching on again the two disabled above. While a buffer is bound, the
    // pointer is a byte offset: 0, 12, 24, 40, 48, then 56 for weights and 72 for joints.
    const int stride = vertexSize();
    size_t offset = 0;
    const ShaderProgram::Place* place = PLACES;
    for (const Attribute& attribute : attributes()) {
        glEnableVertexAttribArray(*place);
        glVertexAttribPointer(*place++, attribute.count, attribute.type, GL_FALSE, stride, reinterpret_cast<const void*>(offset));
        offset += attribute.count * sizeof(float);
    }

    glEnable(GL_DEPTH_TEST);
    glDepthMask(look.depthWrite);
    // Pictures and the shaders' results are multiplied by their opacity already.
    Renderer::applyBlend({_blend.source == GL_SRC_ALPHA ? GL_ONE : _blend.source, _blend.target});
    const auto drawAll = [this] { glDrawElements(mode(), indexCount(), indexType(), nullptr); };
    // This concerns solid meshes that fade. Transparent ones write no depth and take the single
    // drawing below.
    if (look.depthWrite && look.tint.w < 1) {
        // First only the depth: else the mesh's own back would shine through.
        glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
        drawAll();
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
        // The second drawing meets exactly the depths of the first, and under GL_LESS none of its
        // pixels would pass. GL_LESS is put back afterwards for the next mesh.
        glDepthFunc(GL_LEQUAL);
        drawAll();
        glDepthFunc(GL_LESS);
    } else {
        drawAll();
    }
    Engine::getInstance()->renderer()->count(1, indexCount());
}

}  // namespace engine
