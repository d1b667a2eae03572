/*
 * Passes a tap on the jump button to the callback set at that time.
 */
#include "app/parts/menu/CellWiki.h"

namespace talvek::parts {

void CellWiki::onNodeLoaded(SceneNode*, NodeLoader*) {
    setHandler("_buttonJump", [this] { call(_buttonCallback); });
}

}  // namespace talvek::parts
