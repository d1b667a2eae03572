#pragma once

#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parameter {
class LimitTrainingCondition;
}

namespace talvek::parts {

class ProduceLimitTrainingButton;
class ProduceRainbow;

// What else a turn can be spent on: sleep, a walk, the master. Beside them is room for the course's own control. Buttons
// that look inactive can be tapped all the same. Layouts hold "ccbi/parts/produce/top/ProduceHomeSubMenu.ccbi".
class ProduceHomeSubMenu : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "ProduceHomeSubMenu";

    std::function<void()> _refreshCallback, _sleepCallback, _teacherCallback;
    // Both are seen with the next `updateView`.
    bool _masterFlag = false, _campFlag = false;

    void setRainbowButton(const std::function<void()>& tap);
    void setLimitTrainingButton(const parameter::LimitTrainingCondition* condition, std::function<void()> tap);
    void setSmallButtonFlag(bool isSmall);
    void updateView();
    void setSleepButtonEnabled(bool isActive);
    void setRefreshButtonEnabled(bool isActive);
    void setTeacherButtonEnable(bool isActive);
    // While false, or when the run has ended, taps do nothing.
    void setEnabled(bool enabled);

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    // `tap` as long as taps do something.
    std::function<void()> guarded(std::function<void()> tap) const;
    void setButtonImage(const char* member, const char* name);

    ProduceLimitTrainingButton* _limitButton = nullptr;
    ProduceRainbow* _rainbow = nullptr;
    bool _isSmall = false, _isEnabled = true;
};

}  // namespace talvek::parts
