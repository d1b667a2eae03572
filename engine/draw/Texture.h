#pragma once

#include "engine/base/Math.h"
#include "engine/draw/Image.h"

namespace engine {

// A picture on the GPU. Always linear, without mipmaps, clamped at first. Sizes are points: two pixels each.
class Texture : public RefCounted {
public:
    ~Texture() override;
    // Null on failure. RGB888 drops an opacity that the image has.
    static Texture* create(const Image& image, PixelFormat format);
    static Texture* create(const Image& image) { return create(image, image.format()); }
    // Clear at first.
    static Texture* create(int width, int height, PixelFormat format);

    // Replaces all pixels; they have the texture's size and format.
    void update(const void* pixels);
    // Replaces a part, in pixels from the top left.
    void update(const void* pixels, int x, int y, int width, int height);
    void setRepeat(bool repeat);

    Size size() const;
    int pixelWidth() const { return _width; }
    int pixelHeight() const { return _height; }
    PixelFormat format() const { return _format; }
    unsigned glName() const { return _name; }
    bool isPremultiplied() const { return true; }

private:
    Texture() = default;
    bool init(const void* pixels, int width, int height, PixelFormat format);

    unsigned _name = 0;
    int _width = 0, _height = 0;
    PixelFormat _format = PixelFormat::RGBA8888;
};

}  // namespace engine
