/*
 * Declares a mission tab that is loaded from a layout and shows its group's image, a lock and a
 * badge. After create, setParameter picks the group, setActive switches the tab, and taps come out
 * through _tapCallback.
 */
#pragma once

#include <functional>

#include "app/parameter/master/MissionTables.h"
#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// The tab of a group of missions, of either kind.
class BasicMissionTabButton : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "BasicMissionTabButton";

    static BasicMissionTabButton* create();
    void setParameter(const parameter::master::BasicMissionGroup* group);
    void setParameter(const parameter::master::StoryMissionGroup* group);
    void setActive(bool isActive);
    // Both setParameter overloads set the lock too, so a lock of the caller's own has to come
    // after them.
    void setLock(bool isLocked);
    // Hidden at 0.
    void setBadgeCount(int count);
    std::function<void()> _tapCallback;

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    void updateButton();

    bool _active = false;
    bool _locked = false;
};

}  // namespace talvek::parts
