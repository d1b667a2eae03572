#include "app/parts/menu/AccountShiftContainer.h"

#include "app/parts/cell/CellNamed.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "engine/text/Label.h"

namespace talvek::parts {

namespace {
// In pixels.
constexpr float NOTICE_LINE_HEIGHT = 25;
}  // namespace

bool AccountShiftContainer::init() {
    if (!BuilderPart::init("ccbi/parts/container/PartsAccountShiftContainer.ccbi")) return false;
    auto* const codeCell = layout()->getVariableAs<CellNamed*>("_cellName_data");
    auto* const snsCell = layout()->getVariableAs<CellNamed*>("_cellName_sns");
    auto* const notice = layout()->getVariableAs<Label*>("_labelNotice");
    if (!ASSERTED(codeCell && snsCell && notice)) return false;
    codeCell->setNameLabel("연동 코드 및 패스워드로 연동");
    codeCell->_tapCallback = [](int) { PopupUtil::backupAccountCode(); };
    snsCell->setNameLabel("SNS계정과 데이터를 연계");
    snsCell->_tapCallback = [](int) { PopupUtil::backupAccountSns(); };
    notice->setLineHeight(NOTICE_LINE_HEIGHT);
    return true;
}

}  // namespace talvek::parts
