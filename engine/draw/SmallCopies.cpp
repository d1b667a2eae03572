#include "engine/draw/SmallCopies.h"

#include <GLES2/gl2.h>

#include <vector>

#include "engine/draw/Texture.h"
#include "engine/host/GlView.h"

namespace engine {

namespace {

// A figure has as many. Backdrops are larger: they have few fine lines, and would take long.
constexpr int MAX_PIXELS = 512 * 640;

// By GL name: small numbers, given anew after a texture's end.
auto& lacking = *new std::vector<bool>;

void setLacking(const Texture* texture, bool lacks) {
    const size_t name = texture->glName();
    if (name >= lacking.size()) lacking.resize(name + 1);
    lacking[name] = lacks;
}

bool isPowerOfTwo(int side) { return (side & (side - 1)) == 0; }

}  // namespace

void SmallCopies::allow(const Texture* texture) {
    // The first version has them only for such sides.
    const int width = texture->pixelWidth(), height = texture->pixelHeight();
    const bool isPossible = GlView::version() >= 3 || (isPowerOfTwo(width) && isPowerOfTwo(height));
    setLacking(texture, isPossible && width * height <= MAX_PIXELS);
}

void SmallCopies::forbid(const Texture* texture) {
    setLacking(texture, false);
    // Those that there are would show the old picture.
    glBindTexture(GL_TEXTURE_2D, texture->glName());
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
}

bool SmallCopies::isLacking(const Texture* texture) {
    const size_t name = texture->glName();
    return name < lacking.size() && lacking[name];
}

void SmallCopies::make(const Texture* texture) {
    setLacking(texture, false);
    glBindTexture(GL_TEXTURE_2D, texture->glName());
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
}

}  // namespace engine
