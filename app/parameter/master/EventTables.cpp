#include "app/parameter/master/EventTables.h"

#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void Event::read(const VariantMap& row, const Data&) {
    eventId = rowInt(row, "eventId");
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
    possessionLimit = rowInt(row, "possessionLimit");
    acquisitionLimit = rowInt(row, "acquisitionLimit");
    pointName = rowText(row, "pointName");
    imagePath = rowText(row, "imagePath");
}

}  // namespace talvek::parameter::master
