#pragma once

#include <functional>

#include "engine/event/Listeners.h"
#include "engine/layout/NodeLoadedListener.h"
#include "engine/widget/ControlSlider.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// The player's two energies, of quests and of the arena, each with the time until it gains its next point. They follow
// the time by themselves and the server's news on `event::ENERGY_CHANGED`.
class CommonEnergyHeader : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "CommonEnergyHeader";

    CommonEnergyHeader();
    static CommonEnergyHeader* createFromCCB();
    void updateInfo();
    // On a plate of its own, for screens without the rest of the header.
    void setSingleShowState(bool single);

    // What the player has after a start or a refill that the server doesn't know yet; it stays until the next
    // `updateInfo`. The change shows at once.
    void animateFirstEnergy(int add, const std::function<void()>& done = nullptr);
    void animateSecondEnergy(int add, const std::function<void()>& done = nullptr);
    void animateSecondEnergyMoveTo(int value, const std::function<void()>& done = nullptr);

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
    void onEnter() override;
    void onExit() override;

private:
    struct Energy;
    // How one of the two is read and shown.
    struct Display {
        Energy (*read)();
        const char *label, *restTimeLabel;
        // Of the rest time, at first and each second.
        const char *firstPattern, *pattern;
        ControlSlider* gauge = nullptr;
    };
    void start(const Display& display);
    void refresh(const Display& display, const char* restTimePattern);
    void show(const Display& display, int value, int max);
    void showChange(const Display& display, int value, const std::function<void()>& done);

    Display _first, _second;
};

}  // namespace talvek::parts
