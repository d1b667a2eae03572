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

    // --- For the renderer.
    // Of a pixel, from the next frame on: several smooth the edges of solid things. Where that isn't offered, and without a
    // depth, there is one.
    void setSamples(int count);
    // What is drawn into.
    unsigned glName() const { return _samples.name ? _samples.name : _picture; }
    // What holds the texture.
    unsigned pictureName() const { return _picture; }
    // After drawing: brings the samples together in the texture.
    void finish() const;
    // Pixel by pixel.
    void copyToWindow() const;

private:
    // A target of its own, if a pixel has several samples.
    struct Samples {
        unsigned name = 0, color = 0, depth = 0;
    };
    FrameBuffer() = default;
    void initSamples();
    void dropSamples();

    RefPtr<Texture> _texture;
    Color4F _clearColor = Color4F::BLACK;
    unsigned _picture = 0, _depth = 0;
    int _sampleCount = 1;
    Samples _samples;
};

}  // namespace engine
