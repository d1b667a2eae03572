#pragma once

#include <functional>
#include <vector>

#include "app/parameter/produce/Points.h"
#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace engine {
class Touch;
struct Event;
}  // namespace engine

namespace talvek::parts {

// Base of cells on which points are spent by a tap or by holding. Its owner hands it the touches.
class PowerupCell : public SceneNode {
public:
    using ExperimentPoint = parameter::master::ExperimentPoint;
    using Callback = std::function<void(PowerupCell* cell)>;

    Callback _tapCallback, _longPressCallback, _repeatCallback, _longPressReleaseCallback;
    bool _touchEnabled = false;
    // The press under way does nothing more.
    bool _cancelled = false;

    virtual void resetCellChanged() { _usedExpHistory.clear(); }
    virtual void decideCellChanged() { _usedExpHistory.clear(); }
    ExperimentPoint getLastUsedExp() const;

    virtual bool onTouchBegan(Touch* touch, Event* event);
    virtual void onTouchEnded(Touch* touch, Event* event);
    void update(float seconds) override;

protected:
    std::vector<ExperimentPoint> _usedExpHistory;

private:
    float _holdTime = 0;
    bool _longPressed = false;
};

}  // namespace talvek::parts
