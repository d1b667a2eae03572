/*
 * Loads a menu entry with both marks hidden and reports its taps.
 */
#include "app/parts/menu/CellMenuButton.h"

#include "engine/widget/ControlButton.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

bool CellMenuButton::init() {
    if (!BuilderPart::init("ccbi/parts/cell/CellMenuButton.ccbi")) return false;
    showMembers(layout(), false, {"_select", "_badge"});
    if (auto* const button = layout()->getVariableAs<engine::ControlButton*>("_btn")) button->setZoomOnTouchDown(false);
    // The cell passes itself along, so one callback can serve several entries and tell them apart.
    setHandler("_btn", [this] { call(_buttonCallback, this); });
    return true;
}

}  // namespace talvek::parts
