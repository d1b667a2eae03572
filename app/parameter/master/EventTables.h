#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

class Event {
public:
    int32_t eventId = 0;
    // LINK eventType | enum `Event::Type` (int32) | "eventType"
    int32_t eventDisplayType = 0;
    int32_t displayId = 0;
    std::string eventTitle;
    int64_t eventStartDatetime = 0;
    int64_t publishStartDatetime = 0;
    int64_t publishEndDatetime = 0;
    int64_t eventEndDatetime = 0;

    void read(const VariantMap& row, const Data& data);
};

class PointEvent {
public:
    int32_t eventId = 0;
    std::string url;
    std::string bgPath;
    std::string titleImagePath;
    std::string resultImagePath;

    void read(const VariantMap& row, const Data& data);
};

class PointEventPointType {
public:
    int32_t eventId = 0;
    // LINK pointType | enum `EventPointType` (int32) | "pointType"
    int32_t possessionLimit = 0;
    int32_t acquisitionLimit = 0;
    std::string pointName;
    std::string imagePath;

    void read(const VariantMap& row, const Data& data);
};

// Events and where their banners lead.
class EventTables {
public:
protected:
    std::vector<Event> _events;
    std::vector<PointEvent> _pointEvents;
    std::vector<PointEventPointType> _pointEventPointTypes;
};

}  // namespace talvek::parameter::master
