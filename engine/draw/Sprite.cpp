#include "engine/draw/Sprite.h"

#include <algorithm>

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

namespace {

// Borders that do not fit shrink in proportion.
void fit(float& low, float& high, float room) {
    if (low + high <= room) return;
    const float factor = room / (low + high);
    low *= factor, high *= factor;
}

}  // namespace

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

void NineSliceSprite::draw(Renderer* renderer, const Mat4& transform, unsigned) {
    const Size size = getContentSize();
    if (!getTexture() || size.width <= 0 || size.height <= 0 || !shownOpacity()) return;
    const Rect& part = getTextureRect();
    const bool thirds = _left < 0;
    const float left = thirds ? part.size.width / 3 : _left, right = thirds ? part.size.width / 3 : _right;
    const float top = thirds ? part.size.height / 3 : _top, bottom = thirds ? part.size.height / 3 : _bottom;
    float placeLeft = left, placeRight = right, placeTop = top, placeBottom = bottom;
    fit(placeLeft, placeRight, size.width);
    fit(placeBottom, placeTop, size.height);
    if (isFlippedX()) std::swap(placeLeft, placeRight);
    if (isFlippedY()) std::swap(placeTop, placeBottom);

    // Edges in the node from the lower left, and the picture's that lie there.
    const float x[] = {0, placeLeft, size.width - placeRight, size.width};
    const float y[] = {0, placeBottom, size.height - placeTop, size.height};
    const float u[] = {part.minX(), part.minX() + left, part.maxX() - right, part.maxX()};
    const float v[] = {part.maxY(), part.maxY() - bottom, part.minY() + top, part.minY()};
    Quad quads[9];
    size_t count = 0;
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            const Rect place(x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]);
            if (place.size.width <= 0 || place.size.height <= 0) continue;
            const int from = isFlippedX() ? 2 - column : column, under = isFlippedY() ? 2 - row : row;
            const Rect shown(u[from], v[under + 1], u[from + 1] - u[from], v[under] - v[under + 1]);
            quads[count++] = quad(place, shown);
        }
    }
    addQuads(renderer, transform, quads, count);
}

}  // namespace engine
