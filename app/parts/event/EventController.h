#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "app/parameter/master/EventTables.h"
#include "engine/scene/SceneNode.h"
#include "lib/Events.h"

namespace talvek {

namespace api {
class EventPointParam;
}

namespace parts {

class PopupEventList;
class PopupEventReward;
class PopupEventTop;

// Leads from the list of events to a point event's top and on to its exchange, on the scene that runs when it is made.
// Whoever starts it keeps it; its popups may outlive it, and then lead nowhere.
class EventController : public RefCounted {
public:
    enum class State { LIST = 1, TOP, EXCHANGE };

    // A controller answers it while its list is open.
    static constexpr auto KEY_CALL_API = event::POINT_EVENT_CHOSEN;

    static EventController* create() { return make<EventController>(); }
    EventController();
    ~EventController() override;
    bool init();

    void changeState(State state);
    // Opens the top of this point event.
    void callApi(int eventId);
    bool isListOpen() const;

private:
    void requestEventTopParam(const std::function<void()>& done);
    void requestPointEvent(int eventId);
    void showList();
    void showTop();
    void showExchange();

    WeakPtr<SceneNode> _parent;
    WeakPtr<PopupEventList> _eventList;
    WeakPtr<PopupEventTop> _eventTop;
    WeakPtr<PopupEventReward> _eventReward;
    std::vector<std::shared_ptr<parameter::master::Event>> _events;
    std::shared_ptr<api::EventPointParam> _eventPointParam;
    bool _requesting = false;
};

}  // namespace parts
}  // namespace talvek
