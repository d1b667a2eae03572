#pragma once

#include <functional>
#include <vector>

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// Shows popups one after another, each when the one before has closed. Works while it is on stage and draws nothing.
class PopupManagerNode : public SceneNode {
public:
    static PopupManagerNode* create() { return make<PopupManagerNode>(); }
    // The popups' own close callbacks are replaced; `done` is called after the last one.
    void setup(std::vector<PopupFrame*>&& popups, const std::function<void()>& done);
};

}  // namespace talvek::parts
