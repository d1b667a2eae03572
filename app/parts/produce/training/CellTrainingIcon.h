#pragma once

#include "app/parameter/master/ProduceTables.h"
#include "app/parts/BuilderPart.h"
#include "lib/Events.h"

namespace talvek::parts {

// Where an icon stands in its row.
enum class Position { NONE, FIRST, MIDDLE, LAST };

// A training menu to choose from a row, with arrows to its neighbours when it is selected. It tells of touches by named
// events, with itself as their data.
class CellTrainingIcon : public BuilderPart {
public:
    // A finger came or moved over it, let go of the selected one, left the selected one.
    static constexpr auto KEY_ON_TOUCH_EVENT = event::TRAINING_TOUCHED;
    static constexpr auto KEY_PRESSED_EVENT = event::TRAINING_CHOSEN;
    static constexpr auto KEY_RELEASED_EVENT = event::TRAINING_LEFT;

    static CellTrainingIcon* create() { return make<CellTrainingIcon>(); }
    bool init() override;
    void setup(const parameter::master::TrainingMenu* menu, Position position);
    void setSelectedState(bool isSelected);
    // Until the owner calls this, it doesn't react to touches.
    void setupHandler() override;

private:
    enum class TouchState { IDLE, SELECTED, PRESSED };

    Position _position = Position::NONE;
    TouchState _touchState = TouchState::IDLE;
    RefPtr<TouchListener> _touchListener;
};

}  // namespace talvek::parts
