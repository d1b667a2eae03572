#pragma once

#include <deque>
#include <functional>
#include <vector>

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// Shows popups one after another, each when the one before has closed. Works while it is on stage and draws nothing.
class PopupManagerNode : public SceneNode {
public:
    static PopupManagerNode* create() { return make<PopupManagerNode>(); }
    // Before the node enters the scene. The popups' own close callbacks are replaced; `done` is called after the last one.
    void setup(std::vector<PopupFrame*>&& popups, const std::function<void()>& done);

    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;

private:
    std::function<void()> _done;
    // Those that are still to open.
    std::deque<RefPtr<PopupFrame>> _popupList;
    bool _isOpen = false;
    // From a `setup` with popups until `done`.
    bool _isRunning = false;
};

}  // namespace talvek::parts
