#include "app/parts/ButtonDecide.h"

namespace talvek::parts {

void ButtonDecide::onNodeLoaded(SceneNode*, NodeLoader*) {
    setHandler("_decideButton", [this] { call(decideCallback); });
}

}  // namespace talvek::parts
