#pragma once

#include <functional>
#include <string>

#include "app/parameter/master/BonusTables.h"
#include "app/parameter/master/MissionTables.h"
#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// One story mission with its rewards, and a button that leads to where it is played.
class StoryMissionInfo : public BuilderNode, public NodeLoadedListener {
public:
    using StoryMission = parameter::master::StoryMission;

    // Null: all of its group are cleared.
    void setMission(const StoryMission* mission);
    const parameter::master::Banner* getBanner() const { return _banner; }
    // While the mark shows, the button takes it away and calls `_onNext`.
    void setVisibleClearNode(bool visible);
    void setVisibleNextButton(bool visible);
    std::function<void(StoryMissionInfo* panel)> _onNext;
    // What its group's missions are called.
    std::string _groupTitle;

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    void showRewards();
    void onTapped();

    const StoryMission* _mission = nullptr;
    const parameter::master::Banner* _banner = nullptr;
    float _itemBaseY = 0;
};

class StoryMissionNormalInfo : public StoryMissionInfo {
public:
    static constexpr auto KEY_CLASS_NAME = "StoryMissionNormalInfo";
    static StoryMissionNormalInfo* create();
};

class StoryMissionRuneInfo : public StoryMissionInfo {
public:
    static constexpr auto KEY_CLASS_NAME = "StoryMissionRuneInfo";
    static StoryMissionRuneInfo* create();
};

// The panels of both kinds in one place, each made when it is first needed.
class StoryMissionPanels {
public:
    // Shows the one for the group and hides the other.
    StoryMissionInfo* show(const parameter::master::StoryMissionGroup& group, SceneNode* parent);

private:
    StoryMissionInfo* _normalInfo = nullptr;
    StoryMissionInfo* _runeInfo = nullptr;
};

// Its place in its group, as "2/7".
std::string storyMissionNumber(const parameter::master::StoryMission& mission);

}  // namespace talvek::parts
