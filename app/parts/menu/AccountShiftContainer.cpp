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
    _codeCell = layout()->getVariableAs<CellNamed*>("_cellName_data");
    _snsCell = layout()->getVariableAs<CellNamed*>("_cellName_sns");
    auto* const notice = layout()->getVariableAs<Label*>("_labelNotice");
    if (!ASSERTED(_codeCell && _snsCell && notice)) return false;
    _codeCell->setNameLabel("연동 코드 및 패스워드로 연동");
    _snsCell->setNameLabel("SNS계정과 데이터를 연계");
    notice->setLineHeight(NOTICE_LINE_HEIGHT);
    return true;
}

void AccountShiftContainer::setCompleteCallback(std::function<void()> done) {
    _codeCell->_tapCallback = [done](int) { PopupUtil::backupAccountCode(done); };
    _snsCell->_tapCallback = [done](int) { PopupUtil::backupAccountSns(done); };
}

}  // namespace talvek::parts
