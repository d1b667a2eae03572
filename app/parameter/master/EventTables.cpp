/*
 * Reads the rows of events and of their points, tells by the clock whether an event is running or
 * over, and looks events up. The records refer to each other by `eventId` alone and their `read`
 * ignores the store, so it does not matter which of these tables is loaded first. The lookups go
 * through the lists from the front, so of several matching rows the single ones give the first.
 */
#include "app/parameter/master/EventTables.h"

#include "app/parameter/master/Data.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"
#include "lib/UnixTime.h"

namespace talvek::parameter::master {

void Event::read(const VariantMap& row, const Data&) {
    eventId = rowInt(row, "eventId");
    eventType = rowEnum<Type>(row, "eventType");
    eventDisplayType = rowInt(row, "eventDisplayType");
    displayId = rowInt(row, "displayId");
    eventTitle = rowText(row, "eventTitle");
    eventStartDatetime = rowInt64(row, "eventStartDatetime");
    publishStartDatetime = rowInt64(row, "publishStartDatetime");
    publishEndDatetime = rowInt64(row, "publishEndDatetime");
    eventEndDatetime = rowInt64(row, "eventEndDatetime");
}

void PointEvent::read(const VariantMap& row, const Data&) {
    eventId = rowInt(row, "eventId");
    url = rowText(row, "url");
    bgPath = rowText(row, "bgPath");
    titleImagePath = rowText(row, "titleImagePath");
    resultImagePath = rowText(row, "resultImagePath");
}

void PointEventPointType::read(const VariantMap& row, const Data&) {
    eventId = rowInt(row, "eventId");
    pointType = rowEnum<EventPointType>(row, "pointType");
    possessionLimit = rowInt(row, "possessionLimit");
    acquisitionLimit = rowInt(row, "acquisitionLimit");
    pointName = rowText(row, "pointName");
    imagePath = rowText(row, "imagePath");
}

// Both go by the event's own dates and leave the publishing dates aside.
bool Event::isActive() const { return UnixTime::getInstance()->isValidTerm(eventStartDatetime, eventEndDatetime); }
// The last second still belongs to the event: with an end of 1000 this is false at 1000 and true
// at 1001. It is false before the start too, so "not finished" does not mean active.
bool Event::isFinished() const { return UnixTime::getInstance()->getUnixTime() > eventEndDatetime; }

std::string PointEventGoods::getLimitString() const {
    // The type is a plain number from the server, so a new kind needs its case here. `DAY` with a
    // value of 3 gives "1일3개까지"; `FIRST_TWO_WEEKS` has a fixed text and ignores the value.
    switch (purchaseLimitType) {
        case NO_LIMIT: return "";
        case DAY: return format("1일%d개까지", purchaseLimitValue);
        case WEEK: return format("1주일%d개까지", purchaseLimitValue);
        case MONTH: return format("1개월%d개까지", purchaseLimitValue);
        case EVENT: return format("기간 내%d개까지", purchaseLimitValue);
        case FIRST_TWO_WEEKS: return "시작부터 14일째까지";
    }
    // Reached by numbers outside the enum, among them the 0 of a record not filled yet.
    assertFailed("false", __FILE__, __LINE__);
    return "";
}

const Event* EventTables::findEventByEventId(int32_t eventId) const {
    return findFirst(_events, [=](const Event& event) { return event.eventId == eventId; });
}

std::vector<const Event*> EventTables::findEventsByType(Event::Type type) const {
    return findAll(_events, [=](const Event& event) { return event.eventType == type; });
}

std::vector<const Event*> EventTables::findStoryReadableEvents() const {
    // Taken once, so that all events are measured against the same second. One that starts in this
    // very second counts, and the end is not looked at.
    const int64_t now = UnixTime::getInstance()->getUnixTime();
    return findAll(_events,
                   [=](const Event& event) { return event.eventType == Event::Type::THEME && event.eventStartDatetime <= now; });
}

const PointEvent* EventTables::findPointEvent(int32_t eventId) const {
    return findFirst(_pointEvents, [=](const PointEvent& event) { return event.eventId == eventId; });
}

const PointEventPointType* EventTables::findPointEventPointType(int32_t eventId, EventPointType type) const {
    return findFirst(_pointEventPointTypes,
                     [=](const PointEventPointType& row) { return row.eventId == eventId && row.pointType == type; });
}

}  // namespace talvek::parameter::master
