#include "app/parts/menu/AccountShiftContainer.h"

#include "app/parts/cell/CellNamed.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"
#include "lib/platform/StoreManager.h"

namespace talvek::parts {

namespace {
// In pixels.
constexpr float NOTICE_LINE_HEIGHT = 25;

// Once the account is fetched elsewhere, this device can't sign in to send a payment that the server hasn't confirmed. The next
// title sends it; what is left there will not go now.
void backUp() {
    const bool isAtTitle = Engine::getInstance()->runningScene()->getName() == "Title";
    if (isAtTitle || StoreManager::getInstance()->getUntreatedReceiptCount() == 0) return PopupUtil::backupAccountSns();
    PopupUtil::showTextPopup(StoreManager::ERROR_TITLE, StoreManager::SEND_ERROR);
}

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
    snsCell->_tapCallback = [](int) { backUp(); };
    notice->setLineHeight(NOTICE_LINE_HEIGHT);
    return true;
}

}  // namespace talvek::parts
