#pragma once

#include <functional>
#include <vector>

#include "app/parameter/user/Missions.h"
#include "app/parts/BuilderPart.h"
#include "app/parts/mission/StoryMissionInfo.h"
#include "app/scene/BackKeyRecievable.h"

namespace talvek::parts {

// Celebrates the story missions that were just cleared, one after another, and then shows the next one to play.
class PopupMissionClearNext : public BuilderPart, public BackKeyRecievable {
public:
    ~PopupMissionClearNext() override;
    bool init() override;
    // At least one, each with a group and a cleared mission. The last is shown first.
    void setStoryMissions(const std::vector<const parameter::user::StoryMission*>& records);
    std::function<void()> _onClose;

    void onEnter() override;
    bool onBackKeyEventRecieved() override { return true; }
    void onBackKeyListenerDestroy() override;

private:
    StoryMissionInfo* getStoryMissionInfo(const parameter::master::StoryMissionGroup* group);
    void showLastRecord();
    void onTapNext(StoryMissionInfo* panel);

    // Still to be shown.
    std::vector<parameter::user::StoryMission> _storyMissions;
    const parameter::master::StoryMission* _nextMission = nullptr;
    StoryMissionPanels _panels;
};

}  // namespace talvek::parts
