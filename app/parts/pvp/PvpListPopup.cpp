/*
 * Prepares a popup around a content layout that must have a "listView" area, which addListView
 * later fills with a scrolling list. initList has to succeed before the other helpers are used,
 * since they look their members up in the content it loads.
 */
#include "app/parts/pvp/PvpListPopup.h"

#include "app/parts/common/CommonPopupTab.h"
#include "lib/cc/CustomListView.h"

namespace talvek::parts {

bool PvpListPopup::initList(PopupType type, const std::string& contentFile, const std::string& title) {
    if (!PopupFrame::init(type, ButtonNum::One, contentFile) || !ASSERTED(listArea())) return false;
    setTitle(title);
    setButton(ButtonType::Center, ButtonSprite::Close);
    setButtonColor(ButtonType::Center, ButtonColor::Negative);
    return true;
}

void PvpListPopup::setupTabs(const std::string& leftImage, const std::string& rightImage, std::function<void(bool)> onChanged) {
    auto* const tab = content()->getVariableAs<CommonPopupTab*>("tab");
    if (!ASSERTED(tab)) return;
    tab->setSprite(true, leftImage, leftImage);
    tab->setSprite(false, rightImage, rightImage);
    // The left tab is selected before the callback is stored, so this switch can't call onChanged.
    // PvpRanking needs that: its callback uses a table that is created only after the tabs.
    tab->switchTab(true);
    tab->_tabChangedCallback = std::move(onChanged);
}

bool PvpListPopup::initBattleLog(std::function<void(bool)> onTabChanged) {
    if (!initList(PopupType::Wide, "ccbi/parts/pvp/PvpBattleLog.ccbi", "배틀 로그")) return false;
    setupTabs("2d/home/pvp/pvp_test_tab_btn_log_at.png", "2d/home/pvp/pvp_test_tab_btn_log_df.png", std::move(onTabChanged));
    return true;
}

CustomListView* PvpListPopup::addListView() {
    auto* const list = CustomListView::create();
    list->setContentSize(listArea()->getContentSize());
    list->setBounce(true);
    listArea()->addChild(list);
    return list;
}

}  // namespace talvek::parts
