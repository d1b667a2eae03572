#pragma once

#include <memory>

#include "app/parameter/master/EventTables.h"
#include "app/parts/BuilderPart.h"
#include "lib/Events.h"

namespace talvek::parts {

// An event in the list: its banner, its kind, and how long it still lasts.
class CellEvent : public BuilderPart {
public:
    static constexpr Size CELL_SIZE{310, 106};
    // Named event, with the cell as its data: nothing of its event can be received any more.
    static constexpr auto KEY_END_SHOW = event::EVENT_EXPIRED;

    bool init() override;
    void setPatrameter(std::shared_ptr<const parameter::master::Event> event);
    const parameter::master::Event* getEvent() const { return _event.get(); }

    std::function<void(const parameter::master::Event&)> _tapCallback;

    // Until the event begins, ends, or stops giving out its rewards.
    static std::string getTimeText(const parameter::master::Event& event, int64_t now);

private:
    // False without one.
    bool showBanner();
    void setTimeLabel(int64_t now);
    void tick();

    std::shared_ptr<const parameter::master::Event> _event;
};

}  // namespace talvek::parts
