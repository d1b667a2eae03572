#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

// An event of limited time.
class Event {
public:
    // Others are known by their banners alone.
    enum class Type : int32_t { THEME = 4, CHAMPIONSHIP = 6 };
    // Where `action` leads.
    enum DisplayType : int32_t { SHOW_EVENT = 1, SHOW_DETAIL, SHOW_GACHA, SHOW_MISSIONS };

    int32_t eventId = 0;
    Type eventType{};
    int32_t eventDisplayType = 0;
    int32_t displayId = 0;
    std::string eventTitle;
    int64_t eventStartDatetime = 0;
    int64_t publishStartDatetime = 0;
    // Until then the rewards can still be received.
    int64_t publishEndDatetime = 0;
    int64_t eventEndDatetime = 0;

    void read(const VariantMap& row, const Data& data);
    bool isActive() const;
    bool isFinished() const;

    // What a tap on the event does: it opens a screen, or a popup. Nothing where the tables lack what it needs. Defined above
    // the rules, in `app/parts/event/EventAction.cpp`.
    void action() const;
};

// An event in which battles and runs earn points for goods.
class PointEvent {
public:
    int32_t eventId = 0;
    std::string url;
    std::string bgPath;
    std::string titleImagePath;
    std::string resultImagePath;

    void read(const VariantMap& row, const Data& data);
};

// What earns the points.
enum class EventPointType : int32_t { PRODUCE = 1, BATTLE };

class PointEventPointType {
public:
    int32_t eventId = 0;
    EventPointType pointType = EventPointType::PRODUCE;
    int32_t possessionLimit = 0;
    // -1 for none.
    int32_t acquisitionLimit = -1;
    std::string pointName;
    std::string imagePath;

    void read(const VariantMap& row, const Data& data);
};

// What points can be exchanged for. The server lists it with the event.
class PointEventGoods {
public:
    enum LimitType : int32_t { NO_LIMIT = 1, DAY, WEEK, MONTH, EVENT, FIRST_TWO_WEEKS };

    int32_t eventId = 0;
    EventPointType pointType{};
    int32_t displayId = 0;
    std::vector<const Reward*> rewards;
    int32_t usePoint = 0;
    int32_t purchaseLimitType = 0;
    int32_t purchaseLimitValue = -1;

    std::string getLimitString() const;
};

// A way to earn points. The server lists it with the event.
class PointEventCondition {
public:
    int32_t eventId = 0;
    EventPointType pointType{};
    int32_t internalId = 0;
    int32_t getPoint = 0;
    std::string conditionDescription;
};

// Events and where their banners lead.
class EventTables {
public:
    const std::vector<Event>& getEvents() const { return _events; }
    const Event* findEventByEventId(int32_t eventId) const;
    std::vector<const Event*> findEventsByType(Event::Type type) const;
    // Theme events that have begun; their stories stay.
    std::vector<const Event*> findStoryReadableEvents() const;
    const PointEvent* findPointEvent(int32_t eventId) const;
    const PointEventPointType* findPointEventPointType(int32_t eventId, EventPointType type) const;

protected:
    std::vector<Event> _events;
    std::vector<PointEvent> _pointEvents;
    std::vector<PointEventPointType> _pointEventPointTypes;
};

}  // namespace talvek::parameter::master
