#pragma once

#include <memory>

#include "app/parameter/master/EventTables.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek {

namespace api {
class EventPointParam;
}

namespace parts {

// A point event: its period, the player's points of both kinds, how they are earned, and the way to the exchange.
class PopupEventTop : public PopupFrame {
public:
    bool init() override;
    // Again whenever the points have changed. The tables know the point event.
    void setParameter(std::shared_ptr<const api::EventPointParam> param);

    std::function<void()> _exchangeCallback;

private:
    // `side` is "left" or "right".
    void showPoints(parameter::master::EventPointType type, const char* side);
    void setConditionLabels(parameter::master::EventPointType type, const char* side);
    void openHelp() const;

    std::shared_ptr<const api::EventPointParam> _eventPointParam;
};

}  // namespace parts
}  // namespace talvek
