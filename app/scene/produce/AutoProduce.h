#pragma once

#include "app/scene/SceneBase.h"

namespace talvek::scene {

// A run that plays itself: the main character has got its statuses and skills with the start, is shown for some seconds, and
// is completed like any other.
class AutoProduce : public Base {
public:
    bool init() override;
    void onEnter() override;

private:
    void setupStage();
    void runCompleteAnimation();
    void offerWayOut();

    bool _isLoaded = false;
    bool _hasSentAgain = false;
};

}  // namespace talvek::scene
