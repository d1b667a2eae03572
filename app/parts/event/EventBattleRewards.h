#pragma once

#include <memory>

#include "app/parts/BuilderPart.h"

namespace talvek::parameter::master {
class ThemeEvent;
}
namespace talvek::parameter::user {
class PointEvent;
}

namespace talvek::parts {

// The points that a battle earned in a theme event, and the reward that comes next.
class ThemeEventBattleReward : public BuilderPart {
public:
    static ThemeEventBattleReward* create() { return make<ThemeEventBattleReward>(); }
    bool init() override;

    void setThemeEvent(const parameter::master::ThemeEvent* event);
    // 0.2 is 20 percent.
    void setBonusValue(float bonus);
    void setPoint(int eventId, int gainedPoint, int totalPoint);
    void runInAnimation() { runAnimation("in"); }
};

// The points that a battle earned in a point event.
class LoopEventResult : public BuilderPart {
public:
    static LoopEventResult* create() { return make<LoopEventResult>(); }
    bool init() override;

    void setParam(std::shared_ptr<parameter::user::PointEvent> outcome);
};

}  // namespace talvek::parts
