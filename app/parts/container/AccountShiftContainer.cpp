/*
 * Ties two cells of a layout, found by name, to the two account backups of PopupUtil, and both are
 * given the same callback.
 */
#include "app/parts/container/AccountShiftContainer.h"

#include "app/parts/popup/base/PopupUtil.h"

namespace talvek::parts {

bool AccountShiftContainer::init() { return BuilderPart::init("ccbi/parts/container/PartsAccountShiftContainer.ccbi"); }

void AccountShiftContainer::setCompleteCallback(std::function<void()> done) {
    setHandler("_cellName_data", [done] { PopupUtil::backupAccountCode(done); });
    setHandler("_cellName_sns", [done] { PopupUtil::backupAccountSns(done); });
}

}  // namespace talvek::parts
