#include "engine/draw/SmallCopies.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <vector>

#include "engine/draw/Texture.h"
#include "engine/host/GlView.h"

namespace engine {

namespace {

// A figure has as many. Backdrops are larger: they have few fine lines, and would take long.
constexpr int MAX_PIXELS = 512 * 640;

enum class Copies : uint8_t { FORBIDDEN, ALLOWED, MADE };

// By GL name: small numbers, given anew after a texture's end.
auto& copies = *new std::vector<Copies>;

Copies& copiesOf(const Texture* texture) {
    const size_t name = texture->glName();
    if (name >= copies.size()) copies.resize(name + 1);
    return copies[name];
}

}  // namespace

void SmallCopies::allow(const Texture* texture) {
    // The version before can't be told which copy to draw.
    const bool isPossible = GlView::version() >= 3 && texture->pixelWidth() * texture->pixelHeight() <= MAX_PIXELS;
    copiesOf(texture) = isPossible ? Copies::ALLOWED : Copies::FORBIDDEN;
}

void SmallCopies::forbid(const Texture* texture) { copiesOf(texture) = Copies::FORBIDDEN; }

bool SmallCopies::areAllowed(const Texture* texture) { return copiesOf(texture) != Copies::FORBIDDEN; }

void SmallCopies::choose(const Texture* texture, int copy) {
    // It may have changed since it was to be drawn.
    if (!areAllowed(texture)) copy = 0;
    glBindTexture(GL_TEXTURE_2D, texture->glName());
    if (copy > 0 && copiesOf(texture) == Copies::ALLOWED) {
        glGenerateMipmap(GL_TEXTURE_2D);
        copiesOf(texture) = Copies::MADE;
    }
    const int last = std::ilogb(float(std::min(texture->pixelWidth(), texture->pixelHeight())));
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_BASE_LEVEL, std::min(copy, last));
}

}  // namespace engine
