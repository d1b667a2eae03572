#pragma once

#include <functional>
#include <string>

#include "app/parts/popup/base/PopupBase.h"

namespace talvek::parts {

// The player's new level and what it raises. The animation for it goes round the popup:
//
//     auto* const popup = PopupLevelup::create();
//     popup->setup(levelBefore, levelAfter);
//     scene->addChild(AnimationPlayerRankUp::create(popup, onEnd));
class PopupLevelup : public PopupBase {
public:
    static PopupLevelup* create() { return make<PopupLevelup>(); }
    bool init() override;
    void setup(int levelBefore, int levelAfter);
    void run();
    // When the player has closed it.
    std::function<void()> finishedCallback;

    bool onBackKeyEventRecieved() override;

private:
    std::string _animation = "stamina";
};

}  // namespace talvek::parts
