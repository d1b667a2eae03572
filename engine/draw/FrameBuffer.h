#pragma once

#include "engine/base/Color.h"
#include "engine/draw/Texture.h"

namespace engine {

// What a camera draws into instead of the window. Rows count from the bottom, so sprites of it are flipped.
class FrameBuffer : public RefCounted {
public:
    ~FrameBuffer() override;
    // Pixels; RGBA8888 or RGB565; with or without a depth of 24 bits. Null on failure.
    static FrameBuffer* create(int width, int height, PixelFormat format, bool depth);

    Texture* texture() const { return _texture; }
    // Swaps the colour target from the next pass on; the old texture remains as a still picture.
    void setTexture(Texture* texture);
    void setClearColor(const Color4F& color) { _clearColor = color; }
    const Color4F& getClearColor() const { return _clearColor; }
    unsigned glName() const { return _name; }

private:
    FrameBuffer() = default;
    RefPtr<Texture> _texture;
    Color4F _clearColor = Color4F::BLACK;
    unsigned _name = 0, _depth = 0;
};

}  // namespace engine
