#pragma once

#include <functional>

#include "app/parts/home/BadgeHolder.h"
#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek {

namespace parameter::master {
class StoryMission;
}

namespace parts {

// The story mission that is next, with its reward and a button that leads there, between the buttons of missions and events.
class HomeMission : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "HomeMission";

    std::function<void()> _missionButtonCallback, _eventButtonCallback, _moveButtonCallback;

    // Null for none.
    void setStroyMissionParam(const parameter::master::StoryMission* mission);
    // Rewards that wait to be received.
    void setBadgeCount(int count);
    void setMissionBadgeNode(const std::string& path, BadgeHolder::Callback onPressed);
    void setEventBadgeNode(const std::string& path, BadgeHolder::Callback onPressed);

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    BadgeHolder _missionBadge, _eventBadge;
};

}  // namespace parts
}  // namespace talvek
