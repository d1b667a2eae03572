#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Color.h"
#include "engine/base/RefCounted.h"

namespace engine {

// A8 holds only opacity and is drawn in the vertex colour: glyphs.
enum class PixelFormat { RGBA8888, RGB888, RGB565, A8 };

// What GL calls a pixel format.
struct PixelFormatInfo {
    unsigned internalFormat, format, type;
    int bits;
    bool compressed;
};

// Decoded pixels, rows from the top, colours multiplied by their opacity. Any thread.
class Image : public RefCounted {
public:
    enum class Kind { Unknown, Png, Jpeg, WebP };
    static Kind detect(const void* bytes, size_t size);
    static const PixelFormatInfo& formatInfo(PixelFormat format);

    // False on failure. Sides above 8192 pixels fail before memory is taken.
    bool initWithData(const void* bytes, size_t size);
    bool initWithFile(const std::string& path);
    // A copy of raw pixels, or clear ones for null.
    bool initWithPixels(const void* pixels, int width, int height, PixelFormat format);
    bool savePng(const std::string& path) const;

    int width() const { return _width; }
    int height() const { return _height; }
    PixelFormat format() const { return _format; }
    const uint8_t* pixels() const { return _pixels.data(); }
    uint8_t* pixels() { return _pixels.data(); }
    // For a look at single ones, counted from the top left. Clear outside the picture.
    Color4B pixel(int x, int y) const;

private:
    int _width = 0, _height = 0;
    PixelFormat _format = PixelFormat::RGBA8888;
    std::vector<uint8_t> _pixels;
};

}  // namespace engine
