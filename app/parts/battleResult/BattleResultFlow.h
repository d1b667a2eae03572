#pragma once

#include <memory>
#include <vector>

#include "app/parameter/BattleResult.h"
#include "app/parts/BuilderPart.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek {
class ApiBase;
}
namespace talvek::parameter::user {
class PointEvent;
}

namespace talvek::parts {

class BattleResultFixedReward;

// Base of what presents a battle's end: it lies in the battle's scene and takes its steps in turn, one a frame at most.
// Touches and the back key end here.
class BattleResultFlow : public BuilderPart, public BackKeyRecievable {
public:
    ~BattleResultFlow() override;

    // Null for none.
    std::shared_ptr<parameter::user::PointEvent> _pointEvent;
    std::function<void()> _finishCallback;

    void update(float seconds) override;
    bool onBackKeyEventRecieved() override { return true; }
    void onBackKeyListenerDestroy() override;

protected:
    void start(const scene::Battle* battle, int levelBefore, int levelAfter, const std::vector<ActiveBoosterType>& boosters);
    virtual void runStep(int step) = 0;
    void advance();
    void repeatStep() { _stepRunning = false; }
    // `advance` as a callback.
    std::function<void()> advancer();

    // Filled with the battle's amounts and not yet opened. A tap on it advances.
    void createFixedRewardPanel();
    void showLevelup();
    void showStoryMission();

    const scene::Battle* _battle = nullptr;
    BattleResultFixedReward* _fixedRewardPanel = nullptr;

private:
    int _levelBefore = 0, _levelAfter = 0;
    std::vector<ActiveBoosterType> _activeBoosters;
    int _step = 0;
    bool _stepRunning = false;
};

// For the request that reports a battle, before it is sent: whoever gives it up leaves the battle's empty field. If there
// was no answer, he is asked first, since the rewards are at stake.
void leaveOnFailure(ApiBase* request, SceneNode* battle, PopupFrame::ButtonSprite leaveCaption, std::function<void()> leave);

}  // namespace talvek::parts
