/*
 * Builds GL programs from short shader texts and feeds them uniforms, textures and attributes
 * before a draw. A program is made in three steps, `init`, `link` and `updateUniforms`; the last
 * fills the name tables that `ShaderState::apply` searches. Built-in programs are made on first
 * request and others can be stored by key, both in caches shared by the whole process. A state
 * only records values: they reach GL in `apply`, which takes the camera's matrices from the
 * renderer. Without a GL view, `init` and `link` report success without making anything.
 */
#include "engine/draw/ShaderProgram.h"

#include <GLES2/gl2.h>

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"
#include "engine/host/GlView.h"
#include "engine/scene/Engine.h"

namespace engine {

namespace {

// Both texts use the same precision, as GL demands for values that they share.
constexpr auto PREAMBLE = R"(
precision highp float;
precision highp int;
uniform mat4 u_mvp, u_modelView, u_projection, u_model;
uniform vec3 u_cameraPosition;
uniform sampler2D u_texture0, u_texture1, u_texture2;
uniform vec4 u_tint;
uniform vec2 u_uvOffset;
uniform vec3 u_ambient, u_directional, u_lightDirection;
)";

// The index is the attribute's place: `init` binds entry 0 to place 0 and so on, so the order must
// agree with the enumerators that `PlaceCount` ends.
constexpr const char* ATTRIBUTES[ShaderProgram::PlaceCount] = {"a_position",  "a_color",   "a_texCoord", "a_normal",
                                                               "a_texCoord1", "a_weights", "a_joints"};
// Kept apart from the preamble because a fragment shader may not declare attributes; `init` adds
// it to the vertex text alone.
constexpr auto ATTRIBUTE_TEXT = R"(
attribute vec4 a_position, a_color, a_weights, a_joints;
attribute vec3 a_normal;
attribute vec2 a_texCoord, a_texCoord1;
)";

constexpr auto SPRITE_VERTEX = R"(
varying vec4 v_color;
varying vec2 v_texCoord;
void main() {
    gl_Position = u_mvp * a_position;
    v_color = a_color;
    v_texCoord = a_texCoord;
}
)";

// Of a shrunk picture's small copies rather the larger one: it is sharper.
constexpr auto SPRITE_FRAGMENT = R"(
varying vec4 v_color;
varying vec2 v_texCoord;
void main() {
    gl_FragColor = v_color * texture2D(u_texture0, v_texCoord, -0.5);
}
)";

// Takes no texture. `apply` sets `u_tint` to white first, so without a tint of its own the vertex
// colour comes out unchanged.
constexpr auto COLOR_FRAGMENT = R"(
varying vec4 v_color;
void main() {
    gl_FragColor = v_color * u_tint;
}
)";

// Paired with the sprite's vertex text but ignores its `v_color`: one `u_color` holds for the
// whole draw.
constexpr auto TEXTURE_COLOR_FRAGMENT = R"(
uniform vec4 u_color;
varying vec2 v_texCoord;
void main() {
    gl_FragColor = u_color * texture2D(u_texture0, v_texCoord);
}
)";

// The normal gets a w of 0, so the model matrix turns and scales it but does not move it. Its
// length is put right in the fragment text.
constexpr auto MESH_VERTEX = R"(
varying vec2 v_texCoord;
varying vec3 v_normal;
void main() {
    gl_Position = u_mvp * a_position;
    v_normal = (u_model * vec4(a_normal, 0.0)).xyz;
    v_texCoord = a_texCoord + u_uvOffset;
}
)";

// Each joint takes three palette entries, the rows of a 3x4 matrix, so 180 entries hold 60 joints;
// joint 2 reads entries 6, 7 and 8. Joint numbers arrive as floats, and adding 0.5 before the cut
// to int rounds them. The weights are used as they come, so they must add up to 1 for a point to
// keep its scale.
constexpr auto SKINNED_MESH_VERTEX = R"(
uniform vec4 u_matrixPalette[180];
varying vec2 v_texCoord;
varying vec3 v_normal;
vec3 posed(vec4 point) {
    vec3 sum = vec3(0.0);
    for (int i = 0; i < 4; ++i) {
        int row = int(a_joints[i] + 0.5) * 3;
        sum += a_weights[i] * vec3(dot(u_matrixPalette[row], point), dot(u_matrixPalette[row + 1], point),
                                   dot(u_matrixPalette[row + 2], point));
    }
    return sum;
}
void main() {
    gl_Position = u_mvp * vec4(posed(a_position), 1.0);
    v_normal = (u_model * vec4(posed(vec4(a_normal, 0.0)), 0.0)).xyz;
    v_texCoord = a_texCoord + u_uvOffset;
}
)";

// u_lightDirection points to the light.
constexpr auto MESH_FRAGMENT = R"(
varying vec2 v_texCoord;
varying vec3 v_normal;
void main() {
    vec3 light = u_ambient + u_directional * max(dot(normalize(v_normal), u_lightDirection), 0.0);
    gl_FragColor = texture2D(u_texture0, v_texCoord) * vec4(light * u_tint.rgb * u_tint.a, u_tint.a);
}
)";

struct Builtin {
    const char* vertexText;
    const char* fragmentText;
};
// Indexed by `ShaderProgram::Kind`: a new kind needs its pair at the same position.
constexpr Builtin BUILTINS[] = {
    {SPRITE_VERTEX, SPRITE_FRAGMENT},        {SPRITE_VERTEX, SPRITE_FRAGMENT}, {SPRITE_VERTEX, COLOR_FRAGMENT},
    {SPRITE_VERTEX, TEXTURE_COLOR_FRAGMENT}, {MESH_VERTEX, MESH_FRAGMENT},     {SKINNED_MESH_VERTEX, MESH_FRAGMENT},
};

// The caches are never destroyed: at the program's end the GL context may be gone before them.
auto& builtins = *new std::map<int, RefPtr<ShaderProgram>>;
auto& stored = *new std::map<std::string, RefPtr<ShaderProgram>>;
auto& reloadHook = *new std::function<void()>;

// "NAME VALUE;NAME;" as one line each.
std::string defineLines(const std::string& defines) {
    std::string lines;
    for (size_t start = 0; start < defines.size();) {
        // With no further semicolon `find` gives npos, which `min` cuts to the size. "A 1;;B"
        // gives the lines "#define A 1" and "#define B"; the empty piece between the semicolons is
        // skipped.
        const size_t end = std::min(defines.find(';', start), defines.size());
        if (end > start) lines += "#define " + defines.substr(start, end - start) + "\n";
        start = end + 1;
    }
    return lines;
}

// 0 on failure.
unsigned compile(unsigned kind, const std::string& text) {
    const unsigned shader = glCreateShader(kind);
    const char* source = text.c_str();
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    int done = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
    if (done) return shader;
    char notes[1024] = "";
    glGetShaderInfoLog(shader, sizeof notes, nullptr, notes);
    logLine("ShaderProgram: %s text: %s", kind == GL_VERTEX_SHADER ? "vertex" : "fragment", notes);
    glDeleteShader(shader);
    return 0;
}

// Fills the same object again instead of making a new one, so pointers to a built-in program stay
// good across `reloadAll`. The reset comes first because `init` returns before its own when there
// is no GL view.
void build(ShaderProgram& program, int kind) {
    program.reset();
    const Builtin& texts = BUILTINS[kind];
    if (program.init(texts.vertexText, texts.fragmentText) && program.link()) program.updateUniforms();
}

// Gives -1 for an unknown name, the same answer GL gives, so callers test for a place of 0 or
// more.
int placeOf(const std::unordered_map<std::string, int>& places, const std::string& name) {
    const auto found = places.find(name);
    return found == places.end() ? -1 : found->second;
}

void bindTexture(int unit, unsigned name) {
    glActiveTexture(GL_TEXTURE0 + unit);
    glBindTexture(GL_TEXTURE_2D, name);
}

// Writes a value of any kind to its place in the program.
struct Writer {
    int place;
    void operator()(float v) const { glUniform1f(place, v); }
    void operator()(const Vec2& v) const { glUniform2f(place, v.x, v.y); }
    void operator()(const Vec3& v) const { glUniform3f(place, v.x, v.y, v.z); }
    void operator()(const Vec4& v) const { glUniform4f(place, v.x, v.y, v.z, v.w); }
    // ES 2 accepts only GL_FALSE here: it cannot transpose, so the matrix must already be stored
    // column by column.
    void operator()(const Mat4& v) const { glUniformMatrix4fv(place, 1, GL_FALSE, v.m); }
    void operator()(const std::vector<float>& v) const {
        if (!v.empty()) glUniform1fv(place, int(v.size()), v.data());
    }
    void operator()(const std::vector<Vec3>& v) const {
        // The count is in vectors, not floats: two Vec3 pass 2 and GL reads six floats in a row.
        // An empty list is skipped, as it has no first element to point to.
        if (!v.empty()) glUniform3fv(place, int(v.size()), &v[0].x);
    }
    void operator()(const std::vector<Vec4>& v) const {
        if (!v.empty()) glUniform4fv(place, int(v.size()), &v[0].x);
    }
};

}  // namespace

// --- ShaderProgram

ShaderProgram::~ShaderProgram() { reset(); }

ShaderProgram* ShaderProgram::builtin(Kind kind) {
    RefPtr<ShaderProgram>& program = builtins[kind];
    if (!program) {
        // `adopt` takes over the reference that `new` gave. The entry stays even if the build
        // fails, so later calls return the same object and do not compile again.
        program = RefPtr<ShaderProgram>::adopt(new ShaderProgram);
        build(*program, kind);
    }
    return program;
}

// The bare text, without preamble or attributes. `init` adds both, so it can be passed there with
// a fragment text of one's own.
const char* ShaderProgram::vertexText(Kind kind) { return BUILTINS[kind].vertexText; }

bool ShaderProgram::init(const std::string& vertexText, const std::string& fragmentText, const std::string& defines) {
    if (!GlView::exists()) return true;
    reset();
    // The defines stand before everything else, so they act on the preamble and on both texts.
    const std::string start = defineLines(defines) + PREAMBLE;
    const unsigned vertex = compile(GL_VERTEX_SHADER, start + ATTRIBUTE_TEXT + vertexText);
    const unsigned fragment = vertex ? compile(GL_FRAGMENT_SHADER, start + fragmentText) : 0;
    if (fragment) {
        _name = glCreateProgram();
        glAttachShader(_name, vertex);
        glAttachShader(_name, fragment);
        // Bindings take effect at the next link, so they must be made before `link`. Names that
        // the text does not use do no harm.
        for (int place = 0; place < PlaceCount; ++place) glBindAttribLocation(_name, place, ATTRIBUTES[place]);
    }
    // Attached ones live on until the program ends.
    if (vertex) glDeleteShader(vertex);
    if (fragment) glDeleteShader(fragment);
    return _name != 0;
}

bool ShaderProgram::link() {
    if (!GlView::exists()) return true;
    if (!_name) return false;
    glLinkProgram(_name);
    int done = 0;
    glGetProgramiv(_name, GL_LINK_STATUS, &done);
    if (done) return true;
    char notes[1024] = "";
    glGetProgramInfoLog(_name, sizeof notes, nullptr, notes);
    logLine("ShaderProgram: link: %s", notes);
    return false;
}

void ShaderProgram::updateUniforms() {
    _uniforms.clear();
    _attributes.clear();
    if (!_name) return;
    int count = 0, size = 0;
    unsigned type = 0;
    char name[256];
    glGetProgramiv(_name, GL_ACTIVE_UNIFORMS, &count);
    for (int i = 0; i < count; ++i) {
        glGetActiveUniform(_name, i, sizeof name, nullptr, &size, &type, name);
        // Arrays are listed by their first entry.
        const std::string whole = name;
        // An array comes as "u_matrixPalette[0]" and is filed as "u_matrixPalette". Without a
        // bracket `find` gives npos and the whole name is kept.
        _uniforms[whole.substr(0, whole.find('['))] = glGetUniformLocation(_name, name);
    }
    glGetProgramiv(_name, GL_ACTIVE_ATTRIBUTES, &count);
    for (int i = 0; i < count; ++i) {
        glGetActiveAttrib(_name, i, sizeof name, nullptr, &size, &type, name);
        _attributes[name] = glGetAttribLocation(_name, name);
    }
    // Needed for the sampler writes below; the program stays in use afterwards.
    glUseProgram(_name);
    for (int unit = 0; unit < 3; ++unit) {
        // Ties each of the preamble's samplers to the unit of its number once, so `apply` has only
        // to bind a texture to unit 0. Samplers that the linked program does not use are not
        // listed and give -1.
        const int place = uniform("u_texture" + std::to_string(unit));
        if (place >= 0) glUniform1i(place, unit);
    }
}

void ShaderProgram::reset() {
    // Without a GL view there is no context to delete in, so the name is merely forgotten.
    if (_name && GlView::exists()) glDeleteProgram(_name);
    _name = 0;
    _uniforms.clear();
    _attributes.clear();
}

int ShaderProgram::uniform(const std::string& name) const { return placeOf(_uniforms, name); }

int ShaderProgram::attribute(const std::string& name) const { return placeOf(_attributes, name); }

// The store keeps its reference; the caller gets a plain pointer, or null for an unknown key.
ShaderProgram* ShaderProgram::find(const std::string& key) {
    const auto found = stored.find(key);
    return found == stored.end() ? nullptr : found->second.get();
}

void ShaderProgram::store(const std::string& key, ShaderProgram* program) {
    if (program)
        stored[key] = program;
    else
        stored.erase(key);
}

void ShaderProgram::each(const std::function<void(const std::string& key, ShaderProgram*)>& function) {
    // A copy, so the function may call `store` during the loop without upsetting it, and each
    // program stays alive until the loop ends.
    const auto programs = stored;
    for (const auto& [key, program] : programs) function(key, program);
}

void ShaderProgram::setReloadHook(std::function<void()> hook) { reloadHook = std::move(hook); }

void ShaderProgram::reloadAll() {
    // Programs in the store are not rebuilt here. The hook comes last, when the built-in ones have
    // been through their build.
    for (const auto& [kind, program] : builtins) build(*program, kind);
    call(reloadHook);
}

// --- ShaderState

ShaderState* ShaderState::create(ShaderProgram* program) {
    auto* state = new ShaderState;
    state->_program = program;
    // The state is handed out without an owner, so whoever wants to keep it must take a reference.
    state->autorelease();
    return state;
}

// All callers with the same program get the same state, so a value set on it shows in every draw
// that uses it; `copy` gives one to change freely.
ShaderState* ShaderState::shared(ShaderProgram* program) {
    // The states hold their programs, so an address is never used twice.
    static auto& states = *new std::unordered_map<ShaderProgram*, RefPtr<ShaderState>>;
    // Must come before the lookup, which would add an entry for null.
    if (!program) return nullptr;
    RefPtr<ShaderState>& state = states[program];
    if (!state) state = create(program);
    return state;
}

// Program and textures are the same objects; the tables are separate, so a later `set` on one
// state does not reach the other.
ShaderState* ShaderState::copy() const {
    ShaderState* state = create(_program);
    state->_values = _values;
    state->_textures = _textures;
    state->_attributes = _attributes;
    return state;
}

void ShaderState::set(const std::string& name, const Value& value) { _values[name] = value; }

const ShaderState::Value* ShaderState::get(const std::string& name) const {
    const auto found = _values.find(name);
    return found == _values.end() ? nullptr : &found->second;
}

void ShaderState::setTexture(const std::string& name, Texture* texture) { _textures[name] = texture; }

// Records the layout only. With a vertex buffer bound, `offset` counts bytes from its start, so
// that buffer must be bound when `apply` runs.
void ShaderState::setAttribute(const std::string& name, int count, unsigned type, bool normalized, int stride, size_t offset) {
    _attributes[name] = {count, type, normalized, stride, offset};
}

void ShaderState::apply(const Mat4& transform, Texture* texture) {
    if (!_program || !_program->glName()) return;
    const ShaderProgram& program = *_program;
    glUseProgram(program.glName());
    // Names that the program lacks are passed over, so one set of standard values serves every
    // program.
    const auto write = [&](const char* name, const Value& value) {
        const int place = program.uniform(name);
        if (place >= 0) std::visit(Writer{place}, value);
    };

    const Renderer& renderer = *Engine::getInstance()->renderer();
    // Matrices act from right to left: node to world, world to camera, then projection in `u_mvp`.
    const Mat4 modelView = renderer.viewMatrix() * transform;
    write("u_model", transform);
    write("u_modelView", modelView);
    write("u_projection", renderer.projectionMatrix());
    write("u_mvp", renderer.projectionMatrix() * modelView);
    // The camera stands where the inverted view matrix puts the origin. The inversion is done only
    // for programs that ask for it.
    if (program.uniform("u_cameraPosition") >= 0) write("u_cameraPosition", renderer.viewMatrix().inverted().translation());
    // What GL starts with, black, would show nothing.
    for (const char* name : {"u_tint", "u_color"}) write(name, Vec4(1, 1, 1, 1));
    // GL keeps uniform values in the program between draws, so these defaults are written each
    // time, or another state's would remain.
    write("u_ambient", Vec3(1, 1, 1));
    // After the standard values, so a state's own value of the same name wins.
    for (const auto& [name, value] : _values) write(name.c_str(), value);

    // With null, unit 0 keeps whatever was bound before.
    if (texture) bindTexture(0, texture->glName());
    // The first units belong to the three textures of the preamble.
    int unit = 3;
    for (const auto& [name, own] : _textures) {
        const int place = program.uniform(name);
        if (place < 0 || !own) continue;
        // "u_texture2" has ten characters and its last gives unit 2; other names take 3, 4 and so
        // on in the table's order. An own "u_texture0" replaces the texture passed in, as it is
        // bound later.
        const bool numbered = name.size() == 10 && name.compare(0, 9, "u_texture") == 0;
        const int target = numbered ? name[9] - '0' : unit++;
        glUniform1i(place, target);
        bindTexture(target, own->glName());
    }
    // Leaves unit 0 active, so a later `glBindTexture` elsewhere does not land on the last unit
    // used here.
    glActiveTexture(GL_TEXTURE0);

    for (const auto& [name, a] : _attributes) {
        const int place = program.attribute(name);
        if (place < 0) continue;
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, a.count, a.type, a.normalized, a.stride, reinterpret_cast<const void*>(a.offset));
    }
}

}  // namespace engine
