#pragma once

#include <memory>
#include <vector>

#include "app/parameter/BattleResult.h"
#include "app/parts/BuilderPart.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "lib/cc/OneByOne.h"

namespace talvek {
class ApiBase;
}
namespace talvek::parameter::user {
class PointEvent;
}

namespace talvek::parts {

class BattleResultFixedReward;

// Base of what presents a battle's end: it lies in the battle's scene and takes its steps in turn. Touches and the back
// key end here.
class BattleResultFlow : public BuilderPart, public BackKeyRecievable {
public:
    ~BattleResultFlow() override;

    // What the battle paid, from `start` on.
    scene::BattleRecords::Reward _reward;
    // Null for none.
    std::shared_ptr<parameter::user::PointEvent> _pointEvent;
    std::function<void()> _finishCallback;

    bool onBackKeyEventRecieved() override { return true; }
    void onBackKeyListenerDestroy() override;

protected:
    using Done = OneByOne::Done;

    // The steps are added to what it gives.
    OneByOne* start(const scene::Battle* battle, int levelBefore, int levelAfter, const std::vector<ActiveBoosterType>& boosters);

    // Filled with the battle's amounts and not yet opened. A tap on it is the end of the step.
    void createFixedRewardPanel(const Done& done);
    void showLevelup(const Done& done);
    void showStoryMission(const Done& done);

    const scene::Battle* _battle = nullptr;
    BattleResultFixedReward* _fixedRewardPanel = nullptr;

private:
    int _levelBefore = 0, _levelAfter = 0;
    std::vector<ActiveBoosterType> _activeBoosters;
};

// For the request that reports a battle, before it is sent: whoever gives it up leaves the battle's empty field. If there
// was no answer, he is asked first, since the rewards are at stake.
void leaveOnFailure(ApiBase* request, SceneNode* battle, PopupFrame::ButtonSprite leaveCaption, std::function<void()> leave);

}  // namespace talvek::parts
