/*
 * Draws a textured board, a grid and a wire ball. Each `init` works out the vertices once and
 * stores them in primitives; `draw` only queues commands with the node's transform, so a new size
 * or colour needs a new `init`. Grid and ball share `colored` for their vertex layout. `draw`
 * relies on an `init` that succeeded, as it uses the primitives without a check.
 */
#include "lib/cc/graphics/DrawNodes3D.h"

#include <cmath>

#include "engine/draw/TextureCache.h"

namespace talvek {

namespace {

// The layout must match the attribute list in `colored`: three floats for the place, then four
// bytes for the colour. A field added here would shift what the shader reads.
struct ColorVertex {
    Vec3 position;
    Color4B color;
};

Primitive* colored(Primitive::Mode mode, const std::vector<ColorVertex>& vertices) {
    return Primitive::create(mode, {{"a_position", 3, Primitive::Attribute::Floats}, {"a_color", 4, Primitive::Attribute::Bytes}},
                             vertices.data(), vertices.size() * sizeof(ColorVertex));
}

// Sine and cosine of a circle in so many steps, the start again at the end. A negative number runs the other way round.
struct tCircleTable {
    std::vector<float> sines, cosines;
    explicit tCircleTable(int steps) { _build(sines, cosines, steps); }

    static void _build(std::vector<float>& sines, std::vector<float>& cosines, int steps) {
        const int size = std::abs(steps);
        // The sign of `steps` passes into the angle and so sets the direction: 4 steps give the
        // sines 0, 1, 0, -1, 0, and -4 give 0, -1, 0, 1, 0. Zero steps would divide by zero, so 1
        // stands in.
        const float step = 2 * PI / float(steps ? steps : 1);
        // The first and last entries keep these values and are not computed, so the circle closes
        // without a rounding gap.
        sines.assign(size_t(size) + 1, 0);
        cosines.assign(size_t(size) + 1, 1);
        for (int i = 1; i < size; ++i) {
            sines[i] = std::sin(float(i) * step);
            cosines[i] = std::cos(float(i) * step);
        }
    }
};

}  // namespace

// --- DrawBoard

DrawBoard* DrawBoard::createWithFile(const std::string& imagePath, const Size& size) {
    auto* const board = new DrawBoard;
    // The pool owns the first reference: a board whose `init` fails is freed later without further
    // care, and a caller who wants to keep one must retain it.
    board->autorelease();
    return board->initWithFile(imagePath, size) ? board : nullptr;
}

DrawBoard* DrawBoard::createWithTexture(Texture* texture, const Size& size) {
    auto* const board = new DrawBoard;
    board->autorelease();
    return board->initWithTexture(texture, size) ? board : nullptr;
}

bool DrawBoard::initWithFile(const std::string& imagePath, const Size& size) {
    return initWithTexture(TextureCache::load(imagePath), size);
}

bool DrawBoard::initWithTexture(Texture* texture, const Size& size) {
    // The check for null also covers a file that gave no texture, since `initWithFile` passes the
    // result straight on.
    if (!texture || !init()) return false;
    const float w = size.width, h = size.height;
    // Place and texture coordinate of each corner.
    const float corners[][5] = {{-w, 0, h, 0, 0}, {w, 0, h, 1, 0}, {-w, 0, -h, 0, 1}, {w, 0, -h, 1, 1}};
    _texture = texture;
    // The strip makes two triangles of the four corners, the first three and the last three, so
    // their order matters.
    _primitive =
        Primitive::create(Primitive::Mode::TriangleStrip,
                          {{"a_position", 3, Primitive::Attribute::Floats}, {"a_texCoord", 2, Primitive::Attribute::Floats}},
                          corners, sizeof corners);
    _state = ShaderState::create(ShaderProgram::builtin(ShaderProgram::TextureColor));
    return true;
}

void DrawBoard::draw(Renderer* renderer, const Mat4& transform, unsigned) {
    const float opacity = shownOpacity() / 255.f;
    if (!isVisible() || opacity <= 0) return;
    // Textures are premultiplied, so all four fade.
    _state->set("u_color", Vec4(opacity, opacity, opacity, opacity));
    renderer->add(_primitive->command(_texture, _state, BlendMode::premultiplied, DrawCommand::Transparent, transform));
}

// --- DrawGrid

DrawGrid* DrawGrid::create(unsigned lines, float size, const Color4B& color) { return make<DrawGrid>(lines, size, color); }

bool DrawGrid::init(unsigned lines, float size, const Color4B& color) {
    // The division by `lines` below needs at least one.
    if (lines == 0 || !init()) return false;
    const float end = size / 2;
    std::vector<ColorVertex> vertices;
    // Both edges are drawn, so there is one line more than `lines` each way. With 2 and a size of
    // 10 they lie at -5, 0 and 5, which makes 3 passes of 4 vertices.
    for (unsigned i = 0; i <= lines; ++i) {
        const float at = -end + size / float(lines) * float(i);
        vertices.insert(vertices.end(),
                        {{{at, 0, -end}, color}, {{at, 0, end}, color}, {{-end, 0, at}, color}, {{end, 0, at}, color}});
    }
    _primitive = colored(Primitive::Mode::Lines, vertices);
    return true;
}

void DrawGrid::draw(Renderer* renderer, const Mat4& transform, unsigned) {
    if (isVisible()) renderer->add(_primitive->command(nullptr, nullptr, BlendMode::alpha, DrawCommand::Opaque, transform));
}

// --- DrawSphere

DrawSphere* DrawSphere::create(unsigned segments, float radius) { return make<DrawSphere>(segments, radius); }

bool DrawSphere::init(unsigned segments, float radius) {
    if (segments == 0 || !init()) return false;
    const int n = int(segments);
    // `down` has twice the steps because only half its circle is used, from pole to pole. With 4
    // segments a step down is 45 degrees, and step 4 reaches 180.
    const tCircleTable around(-n), down(2 * n);
    // A point by its steps around the ball and down from the pole.
    const auto vertex = [&](int a, int d) {
        // A point on a ball of radius 1 with its poles on the z axis; the radius is applied
        // afterwards.
        const Vec3 point(down.sines[d] * around.cosines[a], down.sines[d] * around.sines[a], down.cosines[d]);
        return ColorVertex{point * radius, Color4B::GREEN};
    };
    std::vector<ColorVertex> rings, meridians;
    for (int i = 1; i <= n; ++i) {
        // Runs to `n` inclusive: a ring thereby returns to its start, and a meridian reaches the
        // far pole. With 4 segments each list gets 4 * 5 = 20 vertices.
        for (int j = 0; j <= n; ++j) {
            rings.push_back(vertex(j, i));
            meridians.push_back(vertex(i, j));
        }
    }
    // All rings are one line. Since each ends at the angle where the next begins, the step between
    // two of them follows a meridian.
    _rings = colored(Primitive::Mode::LineLoop, rings);
    _meridians = colored(Primitive::Mode::LineStrip, meridians);
    return true;
}

void DrawSphere::draw(Renderer* renderer, const Mat4& transform, unsigned) {
    if (!isVisible()) return;
    for (Primitive* primitive : {_rings.get(), _meridians.get()})
        renderer->add(primitive->command(nullptr, nullptr, BlendMode::alpha, DrawCommand::Transparent, transform));
}

}  // namespace talvek
