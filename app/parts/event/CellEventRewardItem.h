#pragma once

#include <memory>

#include "app/parameter/user/PointEvent.h"
#include "app/parameter/user/PointEventPurchaseCount.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// Something that an event's points buy: its price, its limit, and a button that exchanges or tells why it can't.
class CellEventRewardItem : public BuilderPart {
public:
    using PurchaseCount = std::shared_ptr<parameter::user::PointEventPurchaseCount>;

    static constexpr Size CELL_SIZE{286, 77};
    static constexpr auto TITLE = "아이템 교환";

    bool init() override;
    // The goods have a reward.
    void setParameter(PurchaseCount count, const parameter::user::PointEvent& userPoint);

    std::function<void(const PurchaseCount&)> _onExchange;

private:
    void explainRefusal() const;

    PurchaseCount _count;
    std::string _pointName;
};

}  // namespace talvek::parts
