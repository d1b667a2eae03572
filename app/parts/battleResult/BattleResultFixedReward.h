#pragma once

#include <memory>
#include <vector>

#include "app/parameter/BattleResult.h"
#include "app/parts/BuilderPart.h"
#include "app/parts/animation/AnimationTurnNumber.h"

namespace talvek::parameter::master {
class ThemeEvent;
}
namespace talvek::parameter::user {
class PointEvent;
}

namespace talvek::parts {

class BattleResultLoseAdvice;
class ThemeEventBattleReward;

// Counts up what a battle paid, over a dark screen, with room for an event's points or an advice below.
class BattleResultFixedReward : public BuilderPart {
public:
    static BattleResultFixedReward* create() { return make<BattleResultFixedReward>(); }
    bool init() override;

    // The boosters: that of coins, then that of strength balls. One that is missing is none.
    void setup(int firstEnergy, int coin, int strengthBall, int freeGem, int trainerPoint,
               const std::vector<ActiveBoosterType>& boosters);

    void setPointEventParam(std::shared_ptr<parameter::user::PointEvent> outcome);
    void setThemeEventParam(const parameter::master::ThemeEvent* event, int getPoint, float bonus, int totalPoint);
    void setAdvice(const VariantMap& advice);
    // Without an advice nothing is called.
    void runAdviceAnimation(const std::function<void()>& then);
    // A second one lies over the first.
    void addEventNode(SceneNode* node);
    // Lowers the amounts, to make room above them.
    void adjustBaseNode();

    // `z` is the backdrop's global order.
    void open(SceneNode* parent, float z);
    void close();

    // For the first tap after the counting. While it is set, and while the panel closes, nothing below it is touched.
    std::function<void()> _tapCallback;

    void onEnter() override;

private:
    enum class CountState { Idle, Counting, Counted };

    struct Amount {
        std::unique_ptr<AnimationTurnNumber> number;
        int target;
    };

    void addAmount(const char* label, int target);
    void showBooster(const char* sprite, const std::vector<ActiveBoosterType>& boosters, size_t index);
    void count();

    std::vector<Amount> _amounts;
    CountState _countState = CountState::Idle;
    bool _hasEntered = false, _isLowered = false, _isClosing = false;
    BattleResultLoseAdvice* _adviceBlock = nullptr;
    ThemeEventBattleReward* _themeEventBlock = nullptr;
    SceneNode* _pointEventBlock = nullptr;
};

// Where to go after a produce run: home, into another run, or to the battles.
class BattleResultFixedRewardNaviButton : public BuilderPart {
public:
    static BattleResultFixedRewardNaviButton* create() { return make<BattleResultFixedRewardNaviButton>(); }
    bool init() override;

    int _produceId = 0;
};

}  // namespace talvek::parts
