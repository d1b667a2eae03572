/*
 * Manages a GL framebuffer whose colour goes into a texture, with an optional depth store and an
 * optional second framebuffer that has several samples per pixel. While the second exists, drawing
 * goes there, and `finish` must bring it into the texture before that is used or `copyToWindow`
 * reads it. Without a GL view only the texture is kept and `_picture` stays 0.
 */
#include "engine/draw/FrameBuffer.h"

#include <GLES3/gl3.h>

#include "engine/base/Text.h"
#include "engine/host/GlView.h"

namespace engine {

namespace {

// Attaches the new store to whichever framebuffer is bound, so the caller binds its own first. The
// caller also owns the returned name.
unsigned makeStore(unsigned place, unsigned format, int width, int height, int samples) {
    unsigned store = 0;
    glGenRenderbuffers(1, &store);
    glBindRenderbuffer(GL_RENDERBUFFER, store);
    if (samples > 1)
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, width, height);
    else
        glRenderbufferStorage(GL_RENDERBUFFER, format, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, store);
    return store;
}

bool isComplete() { return glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE; }

}  // namespace

FrameBuffer* FrameBuffer::create(int width, int height, PixelFormat format, bool depth) {
    // Held by a `RefPtr` so that the early returns release the object, whose destructor deletes
    // the GL names made so far.
    RefPtr<FrameBuffer> buffer = RefPtr<FrameBuffer>::adopt(new FrameBuffer);
    buffer->_texture = Texture::create(width, height, format);
    if (!buffer->_texture) return nullptr;
    if (GlView::exists()) {
        glGenFramebuffers(1, &buffer->_picture);
        buffer->setTexture(buffer->_texture);
        // Bound again because `setTexture` ends with the window's framebuffer bound.
        glBindFramebuffer(GL_FRAMEBUFFER, buffer->_picture);
        if (depth) buffer->_depth = makeStore(GL_DEPTH_ATTACHMENT, GL_DEPTH_COMPONENT24, width, height, 1);
        const bool complete = isComplete();
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        if (!complete) {
            logLine("FrameBuffer: %d x %d pixels cannot be drawn into", width, height);
            return nullptr;
        }
    }
    // This reference is the one that `autorelease` gives up later; the one in the `RefPtr` ends
    // with this function.
    buffer->retain();
    buffer->autorelease();
    return buffer;
}

void FrameBuffer::setSamples(int count) {
    if (count == _sampleCount || !_depth) return;
    _sampleCount = count;
    dropSamples();
    if (count > 1) initSamples();
}

void FrameBuffer::initSamples() {
    const int width = _texture->pixelWidth(), height = _texture->pixelHeight();
    // A blit out of a multisampled framebuffer demands the same colour format on both sides, so
    // this follows the texture.
    const unsigned format = _texture->format() == PixelFormat::RGB565 ? GL_RGB565 : GL_RGBA8;
    glGenFramebuffers(1, &_samples.name);
    glBindFramebuffer(GL_FRAMEBUFFER, _samples.name);
    _samples.color = makeStore(GL_COLOR_ATTACHMENT0, format, width, height, _sampleCount);
    _samples.depth = makeStore(GL_DEPTH_ATTACHMENT, GL_DEPTH_COMPONENT24, width, height, _sampleCount);
    // After a failure `glName` falls back to the plain framebuffer. `_sampleCount` keeps the
    // wanted number, so asking for the same again doesn't repeat the attempt.
    if (!isComplete()) dropSamples();
}

void FrameBuffer::dropSamples() {
    for (const unsigned store : {_samples.color, _samples.depth})
        if (store) glDeleteRenderbuffers(1, &store);
    if (_samples.name) glDeleteFramebuffers(1, &_samples.name);
    _samples = {};
}

FrameBuffer::~FrameBuffer() {
    if (!_picture || !GlView::exists()) return;
    dropSamples();
    if (_depth) glDeleteRenderbuffers(1, &_depth);
    glDeleteFramebuffers(1, &_picture);
}

void FrameBuffer::setTexture(Texture* texture) {
    if (!texture) return;
    _texture = texture;
    if (!_picture) return;
    glBindFramebuffer(GL_FRAMEBUFFER, _picture);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture->glName(), 0);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
}

void FrameBuffer::finish() const {
    if (!_samples.name) return;
    const int width = _texture->pixelWidth(), height = _texture->pixelHeight();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _samples.name);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _picture);
    // A blit obeys the scissor test, so a clip still set would cut the copy. It isn't switched on
    // again here.
    glDisable(GL_SCISSOR_TEST);
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void FrameBuffer::copyToWindow() const {
    const int width = _texture->pixelWidth(), height = _texture->pixelHeight();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _picture);
    // Name 0 is the window. The picture lands unscaled in its lower left corner.
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glDisable(GL_SCISSOR_TEST);
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

}  // namespace engine
