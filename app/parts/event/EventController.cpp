/*
 * Runs the way from the event list to a point event's top and its exchange, with the requests in
 * between. An id dispatched while the list is open goes to callApi, whose answer is stored in
 * _eventPointParam and opens the top. The top and the exchange share that one object, so what is
 * spent in the exchange shows in the top. The popups are held weakly, and each step checks whether
 * its popup is still open before it uses or makes one.
 */
#include "app/parts/event/EventController.h"

#include "app/api/event/ApiEvent.h"
#include "app/parts/event/PopupEventList.h"
#include "app/parts/event/PopupEventReward.h"
#include "app/parts/event/PopupEventTop.h"
#include "app/parts/popup/base/OnTop.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "lib/cc/Listen.h"

namespace talvek::parts {

namespace {

using Events = std::vector<std::shared_ptr<parameter::master::Event>>;

// A weak pointer may still give a popup that was already taken off the scene, so having a parent
// is what counts as open.
bool isOpen(const SceneNode* popup) { return popup && popup->getParent(); }

}  // namespace

EventController::EventController() = default;
EventController::~EventController() = default;

bool EventController::init() {
    _parent = Engine::getInstance()->runningScene();
    return true;
}

void EventController::changeState(State state) {
    // The parent is the scene that ran at init. Once it is gone there is nowhere to open a popup,
    // and the request for a state is dropped.
    if (!_parent.get()) return;
    switch (state) {
        case State::LIST: return showList();
        case State::TOP: return showTop();
        case State::EXCHANGE: return showExchange();
    }
}

bool EventController::isListOpen() const { return isOpen(_eventList.get()); }

// --- Requests.

void EventController::callApi(int eventId) {
    // With no events yet, the list's data is asked for first. If that answer is empty too, the id
    // is dropped.
    if (!_events.empty()) return requestPointEvent(eventId);
    requestEventTopParam([this, eventId] {
        if (!_events.empty()) requestPointEvent(eventId);
    });
}

void EventController::requestEventTopParam(const std::function<void()>& done) {
    _requesting = true;
    auto* const request = api::EventTop::create();
    // The flag has to be cleared on this path as well as on success, or the list's listener would
    // go on ignoring taps.
    request->_onGivenUp = whileAlive(this, [this] {
        _requesting = false;
        if (isListOpen()) _eventList.get()->removeFromParent();
    });
    // The callers' callbacks capture this bare, which works because done is called only from
    // inside this whileAlive wrapper.
    request->request(whileAlive(this, [this, done](const Events& events) {
        _requesting = false;
        _events = events;
        done();
    }));
}

void EventController::requestPointEvent(int eventId) {
    _requesting = true;
    auto* const request = api::EventPointTop::create();
    request->_onGivenUp = whileAlive(this, [this] {
        _requesting = false;
        // What it shows is old.
        if (isOpen(_eventTop.get())) _eventTop.get()->close();
    });
    request->request(eventId, whileAlive(this, [this](std::shared_ptr<api::EventPointParam> param) {
                         _requesting = false;
                         _eventPointParam = std::move(param);
                         changeState(State::TOP);
                     }));
}

// --- Popups.

void EventController::showList() {
    if (!isListOpen()) {
        auto* const list = make<PopupEventList>();
        _eventList = list;
        addOnTop(_parent.get(), list);
        const std::function<void(Event*)> openEvent = whileAlive(this, [this](Event* event) {
            // Ids are ignored while a request runs, so a second tap doesn't start another one. The
            // id is copied out here because the data is gone after the dispatch.
            if (!_requesting && isListOpen() && event->data) callApi(*static_cast<const int*>(event->data));
        });
        listen(list, KEY_CALL_API, openEvent);
    }
    // Asked for even if the list is already open, so choosing LIST again refreshes it. The player
    // may close the list before the answer comes, hence the check.
    requestEventTopParam([this] {
        if (isListOpen()) _eventList.get()->setEventParams(_events);
    });
}

void EventController::showTop() {
    // The tables may not know the event.
    if (!_eventPointParam || !_eventPointParam->pointEvent) return;
    if (!isOpen(_eventTop.get())) {
        auto* const top = make<PopupEventTop>();
        _eventTop = top;
        top->_exchangeCallback = whileAlive(this, [this] { changeState(State::EXCHANGE); });
        top->open(_parent.get());
    }
    // An open top is refilled rather than replaced, which also covers new parameters that arrive
    // after a lost answer.
    _eventTop.get()->setParameter(_eventPointParam);
}

void EventController::showExchange() {
    if (!_eventPointParam || isOpen(_eventReward.get())) return;
    auto* const exchange = make<PopupEventReward>(_eventPointParam);
    _eventReward = exchange;
    // Closing the exchange needs no request: it has changed the shared parameters in place, and
    // showTop reads them again. After a lost answer they can't be relied on, so _lossCallback asks
    // the server for new ones.
    exchange->setCloseCallback(whileAlive(this, [this] { changeState(State::TOP); }));
    exchange->_lossCallback = whileAlive(this, [this] { requestPointEvent(_eventPointParam->pointEvent->eventId); });
    exchange->open(parameter::master::EventPointType::PRODUCE, _parent.get());
}

}  // namespace talvek::parts
