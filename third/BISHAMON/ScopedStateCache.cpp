/*
 * Puts some GL settings back to GL's own defaults when a scope ends.
 */
#include "third/BISHAMON/ScopedStateCache.h"

#include <GLES2/gl2.h>

namespace talvek {

ScopedStateCache::~ScopedStateCache() {
    glCullFace(GL_BACK);
    glFrontFace(GL_CCW);
    glDepthFunc(GL_LESS);
    glDepthRangef(0, 1);
    glActiveTexture(GL_TEXTURE0);
}

}  // namespace talvek
