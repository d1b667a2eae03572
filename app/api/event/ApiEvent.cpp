/*
 * Fetches the list of events and the contents of a point event, and exchanges points for goods.
 * Most of the work is in readEvent, which joins five lists of one answer into an EventPointParam.
 * Its order matters: the player's points refer to point types and the purchase counts to goods, so
 * those maps are filled first and must keep their entries as long as the param is in use.
 */
#include "app/api/event/ApiEvent.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"

namespace talvek::api {

namespace {

using namespace parameter::master;
using parameter::user::PointEventPurchaseCount;

PointEventCondition readCondition(const VariantMap& map, int eventId) {
    PointEventCondition condition;
    // Taken from the request, not from the entry; goods and point types get theirs the same way.
    condition.eventId = eventId;
    condition.pointType = EventPointType(map.at("pointType").asInt());
    condition.internalId = map.at("internalId").asInt();
    condition.getPoint = map.at("getPoint").asInt();
    condition.conditionDescription = map.at("conditionDescription").asString();
    return condition;
}

PointEventGoods readGoods(const VariantMap& map, int eventId) {
    PointEventGoods goods;
    goods.eventId = eventId;
    goods.pointType = EventPointType(map.at("pointType").asInt());
    goods.displayId = map.at("displayId").asInt();
    goods.usePoint = map.at("usePoint").asInt();
    goods.purchaseLimitType = map.at("purchaseLimitType").asInt();
    goods.purchaseLimitValue = map.at("purchaseLimitValue").asInt();
    // The answer names only a reward group; the rewards themselves come from the master tables.
    goods.rewards = rules().findRewards(map.at("rewardGroupId").asLong());
    return goods;
}

PointEventPointType readPointType(const VariantMap& map, int eventId) {
    PointEventPointType type;
    type.read(map, rules());
    // Set after read, so that the id of the request is the one that stands.
    type.eventId = eventId;
    // Puts the struct's own default back when the answer has no limit, whatever read has left in
    // the field.
    if (!map.has("acquisitionLimit")) type.acquisitionLimit = PointEventPointType().acquisitionLimit;
    return type;
}

// Goods are told apart by point type and display id together, as neither is enough alone. Goods
// without an entry count as bought 0 times.
int countPurchases(const VariantVector& purchases, const PointEventGoods& goods) {
    const auto found = std::find_if(purchases.begin(), purchases.end(), [&goods](const VariantValue& entry) {
        const VariantMap& map = entry.asMap();
        return EventPointType(map.at("pointType").asInt()) == goods.pointType && map.at("displayId").asInt() == goods.displayId;
    });
    return found != purchases.end() ? found->asMap().at("purchaseCount").asInt() : 0;
}

std::shared_ptr<EventPointParam> readEvent(const VariantMap& answer, int eventId) {
    const auto param = std::make_shared<EventPointParam>();
    param->pointEvent = rules().findPointEvent(eventId);
    for (const VariantValue& entry : answer.at("mpointEventConditionList").asVector()) {
        PointEventCondition condition = readCondition(entry.asMap(), eventId);
        param->conditions.emplace(condition.pointType, std::move(condition));
    }
    for (const VariantValue& entry : answer.at("mpointEventGoodsList").asVector()) {
        PointEventGoods goods = readGoods(entry.asMap(), eventId);
        param->goods.emplace(goods.pointType, std::move(goods));
    }
    for (const VariantValue& entry : answer.at("mpointEventPointTypeList").asVector()) {
        PointEventPointType type = readPointType(entry.asMap(), eventId);
        param->pointTypes.emplace(type.pointType, std::move(type));
    }
    for (const VariantValue& entry : answer.at("iuserPointEventList").asVector()) {
        const auto type = param->pointTypes.find(EventPointType(entry.asMap().at("pointType").asInt()));
        // Points that the event doesn't know can't be shown or spent.
        if (type == param->pointTypes.end()) continue;
        // Points into param->pointTypes and not at the local entry, which is gone after the loop.
        const parameter::user::PointEvent points{&type->second, entry.asMap().at("point").asInt()};
        param->userPoints.emplace(type->first, std::make_shared<parameter::user::PointEvent>(points));
    }
    const VariantVector& purchases = answer.at("iuserPointEventPurchaseCountList").asVector();
    // Walks the goods, not the purchases, so goods that were never bought get a count too. The
    // reference is needed because &goods must be the address of the map's element, not of a copy.
    for (const auto& [type, goods] : param->goods) {
        const auto count = std::make_shared<PointEventPurchaseCount>();
        count->goods = &goods;
        // Gets the number of purchases made, not what is left.
        count->setRemainingCount(countPurchases(purchases, goods));
        param->purchaseCounts.emplace(type, count);
    }
    return param;
}

}  // namespace

void EventTop::request(const Callback& callback) {
    onAnswer({"events"}, [callback](const VariantMap& answer) {
        std::vector<std::shared_ptr<Event>> events;
        for (const VariantValue& entry : answer.at("events").asVector()) {
            events.push_back(std::make_shared<Event>());
            events.back()->read(entry.asMap(), rules());
        }
        // An empty list is handed over as well.
        call(callback, events);
    });
    ask("event/top", VariantMap());
}

void EventPointTop::request(int eventId, const Callback& callback) {
    // The id is captured because readEvent writes it into the rows it reads.
    onAnswer({"mpointEventConditionList", "mpointEventGoodsList", "mpointEventPointTypeList", "iuserPointEventList",
              "iuserPointEventPurchaseCountList"},
             [eventId, callback](const VariantMap& answer) { call(callback, readEvent(answer, eventId)); });
    ask("event/point/top", VariantMap{{"eventId", eventId}});
}

// The goods must not be null. They are read only during the call and the handler doesn't hold
// them, so they needn't live until the answer. The player's points and purchase counts are not
// changed here.
void EventPointExchange::request(const PointEventGoods* goods, const std::function<void()>& callback) {
    onAnswer({}, [callback](const VariantMap&) { call(callback); });
    ApiHttp::request("event/point/item/exchange",
                     VariantMap{{"eventId", goods->eventId}, {"pointType", goods->pointType}, {"displayId", goods->displayId}});
}

}  // namespace talvek::api
