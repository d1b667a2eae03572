/*
 * Turns pictures into textured quads for the renderer: one for a plain sprite, up to nine for one
 * with borders. Setters only store what to show; the corners are worked out at each draw from
 * rectangle, size, flips, colour and opacity. A new texture rectangle sets the content size
 * through a virtual setter, and there the nine-slice class notices it.
 */
#include "engine/draw/Sprite.h"

#include <algorithm>
#include <array>

#include "engine/draw/ShaderProgram.h"
#include "engine/draw/TextureCache.h"

namespace engine {

Sprite* Sprite::create() { return make<Sprite>(); }

Sprite* Sprite::create(const std::string& path) {
    Sprite* sprite = create();
    if (sprite) sprite->initWithFile(path);
    return sprite;
}

Sprite* Sprite::createWithTexture(Texture* texture) {
    Sprite* sprite = create();
    if (sprite) sprite->setTexture(texture);
    return sprite;
}

Sprite* Sprite::createWithFrame(const std::string& frame) { return create(TextureCache::framePath(frame)); }

Sprite::~Sprite() = default;

Sprite::Sprite() {
    setAnchor({0.5f, 0.5f});
    setCascadeOpacity(false);
}

bool Sprite::initWithFile(const std::string& path) {
    if (!init()) return false;
    setTexture(path);
    return true;
}

// The path is stored last because the other overload clears it. After a failed load there is no
// texture, so the same path is tried again at the next call.
void Sprite::setTexture(const std::string& path) {
    if (!_texture || path != _path) {
        Texture* texture = TextureCache::load(path);
        setTexture(texture);
        _path = path;
    }
    if (_texture) setTextureRect(Rect({}, _texture->size()));
}

void Sprite::setFrame(const std::string& frame) { setTexture(TextureCache::framePath(frame)); }

void Sprite::setTexture(Texture* texture) {
    const bool wasEmpty = !_texture;
    _texture = texture;
    _path.clear();
    if (wasEmpty && texture) setTextureRect(Rect({}, texture->size()));
}

void Sprite::setTextureRect(const Rect& rect) {
    _textureRect = rect;
    setContentSize(rect.size);
}

void Sprite::setProgram(ShaderProgram* program) { setShaderState(program ? ShaderState::create(program) : nullptr); }

void Sprite::setShaderState(ShaderState* state) { _shaderState = state; }

void Sprite::setQuad(const Rect& rect) {
    _quad = rect;
    _ownQuad = true;
}

Quad Sprite::quad() const { return quad(_ownQuad ? _quad : Rect({}, getContentSize()), _textureRect); }

// Points become shares of the picture: of one 100 wide, a part from 25 to 75 gives 0.25 and 0.75.
// Place has y up and part y down, so the lower corners take the larger y. A flip swaps shares
// only.
Quad Sprite::quad(const Rect& place, const Rect& part) const {
    const Size whole = _texture ? _texture->size() : Size(1, 1);
    float left = part.minX() / whole.width, right = part.maxX() / whole.width;
    float top = part.minY() / whole.height, bottom = part.maxY() / whole.height;
    if (_flippedX) std::swap(left, right);
    if (_flippedY) std::swap(top, bottom);
    const Color4B color(shownColor(), shownOpacity());
    return {{{place.minX(), place.minY(), 0}, color, {left, bottom}},
            {{place.maxX(), place.minY(), 0}, color, {right, bottom}},
            {{place.minX(), place.maxY(), 0}, color, {left, top}},
            {{place.maxX(), place.maxY(), 0}, color, {right, top}}};
}

void Sprite::addQuads(Renderer* renderer, const Mat4& transform, const Quad* quads, size_t count) const {
    renderer->addQuads(quads, count, transform, _texture, _blend, getGlobalZOrder(), _shaderState);
}

void Sprite::draw(Renderer* renderer, const Mat4& transform, unsigned) {
    if (!_texture) return;
    const Quad corners = quad();
    // Gone in every blend mode.
    if (corners.lowerLeft.color.a) addQuads(renderer, transform, &corners, 1);
}

// --- NineSliceSprite

NineSliceSprite* NineSliceSprite::create() { return make<NineSliceSprite>(); }

NineSliceSprite* NineSliceSprite::create(const std::string& path) {
    NineSliceSprite* sprite = create();
    if (sprite) sprite->initWithFile(path);
    return sprite;
}

void NineSliceSprite::setInsets(float left, float top, float right, float bottom) {
    _left = left, _top = top, _right = right, _bottom = bottom;
}

void NineSliceSprite::setTexture(const std::string& path) {
    // The base class sets the picture's size through the virtual setContentSize, which marks it as
    // chosen. So size and mark are read before; afterwards either the old size returns or the mark
    // is taken off.
    const Size size = getContentSize();
    const bool keeps = _sizeSet;
    Sprite::setTexture(path);
    if (keeps)
        setContentSize(size);
    else
        _sizeSet = false;
}

void NineSliceSprite::setContentSize(const Size& size) {
    _sizeSet = true;
    Sprite::setContentSize(size);
}

namespace {

// Squeezed more than that, a picture blurs.
constexpr float MAX_SQUEEZE = 1.5f;

// Border, middle, border: where each begins, and its length.
struct Span {
    float start, length;
};
using Spans = std::array<Span, 3>;

// A length of 100 with borders 20 and 30 gives 20 from 0, 50 from 20 and 30 from 70.
Spans split(float start, float length, float low, float high) {
    return {{{start, low}, {start + low, length - low - high}, {start + length - high, high}}};
}

// Of a middle that has hardly any room, only as much shows as fits. Without borders it is the whole picture.
void crop(Span& middle, float room) {
    // A middle of 60 that begins at 20, with room for 30, exceeds 45: only the 30 from 35 on show.
    // With room for 40 all 60 are squeezed in.
    if (middle.length <= room * MAX_SQUEEZE) return;
    middle.start += (middle.length - room) / 2;
    middle.length = room;
}

}  // namespace

void NineSliceSprite::draw(Renderer* renderer, const Mat4& transform, unsigned) {
    const Size size = getContentSize();
    if (!getTexture() || size.width <= 0 || size.height <= 0 || !shownOpacity()) return;
    const Rect& part = getTextureRect();
    const float widest = std::min(part.size.width, part.size.height) / 2;
    // The left inset's sign decides for all four: below 0, a picture of 100 by 60 gets borders of
    // 30.
    const auto inset = [&](float given) { return _left < 0 ? widest : given; };
    const float left = inset(_left), right = inset(_right), top = inset(_top), bottom = inset(_bottom);
    // One factor for both ways, else round corners would get pointed.
    const float factor = std::min({1.f, size.width / (left + right), size.height / (top + bottom)});
    // A node 40 wide with borders of 30 and 30 has a factor of at most 2/3: each takes 20, and no
    // middle is left.
    float placeLeft = left * factor, placeRight = right * factor, placeTop = top * factor, placeBottom = bottom * factor;
    // A flip shows the picture's left border on the node's right, so the drawn widths swap while
    // the insets in the picture stay.
    if (isFlippedX()) std::swap(placeLeft, placeRight);
    if (isFlippedY()) std::swap(placeTop, placeBottom);

    // In the node from the lower left, in the picture from the upper left.
    const Spans columns = split(0, size.width, placeLeft, placeRight), rows = split(0, size.height, placeBottom, placeTop);
    Spans across = split(part.minX(), part.size.width, left, right), down = split(part.minY(), part.size.height, top, bottom);
    // Divided by the factor, the room is in points of the picture, at the scale of the borders.
    if (left + right > 0) crop(across[1], columns[1].length / factor);
    if (top + bottom > 0) crop(down[1], rows[1].length / factor);
    Quad quads[9];
    size_t count = 0;
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            const Rect place(columns[column].start, rows[row].start, columns[column].length, rows[row].length);
            if (place.size.width <= 0 || place.size.height <= 0) continue;
            // Row 0 is the node's lowest but the picture's last, hence 2 - row. A flip takes the
            // piece from the opposite side, and quad mirrors it within itself; the whole is
            // mirrored only by both.
            const Span &u = across[isFlippedX() ? 2 - column : column], &v = down[isFlippedY() ? row : 2 - row];
            quads[count++] = quad(place, {u.start, v.start, u.length, v.length});
        }
    }
    addQuads(renderer, transform, quads, count);
}

}  // namespace engine
