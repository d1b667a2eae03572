/*
 * Wraps a named cell in a widget and ties it to a help topic.
 */
#include "app/parts/menu/CellHelp.h"

#include "app/parts/cell/CellNamed.h"
#include "lib/Assert.h"

namespace talvek::parts {

bool CellHelp::init() {
    if (!Widget::init()) return false;
    _cell = CellNamed::create();
    if (!ASSERTED(_cell)) return false;
    setContentSize(_cell->getContentSize());
    addChild(_cell);
    return true;
}

void CellHelp::setParam(const parameter::Help* help) {
    if (!ASSERTED(help)) return;
    // Only the pointer is kept, so the topic must outlive the cell.
    _help = help;
    _cell->setNameLabel(help->title);
}

}  // namespace talvek::parts
