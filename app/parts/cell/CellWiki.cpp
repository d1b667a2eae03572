#include "app/parts/cell/CellWiki.h"

#include "lib/Assert.h"

namespace talvek::parts {

void CellWiki::onNodeLoaded(SceneNode*, NodeLoader*) {
    auto* const control = getVariableAs<Control*>("_buttonJump");
    if (ASSERTED(control)) _eventListener.set(control, [this](Control*, Control::EventType) { call(_buttonCallback); });
}

}  // namespace talvek::parts
