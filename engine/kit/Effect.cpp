/*
 * Asks the game for an effect's resources through callbacks, keeps its time in frames and draws
 * its layers as blended squares with one shader. CreateAnimation makes the requests and reads the
 * layers from the effect's bytes, Update moves the frame, and Draw turns that frame into a share
 * of the life from which each layer works out its squares. A callback has to be set before the
 * request that it should answer. DrawBegin has to come before Draw, which relies on its program,
 * projection and corner array. The program and Scene are shared by all effects.
 */
#include "engine/kit/Effect.h"

#include <GLES2/gl2.h>

#include <array>

#include "engine/base/Text.h"
#include "engine/file/Missing.h"
#include "engine/kit/Kit.h"
#include "engine/kit/StandInFile.h"

namespace engine::kit::effect {

namespace {
constexpr size_t MEMORY_SIZE = 256, MEMORY_ALIGNMENT = 16;
constexpr float RUN_OUT_FRAMES = 30;
// What an endless effect takes for a round of its layers.
constexpr float ROUND_FRAMES = 30;
// A square is drawn so much nearer than it is, lest the body that it belongs to hide it.
constexpr float NEARER = 70;

struct Exchanges {
    Exchange request, discard;
};

// The enum's value is the index, so a further kind needs a larger array. Made on first use and
// never destroyed, it can be reached during static initialisation and at exit.
Exchanges& exchanges(Kind kind) {
    static auto* const all = new std::array<Exchanges, 5>;
    return (*all)[static_cast<size_t>(kind)];
}

// Without a callback the resource stays as it was and so counts as unanswered.
void call(const Exchange& exchange, Resource& resource) {
    if (exchange) exchange(resource);
}

// A square around a place, given by half its two sides; all as the viewer sees them.
constexpr char VERTEX_SHADER[] = R"(
    uniform mat4 projection;
    uniform vec3 place, across, up;
    attribute vec2 corner;
    varying vec2 point;
    void main() {
        point = corner;
        gl_Position = projection * vec4(place + across * corner.x + up * corner.y, 1.0);
    })";
// Without a picture: a soft disc.
constexpr char FRAGMENT_SHADER[] = R"(
    precision mediump float;
    uniform sampler2D picture;
    uniform bool hasPicture;
    uniform vec4 color;
    uniform float cover;
    varying vec2 point;
    void main() {
        vec4 texel = vec4(1.0, 1.0, 1.0, max(0.0, 1.0 - length(point)));
        if (hasPicture) texel = texture2D(picture, point * vec2(0.5, -0.5) + 0.5);
        gl_FragColor = vec4(texel.rgb * color.rgb, cover) * texel.a * color.a;
    })";

// 0 until the first DrawBegin; glIsProgram is false for 0, so that call builds it.
GLuint program = 0;

GLuint compile(GLenum kind, const char* text) {
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint done = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
    if (!done) logLine("effects: the built-in shader does not compile");
    return shader;
}

GLuint link() {
    const GLuint made = glCreateProgram();
    for (const GLuint shader : {compile(GL_VERTEX_SHADER, VERTEX_SHADER), compile(GL_FRAGMENT_SHADER, FRAGMENT_SHADER)}) {
        glAttachShader(made, shader);
        // This only marks the shader: GL keeps it for as long as it is attached to the program.
        glDeleteShader(shader);
    }
    // A binding takes effect at the next link, so it has to stand before it. DrawBegin feeds the
    // corners to location 0.
    glBindAttribLocation(made, 0, "corner");
    glLinkProgram(made);
    return made;
}

void setUniform(const char* name, const Vec3& value) {
    glUniform3f(glGetUniformLocation(program, name), value.x, value.y, value.z);
}

// Works in the viewer's space. The size follows the length of the node's right axis alone, so a
// node scaled by 2 along it doubles the square.
void drawSquare(const Layer::Square& square, bool isFlat, const Mat4& toWorld) {
    Vec3 place = Scene.view.transformPoint(toWorld.transformPoint(square.place));
    float reach = square.size * toWorld.right().length();
    // The last element is 0 in a perspective matrix and 1 in an orthographic one, where moving a
    // square nearer would not keep its place on the screen.
    const bool hasPerspective = Scene.projection.m[15] == 0;
    if (!isFlat && hasPerspective && place.length() > 2 * NEARER) {
        // At a distance of 700 the share is 0.9. Place and size shrink alike, so the square looks
        // the same and only its depth changes. Up to 140 it stays put, as the share would drop
        // below a half and then turn negative.
        const float share = 1 - NEARER / place.length();
        place *= share;
        reach *= share;
    }
    // A flat square lies in the world's ground plane whatever the node's own rotation; the others
    // take the viewer's axes and so face him.
    const Mat4 plane = (isFlat ? Scene.view * Mat4::rotationX(-90) : Mat4()) * Mat4::rotationZ(-square.turn);
    setUniform("place", place);
    setUniform("across", plane.right() * reach);
    setUniform("up", plane.up() * reach);
    glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
}
}  // namespace

SceneParameters Scene;

void SetResourceCallback(Kind kind, Exchange request, Exchange discard) {
    exchanges(kind) = {std::move(request), std::move(discard)};
}

void Init(int capacity, int flags) {
    log(format("effect init %d %d", capacity, flags));
    Resource shader;
    shader.name = "bmshaderpack";
    call(exchanges(Kind::Shader).request, shader);
    if (shader.bytes || shader.entry) call(exchanges(Kind::Shader).discard, shader);
}

const Resource& Animation::ask(Kind kind, const std::string& name, size_t size, size_t alignment) {
    Asked& asked = _asked.emplace_back(Asked{kind, name, {}});
    // Points into the stored record and not at the argument, so the name stays valid until the
    // discard.
    asked.resource.name = asked.name.c_str();
    asked.resource.size = size;
    asked.resource.alignment = alignment;
    call(exchanges(kind).request, asked.resource);
    return asked.resource;
}

// On failure the records made so far remain, and DestroyAnimation gives back what was answered.
bool Animation::load(const std::string& path) {
    _path = path;
    if (!ask(Kind::Memory, "animation", MEMORY_SIZE, MEMORY_ALIGNMENT).bytes) return false;
    const Resource& effect = ask(Kind::Effect, path);
    if (!effect.bytes) return false;
    const Lines lines = readStandIn(effect.bytes, effect.length);
    if (lines.empty()) return false;
    _life = static_cast<float>(exactReal(lines[0][0]));
    // Models are asked for before textures, wherever their lines stand. The order among textures
    // matters: a layer that names none gets the first one answered.
    for (const Kind kind : {Kind::Model, Kind::Texture})
        for (const auto& line : lines)
            if (line.size() == 2 && line[0] == (kind == Kind::Model ? "model" : "texture")) ask(kind, line[1]);
    for (const auto& line : lines)
        if (line[0] == "layer") _layers.emplace_back(line);
    if (_layers.empty()) _layers.emplace_back().isSteady = true;
    return true;
}

Animation* CreateAnimation(const std::string& path) {
    auto* const animation = new Animation;
    const bool isLoaded = animation->load(path);
    if (!isLoaded) missing::note("effect", path);
    log((isLoaded ? "effect create " : "effect missing ") + path);
    if (isLoaded) return animation;
    DestroyAnimation(animation);
    return nullptr;
}

void DestroyAnimation(Animation* animation) {
    if (!animation) return;
    // The memory was asked for first and so goes back last.
    for (auto asked = animation->_asked.rbegin(); asked != animation->_asked.rend(); ++asked)
        if (asked->isAnswered()) call(exchanges(asked->kind).discard, asked->resource);
    delete animation;
}

void DestroyGFXResources(Animation* animation) {
    if (!animation) return;
    for (auto& asked : animation->_asked) {
        if (asked.kind != Kind::Texture) continue;
        // An emptied record counts as unanswered. That lets the restore ask again and keeps
        // DestroyAnimation from discarding a texture name of the lost context. The name has to be
        // set anew, since the assignment clears it.
        asked.resource = {};
        asked.resource.name = asked.name.c_str();
    }
}

void RestoreGFXResources(Animation* animation) {
    if (!animation) return;
    for (auto& asked : animation->_asked)
        if (asked.kind == Kind::Texture && !asked.isAnswered()) call(exchanges(Kind::Texture).request, asked.resource);
}

void Animation::Update() {
    if (frameStep <= 0 || isExpired()) return;
    _frame += frameStep;
    // Set after the step, so the run-out counts from the new frame. Clearing the flag later does
    // not take it back.
    if (stopEmitting && _stopped < 0) _stopped = _frame;
}

// With a life of 60, an effect stopped at frame 50 lasts until 80, not 60. With a life of 0 and no
// stop it never expires.
bool Animation::isExpired() const { return _stopped >= 0 ? _frame >= _stopped + RUN_OUT_FRAMES : _life > 0 && _frame >= _life; }

// Leaves stopEmitting alone: while that is set, the next update begins the run-out again.
void Animation::Reset() {
    _frame = 0;
    _stopped = -1;
}

void DrawBegin() {
    // Its name is gone with a lost context.
    if (!glIsProgram(program)) program = link();
    // Static because GL keeps only the address and reads the corners at each draw call.
    static constexpr GLfloat CORNERS[] = {-1, -1, 1, -1, -1, 1, 1, 1};
    glUseProgram(program);
    glUniformMatrix4fv(glGetUniformLocation(program, "projection"), 1, GL_FALSE, Scene.projection.m);
    glUniform1i(glGetUniformLocation(program, "picture"), 0);
    // With a buffer bound, the address below would be taken as an offset into it.
    glBindBuffer(GL_ARRAY_BUFFER, 0);
    glEnableVertexAttribArray(0);
    glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, 0, CORNERS);
    glActiveTexture(GL_TEXTURE0);
    glEnable(GL_BLEND);
    glBlendEquation(GL_FUNC_ADD);
    // The shader's colour is already multiplied by its alpha. A cover of 0 writes alpha 0, which
    // leaves the background whole and adds light; a cover of 1 blends in the ordinary way.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDisable(GL_CULL_FACE);
    glEnable(GL_DEPTH_TEST);
    // Squares are hidden by what stands before them but do not hide one another.
    glDepthMask(GL_FALSE);
}

// Without a name: the first.
unsigned Animation::textureNamed(const std::string& name) const {
    for (const auto& asked : _asked)
        if (asked.kind == Kind::Texture && asked.resource.texture && (name.empty() || asked.name == name))
            return asked.resource.texture;
    // Draw takes 0 as the sign to show the soft disc.
    return 0;
}

void Animation::Draw() {
    if (isExpired()) return;
    const float round = _life > 0 ? _life : ROUND_FRAMES;
    // Frame 45 gives 0.75 with a life of 60 and 0.5 with an endless one. In a run-out beyond the
    // life it begins again: frame 70 of 60 gives a sixth.
    const float share = std::fmod(_frame, round) / round;
    for (const Layer& layer : _layers) {
        const GLuint texture = textureNamed(layer.texture);
        glUniform1i(glGetUniformLocation(program, "hasPicture"), texture != 0);
        glUniform1f(glGetUniformLocation(program, "cover"), layer.cover);
        glBindTexture(GL_TEXTURE_2D, texture);
        for (int index = 0; index < int(layer.count); ++index) {
            const Layer::Square square = layer.square(index, share);
            glUniform4f(glGetUniformLocation(program, "color"), color.r * layer.color.r, color.g * layer.color.g,
                        color.b * layer.color.b, color.a * square.opacity);
            drawSquare(square, layer.isFlat, transform ? *transform : Mat4());
        }
    }
}

void DrawEnd() {}

}  // namespace engine::kit::effect
