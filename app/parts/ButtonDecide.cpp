/*
 * Runs `decideCallback` on a tap, reading it at that moment, so it can be set after loading.
 */
#include "app/parts/ButtonDecide.h"

#include "engine/widget/Control.h"

namespace talvek::parts {

void ButtonDecide::setEnabled(bool enabled) { getVariableAs<Control*>("_decideButton")->setEnabled(enabled); }

void ButtonDecide::onNodeLoaded(SceneNode*, NodeLoader*) {
    setHandler("_decideButton", [this] { call(decideCallback); });
}

}  // namespace talvek::parts
