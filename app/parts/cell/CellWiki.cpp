/*
 * Passes a press on `_buttonJump` to `_buttonCallback`, which is read at that moment.
 */
#include "app/parts/cell/CellWiki.h"

namespace talvek::parts {

void CellWiki::onNodeLoaded(SceneNode*, NodeLoader*) {
    setHandler("_buttonJump", [this] { call(_buttonCallback); });
}

}  // namespace talvek::parts
