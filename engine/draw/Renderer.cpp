/*
 * Collects what a visit of the node tree wants drawn and then turns it into GL calls, pass by pass
 * in the order of the camera flags. While nodes are visited, select() chooses the camera, clips
 * are stacked, and triangles and commands become items that remember both. drawPasses() then
 * uploads the vertices in one piece, clears each target before its first pass and draws the
 * opaque, transparent and flat items. Flat triangles are moved into world space at once, so
 * neighbours with the same look share a draw call. A record of known GL state saves repeated
 * settings and must be forgotten whenever other code may have changed them.
 */
#include "engine/draw/Renderer.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <deque>
#include <map>
#include <vector>

#include "engine/draw/FrameBuffer.h"
#include "engine/draw/Image.h"
#include "engine/draw/ShaderProgram.h"
#include "engine/draw/SmallCopies.h"
#include "engine/draw/Texture.h"
#include "engine/host/GlView.h"
#include "engine/model/Camera.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"

namespace engine {

namespace {

constexpr unsigned DEFAULT_FLAG = 1;
// The default camera and the one of the interface share this pass, in tree order.
constexpr unsigned INTERFACE_FLAG = 16;

// Indices have 16 bits.
constexpr size_t MAX_INDEXED = 65536;

// Up to so many pixels of a picture on one of the target they still blend well.
constexpr float MAX_SHRINKING = 1.75f;

// A corner in world space. Under a texture the colour is premultiplied.
struct Vertex {
    Vec3 position;
    Color4B color;
    Vec2 texCoord;
};
// Three floats, four bytes and two floats without padding. The size is the stride of the vertex
// pointers.
static_assert(sizeof(Vertex) == 24);

// A scissor box in pixels of the target.
struct Clip {
    bool on = false;
    int left = 0, bottom = 0, right = 0, top = 0;
    bool operator==(const Clip& o) const {
        return on == o.on && left == o.left && bottom == o.bottom && right == o.right && top == o.top;
    }
    // Clips that do not overlap leave crossed sides when they are cut with each other. Without
    // clipping nothing is empty.
    bool isEmpty() const { return on && (left >= right || bottom >= top); }
};

// The upright box round points on the target. Clip space: -1 to 1 on both axes is what shows.
struct Bounds {
    // Inside out at first, so the first point sets both corners, and a box without points is not
    // visible.
    Vec2 low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};

    void add(const Vec2& point) {
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
    bool isVisible() const { return high.x > -1 && low.x < 1 && high.y > -1 && low.y < 1; }
};

// A camera as this frame sees it.
struct View {
    RefPtr<Camera> camera;
    unsigned flag;
    RefPtr<FrameBuffer> buffer;
    Rect viewport;
    bool shown;
    Mat4 view, projection, both;
    // The target's pixels for a length of 1 in the world; 0 with perspective.
    float pixelsAPoint = 0;

    explicit View(Camera* camera_);
    void readMatrices();
    // Flag 1 is moved to 16, so cameras with flags such as 2, 4 or 8 are drawn before it.
    unsigned pass() const { return flag == DEFAULT_FLAG ? INTERFACE_FLAG : flag; }
    // Without perspective a corner's place on the target is a plain sum.
    bool isParallel() const { return both.m[3] == 0 && both.m[7] == 0 && both.m[11] == 0; }
    Vec2 toPixels(const Vec2& inClipSpace) const {
        const Size& size = viewport.size;
        return viewport.origin + Vec2((inClipSpace.x + 1) / 2 * size.width, (inClipSpace.y + 1) / 2 * size.height);
    }
    // Of a flat rectangle in some node's space.
    Bounds boundsOf(const Rect& rect, const Mat4& transform) const;
};

View::View(Camera* camera_)
    : camera(camera_),
      flag(camera->getFlag()),
      buffer(camera->getFrameBuffer()),
      viewport(camera->getViewport()),
      shown(camera->isShown()) {
    // A camera without a viewport of its own fills its buffer, or the window.
    if (viewport.size.isZero()) {
        if (buffer)
            viewport = Rect(0, 0, buffer->texture()->pixelWidth(), buffer->texture()->pixelHeight());
        else if (const GlView* window = Engine::getInstance()->view())
            viewport = window->viewport();
    }
    readMatrices();
}

void View::readMatrices() {
    view = camera->viewMatrix();
    projection = camera->projectionMatrix();
    both = projection * view;
    // Clip space is 2 wide. If 800 units fill 1600 pixels, the matrix scales by 0.0025, and 0.0025
    // * 1600 / 2 gives 2 pixels a unit.
    pixelsAPoint = isParallel() ? std::hypot(both.m[0], both.m[4]) * viewport.size.width / 2 : 0;
}

Bounds View::boundsOf(const Rect& rect, const Mat4& transform) const {
    Bounds bounds;
    const Mat4 toTarget = both * transform;
    for (const float x : {rect.minX(), rect.maxX()}) {
        for (const float y : {rect.minY(), rect.maxY()}) {
            // The divisor of perspective; with a parallel camera it is 1 and changes nothing.
            const Vec4 p = toTarget * Vec4(x, y, 0, 1);
            bounds.add(p.w > 0 ? Vec2(p.x, p.y) / p.w : Vec2(p.x, p.y));
        }
    }
    return bounds;
}

// One GL call's worth of triangles, or a command.
struct Item {
    const View* view;
    float globalZ;
    Clip clip = {};
    int command = -1;
    bool quads = false;
    size_t first = 0, count = 0;
    Texture* texture = nullptr;
    // Of the texture's small copies, or 0.
    int copy = 0;
    ShaderState* state = nullptr;
    BlendMode blend = {};

    // Decides whether more triangles may join this item's draw call, so whatever drawTriangles()
    // sets from an item has to be compared here. Commands never join.
    bool looksLike(const Item& o) const {
        return command < 0 && o.command < 0 && view == o.view && globalZ == o.globalZ && clip == o.clip && quads == o.quads &&
               texture == o.texture && copy == o.copy && state == o.state && blend == o.blend;
    }
};

// Drawn in this order: solid things fill the depth buffer, see-through ones are tested against it,
// and flat ones are laid on top.
struct Pass {
    std::vector<Item> opaque, transparent, flat;
};

Vertex place(const QuadVertex& corner, const Mat4& transform, bool premultiplied) {
    Color4B color = corner.color;
    // Red 200 at opacity 128 becomes 100. Full opacity would change nothing and is skipped.
    if (premultiplied && color.a != 255) {
        color.r = uint8_t(color.r * color.a / 255);
        color.g = uint8_t(color.g * color.a / 255);
        color.b = uint8_t(color.b * color.a / 255);
    }
    return {transform.transformPoint(corner.position), color, corner.texCoord};
}

// Without one a frame only visits.
bool hasSurface() {
    const GlView* const window = Engine::getInstance()->view();
    return window && window->isDrawing();
}

// A swarm shows one picture in many sizes. Of a picture that is stretched in parts, the first one keeps its size.
const QuadVertex* largestLikeFirst(const QuadVertex* quads, size_t count) {
    const auto width = [](const QuadVertex* quad) { return quad[0].position.distance(quad[1].position); };
    // Compares only quads whose first corner has the same place in the texture as that of the
    // first quad.
    const QuadVertex* largest = quads;
    for (const QuadVertex* quad = quads + 4; quad < quads + count; quad += 4)
        if (quad->texCoord == quads->texCoord && width(quad) > width(largest)) largest = quad;
    return largest;
}

void sortByGlobalZ(std::vector<Item>& items) {
    const auto lower = [](const Item& a, const Item& b) { return a.globalZ < b.globalZ; };
    // Stable, so equal heights keep the order of the tree. Mostly the items are in order already,
    // which the check finds without moving them.
    if (!std::is_sorted(items.begin(), items.end(), lower)) std::stable_sort(items.begin(), items.end(), lower);
}

// A program for glyphs, whose texture holds only opacity.
ShaderProgram* glyphProgram() {
    static constexpr auto FRAGMENT = R"(
varying vec4 v_color;
varying vec2 v_texCoord;
void main() {
    gl_FragColor = v_color * texture2D(u_texture0, v_texCoord).a;
}
)";
    // Built at the first glyph and kept from then on; a failed build is not tried again.
    static ShaderProgram* program = nullptr;
    if (!program) {
        program = new ShaderProgram;
        if (program->init(ShaderProgram::vertexText(ShaderProgram::Sprite), FRAGMENT) && program->link())
            program->updateUniforms();
    }
    return program;
}

}  // namespace

struct Renderer::State {
    // This frame's cameras, the default one first. Pointers to them stay valid for the frame.
    std::deque<View> views;
    RefPtr<Camera> defaultCamera;
    const View* view = nullptr;
    unsigned mask = 0;
    bool masksCount = false;
    // By rising flag. A buffer is cleared before its first pass.
    std::map<unsigned, Pass> passes;
    std::vector<const FrameBuffer*> cleared;
    // How many stand in a buffer, or in the window for null.
    std::map<const FrameBuffer*, int> figures;
    // In the window's place, while a figure there needs more samples than the window has.
    RefPtr<FrameBuffer> smoothWindow;
    std::vector<DrawCommand> commands;
    std::vector<Vertex> vertices;
    std::vector<RefPtr<RefCounted>> kept;
    std::vector<Clip> clips;
    int draws = 0, drawnVertices = 0;

    // GL objects.
    unsigned vertexBuffer = 0, indexBuffer = 0;
    int attributeCount = 0;
    RefPtr<Texture> white;

    // What GL is known to be set to; the defaults mean "unknown".
    struct Known {
        // Assigning an empty Known forgets everything at once, and the next draw sets its GL state
        // afresh.
        const View* view = nullptr;
        bool flat = false, clip = false, blend = false, base = false;
        Clip clipBox;
        BlendMode blendMode;
        size_t baseVertex = 0;
        unsigned program = 0;
        const Texture* texture = nullptr;
    } known;

    // Copied into each item, because the stack has been unwound by the time of drawing.
    Clip currentClip() const { return clips.empty() ? Clip() : clips.back(); }
    bool isDrawing() const;
    void collectViews(const Scene* scene);
    void look(const View* through);
    bool isOutside(const Vertex* corners, size_t count) const;
    int copyFor(const QuadVertex* quad, const Mat4& transform, const Texture* texture) const;
    void append(const QuadVertex* corners, size_t count, const Mat4& transform, bool quads, Item look);

    void makeObjects();
    unsigned targetOf(const FrameBuffer* buffer) const;
    void chooseSamples();
    void clearTarget(const FrameBuffer* buffer);
    bool isDrawnAfter(unsigned flag, const FrameBuffer* buffer) const;
    void drawPasses();
    void drawPass(Pass& pass);
    void enter(const View* next);
    void setClip(const Clip& clip);
    void run(const Item& item, DrawCommand::Queue queue);
    void drawTriangles(const Item& item);
    void setVertices(const Item& item);
    void chooseCopy(const Item& item, int copy);
    void setLook(const Item& item);
    void dropFrame();
};

Renderer::Renderer() : _state(std::make_unique<State>()) {}
Renderer::~Renderer() = default;

// --- Collecting

bool Renderer::State::isDrawing() const { return view && view->shown && hasSurface(); }

void Renderer::State::collectViews(const Scene* scene) {
    const Size window = Engine::getInstance()->windowSize();
    if (!defaultCamera) defaultCamera = Camera::create();
    // Set anew each frame, so it follows a change of the window's size.
    defaultCamera->setOrthographic(window.width, window.height, -1024, 1024);
    views.clear();
    views.emplace_back(defaultCamera);
    if (scene) {
        for (Camera* camera : scene->cameras()) views.emplace_back(camera);
    }
    // Creates the passes even if nothing gets added to them, since targets are cleared only on the
    // way through the passes.
    for (const View& each : views) passes[each.pass()];
}

void Renderer::State::look(const View* through) {
    view = through;
    Camera::setCurrent(through ? through->camera.get() : nullptr);
}

void Renderer::select(unsigned mask) {
    State& s = *_state;
    // Does nothing under the notification node, which stays with the default camera whatever its
    // masks say.
    if (!s.masksCount || mask == s.mask || s.views.empty()) return;
    s.mask = mask;
    // The lowest flag wins; of cameras with the same one a visible one.
    const View* best = nullptr;
    // Starts behind the default camera, which is only the choice when no other one matches.
    for (size_t i = 1; i < s.views.size(); ++i) {
        const View& view = s.views[i];
        if (!(view.flag & mask)) continue;
        if (!best || view.flag < best->flag || (view.flag == best->flag && !best->shown)) best = &view;
    }
    s.look(best ? best : &s.views.front());
}

void Renderer::addFigure() {
    if (_state->isDrawing()) ++_state->figures[_state->view->buffer];
}

void Renderer::add(const DrawCommand& command) {
    State& s = *_state;
    // Hidden cameras and empty clips drop the command here, so it costs nothing later.
    if (!s.isDrawing() || s.currentClip().isEmpty()) return;
    Pass& pass = s.passes[s.view->pass()];
    auto& items = command.queue == DrawCommand::Opaque        ? pass.opaque
                  : command.queue == DrawCommand::Transparent ? pass.transparent
                                                              : pass.flat;
    Item item{s.view, command.globalZ, s.currentClip()};
    // An index rather than a pointer, because the vector may move its commands as it grows.
    item.command = int(s.commands.size());
    items.push_back(item);
    s.commands.push_back(command);
}

void Renderer::addQuads(const Quad* quads, size_t count, const Mat4& transform, Texture* texture, const BlendMode& blend,
                        float globalZ, ShaderState* state) {
    Item look{_state->view, globalZ, _state->currentClip()};
    look.texture = texture, look.blend = blend, look.state = state;
    // Lets the quads be read as one plain row of corners, four to a quad.
    static_assert(sizeof(Quad) == 4 * sizeof(QuadVertex));
    _state->append(&quads->lowerLeft, count * 4, transform, true, look);
}

void Renderer::addTriangles(const QuadVertex* corners, size_t count, const Mat4& transform, Texture* texture,
                            const BlendMode& blend, float globalZ, ShaderState* state) {
    Item look{_state->view, globalZ, _state->currentClip()};
    look.texture = texture, look.blend = blend, look.state = state;
    _state->append(corners, count, transform, false, look);
}

void Renderer::State::append(const QuadVertex* corners, size_t count, const Mat4& transform, bool quads, Item look) {
    if (!isDrawing() || look.clip.isEmpty()) return;
    look.quads = quads;
    // Under a texture everything is premultiplied, so "times own opacity" is done already.
    if (look.texture && look.blend.source == GL_SRC_ALPHA) look.blend.source = GL_ONE;

    if (quads && look.texture && SmallCopies::areAllowed(look.texture))
        look.copy = copyFor(largestLikeFirst(corners, count), transform, look.texture);

    std::vector<Item>& items = passes[view->pass()].flat;
    // Quads are tested and dropped one by one; loose triangles are taken or dropped as a whole.
    const size_t step = quads ? 4 : count;
    for (size_t i = 0; i < count; i += step) {
        Item* last = items.empty() ? nullptr : &items.back();
        // Joining needs the same look, vertices that follow on directly, and a total that 16-bit
        // indices can reach.
        const bool joins =
            last && last->looksLike(look) && last->first + last->count == vertices.size() && last->count + step <= MAX_INDEXED;
        // The indices count from a multiple of four.
        if (!joins) vertices.resize((vertices.size() + 3) / 4 * 4);
        const size_t first = vertices.size();
        for (size_t k = i; k < i + step; ++k) vertices.push_back(place(corners[k], transform, look.texture));
        // Tested after the move into world space, so what lies outside is simply cut off the end
        // again. The item before it stays open for joining.
        if (isOutside(&vertices[first], step)) {
            vertices.resize(first);
            continue;
        }
        if (joins) {
            last->count += step;
            continue;
        }
        look.first = first, look.count = step;
        items.push_back(look);
        // Items hold bare pointers, so these references keep texture and state alive until the
        // frame is dropped. Joined triangles use those of the first.
        if (look.texture) kept.emplace_back(look.texture);
        if (look.state) kept.emplace_back(look.state);
    }
}

bool Renderer::State::isOutside(const Vertex* corners, size_t count) const {
    // With perspective the plain sums below would be wrong, so nothing is dropped.
    if (!view->isParallel()) return false;
    Bounds bounds;
    const float* m = view->both.m;
    for (size_t i = 0; i < count; ++i) {
        const Vec3& p = corners[i].position;
        bounds.add({m[0] * p.x + m[4] * p.y + m[8] * p.z + m[12], m[1] * p.x + m[5] * p.y + m[9] * p.z + m[13]});
    }
    if (!bounds.isVisible()) return true;
    if (clips.empty()) return false;
    const Clip& clip = clips.back();
    const Vec2 from = view->toPixels(bounds.low), to = view->toPixels(bounds.high);
    // Compared in pixels of the target, the unit of the clips. Merely touching the edge counts as
    // outside.
    return to.x <= clip.left || from.x >= clip.right || to.y <= clip.bottom || from.y >= clip.top;
}

// 0 unless the picture is drawn clearly smaller than it is, both ways: what is only squeezed lies about its detail.
int Renderer::State::copyFor(const QuadVertex* quad, const Mat4& transform, const Texture* texture) const {
    const float width = float(texture->pixelWidth()), height = float(texture->pixelHeight());
    const auto shrinking = [&](const QuadVertex& from, const QuadVertex& to) {
        const Vec3 way = transform.transformPoint(to.position) - transform.transformPoint(from.position);
        const float shown = std::hypot(way.x, way.y) * view->pixelsAPoint;
        const Vec2 part = to.texCoord - from.texCoord;
        return shown > 0 ? std::hypot(part.x * width, part.y * height) / shown : 0;
    };
    // The lower edge and the left edge are measured. A picture 256 pixels wide and high shown on
    // 64 shrinks by 4 and gets copy 2; if only one side shrinks, the whole picture is used. With
    // perspective pixelsAPoint is 0, and so is the result.
    const float least = std::min(shrinking(quad[0], quad[1]), shrinking(quad[0], quad[2]));
    return least > MAX_SHRINKING ? int(std::lround(std::log2(least))) : 0;
}

void Renderer::pushClip(const Rect& rect, const Mat4& transform) {
    State& s = *_state;
    if (!s.view) return;
    // A turned rectangle clips by the upright box round it, because a GL scissor cannot be turned.
    const Bounds bounds = s.view->boundsOf(rect, transform);
    const Vec2 from = s.view->toPixels(bounds.low), to = s.view->toPixels(bounds.high);
    // Far off values would not fit an int.
    const auto toInt = [](float pixel) { return int(std::lround(std::clamp(pixel, -16384.f, 16384.f))); };
    Clip clip{true, toInt(from.x), toInt(from.y), toInt(to.x), toInt(to.y)};
    const Clip outer = s.currentClip();
    // A nested clip can only narrow the one around it.
    if (outer.on) {
        clip.left = std::max(clip.left, outer.left), clip.right = std::min(clip.right, outer.right);
        clip.bottom = std::max(clip.bottom, outer.bottom), clip.top = std::min(clip.top, outer.top);
    }
    s.clips.push_back(clip);
}

void Renderer::popClip() {
    if (!_state->clips.empty()) _state->clips.pop_back();
}

bool Renderer::isOnScreen(const Mat4& transform, const Size& size) const {
    const Rect own({}, size);
    // Outside a frame there is no camera to ask, so the node's box is compared with the window.
    if (_state->view) return _state->view->boundsOf(own, transform).isVisible();
    return own.transformed(transform).intersects(Rect({}, Engine::getInstance()->windowSize()));
}

// --- Drawing

void Renderer::drawFrame(Scene* scene, SceneNode* notificationNode) {
    State& s = *_state;
    s.draws = s.drawnVertices = 0;
    s.collectViews(scene);
    // Without a surface the trees are still visited, but no GL call is made for them.
    const bool draws = hasSurface();
    if (draws) s.makeObjects();
    const auto show = [&](SceneNode* tree, bool masksCount) {
        s.masksCount = masksCount;
        // Back to the default camera with no mask, so that select() reacts to the first mask other
        // than 0.
        s.mask = 0;
        s.look(&s.views.front());
        if (tree) {
            select(tree->getCameraMask());
            tree->visit(this, Mat4(), 0);
        }
        if (draws) s.drawPasses();
        s.dropFrame();
    };
    // The notification node comes second and is drawn over the finished scene. The list of cleared
    // targets outlasts both calls, so the scene is not wiped in between.
    show(scene, true);
    show(notificationNode, false);
    // Both trees must be in the substitute before it is copied.
    if (draws && s.smoothWindow) {
        s.smoothWindow->finish();
        s.smoothWindow->copyToWindow();
    }
    s.cleared.clear();
    s.figures.clear();
    // Before the views go, so that no pointer to one of them is left.
    s.look(nullptr);
    // They hold cameras and buffers.
    s.views.clear();
}

void Renderer::State::dropFrame() {
    passes.clear();
    commands.clear();
    vertices.clear();
    kept.clear();
    clips.clear();
}

void Renderer::State::makeObjects() {
    // The vertex buffer's name doubles as the mark that this has been done.
    if (vertexBuffer) return;
    glGenBuffers(1, &vertexBuffer);
    glGenBuffers(1, &indexBuffer);
    glGetIntegerv(GL_MAX_VERTEX_ATTRIBS, &attributeCount);
    std::vector<uint16_t> indices;
    // Six indices for each of 16384 quads. Corners run lower left, lower right, upper left, upper
    // right, and both triangles share the diagonal from 1 to 2.
    indices.reserve(MAX_INDEXED / 4 * 6);
    for (size_t corner = 0; corner < MAX_INDEXED; corner += 4)
        for (const int i : {0, 1, 2, 2, 1, 3}) indices.push_back(uint16_t(corner + i));
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * 2, indices.data(), GL_STATIC_DRAW);
    // Stands in where an item has no texture. White leaves the vertex colour as it is, so the same
    // program serves both.
    const uint32_t pixels[4] = {~0u, ~0u, ~0u, ~0u};
    Image image;
    image.initWithPixels(pixels, 2, 2, PixelFormat::RGBA8888);
    white = Texture::create(image);
}

unsigned Renderer::State::targetOf(const FrameBuffer* buffer) const {
    // Null means the window, or its smooth substitute while there is one; 0 is GL's own
    // framebuffer.
    if (!buffer) buffer = smoothWindow;
    return buffer ? buffer->glName() : 0;
}

// Once a frame, when all figures have been visited.
void Renderer::State::chooseSamples() {
    GlView& window = *Engine::getInstance()->view();
    for (const View& each : views)
        if (each.buffer) each.buffer->setSamples(window.samplesFor(figures[each.buffer]));
    // A window that is smooth by itself needs no substitute, nor does a count of 1.
    const int samples = window.isSmooth() ? 1 : window.samplesFor(figures[nullptr]);
    if (samples == 1) {
        smoothWindow = nullptr;
    } else if (!smoothWindow) {
        const Size size = window.frameSize();
        smoothWindow = FrameBuffer::create(int(size.width), int(size.height), PixelFormat::RGBA8888, true);
        if (smoothWindow) smoothWindow->setSamples(samples);
    }
}

void Renderer::State::clearTarget(const FrameBuffer* buffer) {
    const Color4F color = buffer ? buffer->getClearColor() : Engine::getInstance()->getClearColor();
    glBindFramebuffer(GL_FRAMEBUFFER, targetOf(buffer));
    // GL applies scissor and write masks to clearing as well, so leftovers of an earlier draw
    // would spare parts of the target.
    glDisable(GL_SCISSOR_TEST);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glDepthMask(GL_TRUE);
    // The window is cleared to full opacity; a buffer may begin clear.
    glClearColor(color.r, color.g, color.b, buffer ? color.a : 1);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    known = {};
}

bool Renderer::State::isDrawnAfter(unsigned flag, const FrameBuffer* buffer) const {
    return std::any_of(views.begin(), views.end(), [&](const View& each) { return each.buffer == buffer && each.pass() > flag; });
}

void Renderer::State::drawPasses() {
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, vertices.size() * sizeof(Vertex), vertices.data(), GL_STREAM_DRAW);
    // A visit may have moved the cameras.
    for (View& each : views) each.readMatrices();
    known = {};
    // Only before the first clearing of the frame, because this decides which framebuffer stands
    // for the window.
    if (cleared.empty()) chooseSamples();
    for (auto& [flag, pass] : passes) {
        // Clears the targets of this pass that are still untouched, before anything of the pass is
        // drawn. Null for the window is entered in the list like a buffer.
        for (const View& each : views) {
            const FrameBuffer* buffer = each.buffer;
            if (each.pass() != flag || std::find(cleared.begin(), cleared.end(), buffer) != cleared.end()) continue;
            cleared.push_back(buffer);
            clearTarget(buffer);
        }
        drawPass(pass);
        // A buffer is finished once no later pass draws into it, so that later passes can use its
        // picture.
        for (const View& each : views)
            if (each.buffer && each.pass() == flag && !isDrawnAfter(flag, each.buffer)) each.buffer->finish();
        known = {};
    }
    known = {};
}

void Renderer::State::drawPass(Pass& pass) {
    for (const Item& item : pass.opaque) run(item, DrawCommand::Opaque);

    // Along the camera's axis: the further, the lower.
    const auto depth = [this](const Item& item) {
        return item.view->view.transformPoint(commands[item.command].transform.translation()).z;
    };
    // The camera looks along its negative z axis, so -10 is drawn before -2: from far to near, as
    // blending needs. The global height goes before depth.
    std::stable_sort(pass.transparent.begin(), pass.transparent.end(), [&](const Item& a, const Item& b) {
        return a.globalZ != b.globalZ ? a.globalZ < b.globalZ : depth(a) < depth(b);
    });
    for (const Item& item : pass.transparent) run(item, DrawCommand::Transparent);

    sortByGlobalZ(pass.flat);
    // Flat things count by order only, so what follows a quad starts with a clear depth; commands in a row share it.
    bool freshDepth = false;
    for (const Item& item : pass.flat) {
        if (item.command < 0) {
            drawTriangles(item);
            freshDepth = false;
            continue;
        }
        // View and clip come first, so that only the right part of the right target loses its
        // depth. The depth mask has to be open, or clearing would do nothing.
        if (!freshDepth) {
            enter(item.view);
            setClip(item.clip);
            glDepthMask(GL_TRUE);
            glClear(GL_DEPTH_BUFFER_BIT);
            freshDepth = true;
        }
        run(item, DrawCommand::Flat);
    }
}

void Renderer::State::enter(const View* next) {
    if (known.view == next) return;
    // Forgetting the program matters most here: the camera's matrix is sent only when the program
    // seems to change.
    known = {};
    known.view = next;
    look(next);
    glBindFramebuffer(GL_FRAMEBUFFER, targetOf(next->buffer));
    glViewport(int(next->viewport.origin.x), int(next->viewport.origin.y), int(next->viewport.size.width),
               int(next->viewport.size.height));
}

void Renderer::State::setClip(const Clip& clip) {
    if (known.clip && known.clipBox == clip) return;
    known.clip = true, known.clipBox = clip;
    if (clip.on) {
        glEnable(GL_SCISSOR_TEST);
        glScissor(clip.left, clip.bottom, clip.right - clip.left, clip.top - clip.bottom);
    } else {
        glDisable(GL_SCISSOR_TEST);
    }
}

void Renderer::State::run(const Item& item, DrawCommand::Queue queue) {
    enter(item.view);
    setClip(item.clip);
    // A fixed starting point for each command, whatever ran before. The command may change it
    // freely.
    applyBlend(BlendMode::premultiplied);
    glEnable(GL_BLEND);
    glDisable(GL_CULL_FACE);
    // Opaque things leave the target's opacity alone.
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, queue != DrawCommand::Opaque);
    glDepthMask(queue == DrawCommand::Opaque);
    if (queue == DrawCommand::Flat)
        glDisable(GL_DEPTH_TEST);
    else
        glEnable(GL_DEPTH_TEST);
    const DrawCommand& command = commands[item.command];
    if (command.draw) command.draw();
    // The command may have left any GL state behind.
    known = {};
}

void Renderer::State::drawTriangles(const Item& item) {
    enter(item.view);
    setClip(item.clip);
    if (!known.flat) {
        known.flat = true;
        glEnable(GL_BLEND);
        glDisable(GL_CULL_FACE);
        glDisable(GL_DEPTH_TEST);
        glDepthMask(GL_FALSE);
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    }
    if (!known.blend || known.blendMode != item.blend) {
        applyBlend(item.blend);
        known.blend = true, known.blendMode = item.blend;
    }
    // Comes before the offset is taken below, because it can move the base vertex.
    setVertices(item);
    // Before setLook(), which then binds the texture again, as chooseCopy() makes it unknown.
    if (item.copy > 0) chooseCopy(item, item.copy);
    setLook(item);
    const size_t first = item.first - known.baseVertex;
    if (item.quads) {
        // With an index buffer bound, the pointer is an offset in bytes. Vertex 8 begins quad 2,
        // so 12 indices of 2 bytes are skipped: 24.
        const void* offset = reinterpret_cast<const void*>(first / 4 * 6 * sizeof(uint16_t));
        glDrawElements(GL_TRIANGLES, int(item.count / 4 * 6), GL_UNSIGNED_SHORT, offset);
    } else {
        glDrawArrays(GL_TRIANGLES, int(first), int(item.count));
    }
    // Others draw the texture, too, and expect it whole.
    if (item.copy > 0) chooseCopy(item, 0);
    ++draws;
    drawnVertices += int(item.count);
}

void Renderer::State::chooseCopy(const Item& item, int copy) {
    SmallCopies::choose(item.texture, copy);
    known.texture = nullptr;
}

void Renderer::State::setVertices(const Item& item) {
    const size_t base = known.baseVertex;
    // Stays as long as the item lies within reach of 16-bit indices from the present base.
    if (known.base && item.first >= base && item.first + item.count <= base + MAX_INDEXED) return;
    if (!known.base) {
        glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
        // Commands may have switched on other attributes, which would still point into their
        // buffers.
        for (int place = 0; place < attributeCount; ++place) {
            if (place <= ShaderProgram::TexCoord)
                glEnableVertexAttribArray(place);
            else
                glDisableVertexAttribArray(place);
        }
    }
    // The vertex pointers are moved to the item, so the indices start from 0 again. A quad item at
    // vertex 70000 could not be reached from base 0.
    known.base = true, known.baseVertex = item.first;
    const auto point = [&](int place, int count, unsigned type, bool normalized, size_t offset) {
        const void* start = reinterpret_cast<const void*>(item.first * sizeof(Vertex) + offset);
        glVertexAttribPointer(place, count, type, normalized, sizeof(Vertex), start);
    };
    point(ShaderProgram::Position, 3, GL_FLOAT, false, offsetof(Vertex, position));
    point(ShaderProgram::VertexColor, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, color));
    point(ShaderProgram::TexCoord, 2, GL_FLOAT, false, offsetof(Vertex, texCoord));
}

void Renderer::State::setLook(const Item& item) {
    Texture* texture = item.texture ? item.texture : white.get();
    if (item.state) {
        // No transform, since the vertices are in world space already. Applying a state replaces
        // program and texture, so both count as unknown afterwards.
        item.state->apply(Mat4(), texture);
        known.program = 0, known.texture = nullptr;
        return;
    }
    // Textures with only opacity read as black in the usual program, so glyphs take their colour
    // from the vertices.
    const bool glyphs = texture->format() == PixelFormat::A8;
    const ShaderProgram* program = glyphs ? glyphProgram() : ShaderProgram::builtin(ShaderProgram::Sprite);
    if (known.program != program->glName()) {
        known.program = program->glName();
        glUseProgram(known.program);
        // A program keeps its uniforms, so once is enough until the program or the view changes.
        glUniformMatrix4fv(program->uniform("u_mvp"), 1, GL_FALSE, item.view->both.m);
    }
    if (known.texture != texture) {
        known.texture = texture;
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, texture->glName());
    }
}

// --- Around GL calls of others

const Mat4& Renderer::viewMatrix() const {
    // Static, because a reference is returned and must outlive the call.
    static const Mat4 none;
    return _state->view ? _state->view->view : none;
}

const Mat4& Renderer::projectionMatrix() const {
    static const Mat4 none;
    return _state->view ? _state->view->projection : none;
}

void Renderer::applyBlend(const BlendMode& blend) {
    glBlendEquation(GL_FUNC_ADD);
    // Only colours follow the given factors. Opacity is always laid over what is there: 0.5 on 0.5
    // gives 0.75, even with additive light.
    glBlendFuncSeparate(blend.source, blend.target, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

// For code that changes GL state outside a command; after commands it happens by itself.
void Renderer::forgetState() { _state->known = {}; }

// Called by commands that issue their own GL draws. The sums start over with each drawFrame() and
// can be read until the next one.
void Renderer::count(int draws, int vertices) {
    _state->draws += draws;
    _state->drawnVertices += vertices;
}

int Renderer::drawCount() const { return _state->draws; }

int Renderer::vertexCount() const { return _state->drawnVertices; }

RefPtr<Image> Renderer::capture(FrameBuffer* buffer) {
    auto image = RefPtr<Image>::adopt(new Image);
    const GlView* window = Engine::getInstance()->view();
    // The result is never null; without a window it is an image of size 0.
    if (!window) return image;
    const int width = buffer ? buffer->texture()->pixelWidth() : int(window->frameSize().width);
    const int height = buffer ? buffer->texture()->pixelHeight() : int(window->frameSize().height);
    if (!image->initWithPixels(nullptr, width, height, buffer ? PixelFormat::RGBA8888 : PixelFormat::RGB888)) return image;
    // Read with four parts even for the window, as GL ES promises this format for byte targets.
    std::vector<uint8_t> pixels(size_t(width) * height * 4);
    glBindFramebuffer(GL_FRAMEBUFFER, buffer ? buffer->pictureName() : 0);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());

    // GL's rows begin at the bottom; the window has no opacity.
    const int parts = buffer ? 4 : 3;
    uint8_t* to = image->pixels();
    // Turns the picture over, from the last row GL delivered to the first, and leaves out the
    // fourth byte for the window.
    for (int y = height - 1; y >= 0; --y) {
        const uint8_t* from = &pixels[size_t(y) * width * 4];
        for (int x = 0; x < width; ++x, from += 4, to += parts) std::memcpy(to, from, parts);
    }
    return image;
}

}  // namespace engine
