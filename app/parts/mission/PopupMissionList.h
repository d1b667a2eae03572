#pragma once

#include <memory>
#include <vector>

#include "app/parameter/BasicMissionGroup.h"
#include "app/parts/mission/StoryMissionInfo.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

class AlertMessage;
class BannerButton;
class BasicMissionNode;
class BasicMissionTabButton;

// The board of missions, with a tab for each group: in one view the story's next mission, in the other the lists of basic
// missions, for which it asks the server.
class PopupMissionList : public PopupFrame {
public:
    using Groups = std::vector<std::unique_ptr<parameter::BasicMissionGroup>>;

    // Above other popups, at that group of basic missions unless it is 0.
    static void show(int basicMissionGroupId = 0, Callback onClosed = nullptr);
    // At the next rune mission.
    static void showRuneMissions();
    bool init() override;
    // Before the list arrives.
    void reserveOpenBasicMissionGroupId(int basicMissionGroupId) { _reservedBasicMissionGroupId = basicMissionGroupId; }
    // Takes the server's answer, once.
    void showList(Groups groups);

    void openStoryTab();
    void openBasicTab();
    void openBasicTabByGroupId(int basicMissionGroupId);

private:
    void bindSwitch(const char* member, Callback onTap);
    void selectView(bool isStory, size_t tabCount);
    void setupStoryTab();
    void setupBasicTab(Groups& groups);
    void onStoryTabTapped(size_t index);
    void onBasicTabTapped(size_t index);
    void activateTab(size_t index);
    void showTerm(const parameter::BasicMissionGroup& group);
    void openStoryMissionList();
    BasicMissionTabButton* getTabButton(size_t index);
    void resizeTabScrollNode(size_t tabCount);
    void updateMissionBadge(int count);

    BannerButton* _banner = nullptr;
    AlertMessage* _alertMessage = nullptr;
    // Both views use them.
    std::vector<BasicMissionTabButton*> _tabButtons;
    Groups _basicGroups;
    // One for each of them.
    std::vector<BasicMissionNode*> _basicMissionNodes;
    std::vector<const parameter::master::StoryMissionGroup*> _storyGroups;
    StoryMissionPanels _storyPanels;
    size_t _selectedStoryTab = 0, _selectedBasicTab = 0;
    bool _isStoryView = true;
    int _missionBadgeCount = 0;
    int _reservedBasicMissionGroupId = 0;
    bool _beginsWithRunes = false;
};

}  // namespace talvek::parts
