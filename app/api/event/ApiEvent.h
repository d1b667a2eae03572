#pragma once

#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "app/parameter/master/EventTables.h"
#include "app/parameter/user/PointEvent.h"
#include "app/parameter/user/PointEventPurchaseCount.h"
#include "lib/Api/ApiHttp.h"

namespace talvek::api {

// The events that run now.
class EventTop : public ApiHttp {
public:
    using Callback = std::function<void(const std::vector<std::shared_ptr<parameter::master::Event>>&)>;

    static EventTop* create() { return make<EventTop>(); }
    void request(const Callback& callback);
};

// A point event: how points are earned, what they buy, and what the player has. Exchanges change the last two.
class EventPointParam {
public:
    using PointType = parameter::master::EventPointType;

    const parameter::master::PointEvent* pointEvent = nullptr;
    std::map<PointType, parameter::master::PointEventPointType> pointTypes;
    std::multimap<PointType, parameter::master::PointEventCondition> conditions;
    std::multimap<PointType, parameter::master::PointEventGoods> goods;
    std::map<PointType, std::shared_ptr<parameter::user::PointEvent>> userPoints;
    // One for each of the goods, in their order.
    std::multimap<PointType, std::shared_ptr<parameter::user::PointEventPurchaseCount>> purchaseCounts;

    EventPointParam() = default;
    // The player's records point into it.
    EventPointParam(const EventPointParam&) = delete;
    EventPointParam& operator=(const EventPointParam&) = delete;
};

class EventPointTop : public ApiHttp {
public:
    using Callback = std::function<void(std::shared_ptr<EventPointParam>)>;

    static EventPointTop* create() { return make<EventPointTop>(); }
    void request(int eventId, const Callback& callback);
};

class EventPointExchange : public ApiHttp {
public:
    static EventPointExchange* create() { return make<EventPointExchange>(); }
    void request(const parameter::master::PointEventGoods* goods, const std::function<void()>& callback);
};

}  // namespace talvek::api
