/*
 * Reports a tap on the row with `_tapValue`. Callback and value are read at that moment, so a row
 * can be refilled without a new listener.
 */
#include "app/parts/cell/CellNamed.h"

#include "app/gui/GuiUtil.h"
#include "app/parts/cell/TapListener.h"

namespace talvek::parts {

namespace {
constexpr float NAME_WIDTH = 200;
}

bool CellNamed::init() {
    if (!BuilderNode::init()) return false;
    addTapListener(this, [this](Touch*) { call(_tapCallback, _tapValue); });
    return true;
}

void CellNamed::setNameLabel(const std::string& text) { gui::util::setFittingText(this, "_nameLabel", text, NAME_WIDTH); }

}  // namespace talvek::parts
