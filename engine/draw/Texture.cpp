/*
 * Uploads pixels into a GL texture and keeps its size and format beside the GL name. Creation ends
 * in one init, which sets filter, wrapping and the right to smaller copies; later updates take
 * that right away. Without a GL view the name stays 0: the object still tells its size, and the
 * calls that change it do nothing.
 */
#include "engine/draw/Texture.h"

#include <GLES2/gl2.h>

#include <vector>

#include "engine/draw/SmallCopies.h"
#include "engine/host/GlView.h"

namespace engine {

namespace {

constexpr float PIXELS_A_POINT = 2;

// An image's pixels without their opacity; premultiplied colours lie on black.
std::vector<uint8_t> withoutAlpha(const Image& image) {
    const size_t count = size_t(image.width()) * image.height();
    std::vector<uint8_t> pixels(count * 3);
    const uint8_t* from = image.pixels();
    for (size_t i = 0; i < count; ++i)
        for (int part = 0; part < 3; ++part) pixels[i * 3 + part] = from[i * 4 + part];
    return pixels;
}

}  // namespace

// Only RGBA8888 to RGB888 is converted. Any other pair that differs keeps the image's format, so
// look at format() for what came out. The inner calls pass equal formats and thus end in the first
// branch.
Texture* Texture::create(const Image& image, PixelFormat format) {
    if (format == image.format()) {
        auto* texture = new Texture;
        texture->autorelease();
        return texture->init(image.pixels(), image.width(), image.height(), format) ? texture : nullptr;
    }
    if (format != PixelFormat::RGB888 || image.format() != PixelFormat::RGBA8888) return create(image, image.format());
    Image plain;
    if (!plain.initWithPixels(withoutAlpha(image).data(), image.width(), image.height(), format)) return nullptr;
    return create(plain, format);
}

Texture* Texture::create(int width, int height, PixelFormat format) {
    Image clear;
    Texture* const texture = clear.initWithPixels(nullptr, width, height, format) ? create(clear, format) : nullptr;
    // Something will be drawn into it.
    if (texture && texture->_name) SmallCopies::forbid(texture);
    return texture;
}

bool Texture::init(const void* pixels, int width, int height, PixelFormat format) {
    // Checked before GL is touched, so a refused texture has no name to delete.
    if (width <= 0 || height <= 0) return false;
    _width = width, _height = height, _format = format;
    if (!GlView::exists()) return true;
    const PixelFormatInfo& info = Image::formatInfo(format);
    glGenTextures(1, &_name);
    glBindTexture(GL_TEXTURE_2D, _name);
    // GL's default filter expects mipmaps, and without them the texture would count as incomplete.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    // Rows lie without gaps. With GL's default of 4, an RGB888 row of 3 pixels would be read as 12
    // bytes instead of 9.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexImage2D(GL_TEXTURE_2D, 0, int(info.internalFormat), width, height, 0, info.format, info.type, pixels);
    setRepeat(false);
    // Needs name and size to be set. It also overwrites what an earlier texture of the same name
    // left behind.
    SmallCopies::allow(this);
    return true;
}

Texture::~Texture() {
    if (_name && GlView::exists()) glDeleteTextures(1, &_name);
}

void Texture::update(const void* pixels) { update(pixels, 0, 0, _width, _height); }

void Texture::update(const void* pixels, int x, int y, int width, int height) {
    if (!_name) return;
    // Smaller copies would go on showing the old pixels, so from here on the texture is drawn
    // whole.
    SmallCopies::forbid(this);
    const PixelFormatInfo& info = Image::formatInfo(_format);
    glBindTexture(GL_TEXTURE_2D, _name);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, info.format, info.type, pixels);
}

void Texture::setRepeat(bool repeat) {
    if (!_name) return;
    const int wrap = repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glBindTexture(GL_TEXTURE_2D, _name);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
}

Size Texture::size() const { return Size(_width, _height) / PIXELS_A_POINT; }

}  // namespace engine
