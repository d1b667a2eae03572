#include "app/parts/ButtonDecide.h"

namespace talvek::parts {

void ButtonDecide::onNodeLoaded(SceneNode*, NodeLoader*) {
    _eventListener.add(getVariable("_decideButton"), [this](Control*, Control::EventType) { call(decideCallback); });
}

}  // namespace talvek::parts
