#include "engine/draw/FrameBuffer.h"

#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>

#include "engine/base/Text.h"
#include "engine/host/GlView.h"

namespace engine {

FrameBuffer* FrameBuffer::create(int width, int height, PixelFormat format, bool depth) {
    RefPtr<FrameBuffer> buffer = RefPtr<FrameBuffer>::adopt(new FrameBuffer);
    buffer->_texture = Texture::create(width, height, format);
    if (!buffer->_texture) return nullptr;
    if (GlView::exists()) {
        glGenFramebuffers(1, &buffer->_name);
        glBindFramebuffer(GL_FRAMEBUFFER, buffer->_name);
        if (depth) {
            glGenRenderbuffers(1, &buffer->_depth);
            glBindRenderbuffer(GL_RENDERBUFFER, buffer->_depth);
            glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24_OES, width, height);
            glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, buffer->_depth);
        }
        buffer->setTexture(buffer->_texture);
        glBindFramebuffer(GL_FRAMEBUFFER, buffer->_name);
        const bool complete = glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE;
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        if (!complete) {
            logLine("FrameBuffer: %d x %d pixels cannot be drawn into", width, height);
            return nullptr;
        }
    }
    buffer->retain();
    buffer->autorelease();
    return buffer;
}

FrameBuffer::~FrameBuffer() {
    if (!_name || !GlView::exists()) return;
    if (_depth) glDeleteRenderbuffers(1, &_depth);
    glDeleteFramebuffers(1, &_name);
}

void FrameBuffer::setTexture(Texture* texture) {
    if (!texture) return;
    _texture = texture;
    if (!_name) return;
    glBindFramebuffer(GL_FRAMEBUFFER, _name);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture->glName(), 0);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
}

}  // namespace engine
