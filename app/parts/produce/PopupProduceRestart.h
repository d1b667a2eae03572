#pragma once

#include "app/parts/popup/base/PopupBase.h"

namespace talvek::parts {

class PopupFrame;

// For who starts a run while an interrupted one is saved: go on with that one, give it up, or neither. The summary of the
// run is the owner's panel, lent to the popup while it is open.
class PopupProduceRestart : public PopupBase {
public:
    static PopupProduceRestart* create() { return make<PopupProduceRestart>(); }
    bool init() override;

    void rentalData(SceneNode* panel);
    // In the popup's `closeCallback`, if the panel is still wanted.
    void returnData(SceneNode* parent);

    // The run was given up, and the player has seen what it brought. The popup closes after it.
    std::function<void()> giveUpCallback;

private:
    void resume();
    void askGiveUp();
    void giveUp(PopupFrame* question);
    void end();

    RefPtr<SceneNode> _panel;
};

}  // namespace talvek::parts
