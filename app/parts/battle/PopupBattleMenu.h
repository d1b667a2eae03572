#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// The pause of a battle: speed, manual or auto play, whom auto play attacks first, and giving up. Each choice counts at once.
class PopupBattleMenu : public PopupFrame {
public:
    // A negative slot has no order of attack.
    static PopupBattleMenu* create(int prioritySlot, bool retireEnabled, bool autoOn, bool fastSpeed);
    bool init(int prioritySlot, bool retireEnabled, bool autoOn, bool fastSpeed);

    // 1 is fast, and auto play.
    std::function<void(int speed)> _onSpeedButtonTouched;
    std::function<void(int operation)> _onOperationButtonTouched;
    std::function<void()> _onRetireButtonTouched;

private:
    static const char* selectSpeedTextImagePath(bool selected, bool first);
    static const char* selectOperationTextImagePath(bool selected, bool first);

    void bindSwitches();
    void bindPriorities();
    void setPriorityIcon(uint8_t position);
    void askToRetire();

    void refresh();
    void refreshSpeed();
    void refreshAuto();
    void refreshPriority();
    void showSwitch(const char* name, int chosen, const char* (*captionOf)(bool selected, bool first));
    void setButtonImage(const std::string& member, const char* image);

    int _prioritySlot = -1;
    // Places of enemies from the left, the first to be attacked first.
    std::vector<uint8_t> _priorities;
    int _selectedOperation = 0;
    int _selectedSpeed = 0;
};

}  // namespace talvek::parts
