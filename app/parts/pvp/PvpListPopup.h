#pragma once

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek {

class CustomListView;

namespace parts {

// What the arena's lists have in common: a member "listView" for the rows, a button that closes, and maybe two tabs.
class PvpListPopup : public PopupFrame {
protected:
    bool initList(PopupType type, const std::string& contentFile, const std::string& title);
    // The left one is selected.
    void setupTabs(const std::string& leftImage, const std::string& rightImage, std::function<void(bool isLeft)> onChanged);

    // With the tabs of attack (left) and defence.
    bool initBattleLog(std::function<void(bool isAttack)> onTabChanged);

    SceneNode* listArea() const { return content()->getVariable("listView"); }
    // An empty one that fills the area.
    CustomListView* addListView();
};

}  // namespace parts
}  // namespace talvek
