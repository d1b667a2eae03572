/*
 * Turns the "eventPoint" part of an answer into a record that joins the amount gained with the
 * master table's entry for that event and point type.
 */
#include "app/api/event/EventAnswers.h"

#include "app/parameter/SafeMap.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"

namespace talvek::api {

using parameter::user::PointEvent;

std::shared_ptr<PointEvent> readGainedEventPoints(const VariantMap& answer) {
    const VariantMap& points = parameter::getSafeMap(answer, "eventPoint");
    if (points.empty()) return nullptr;
    const auto* const type = rules().findPointEventPointType(points.at("eventId").asInt(),
                                                             parameter::master::EventPointType(points.at("pointType").asInt()));
    // The record holds a pointer to the table's entry, so it is built only when the lookup has
    // found one.
    return type ? std::make_shared<PointEvent>(PointEvent{type, points.at("getPoint").asInt()}) : nullptr;
}

}  // namespace talvek::api
