#pragma once

#include "app/parameter/master/Goods.h"
#include "app/parts/popup/base/PlannedPopup.h"

namespace talvek::parts {

// Planned: the questions before a purchase. They keep a copy of the goods.
class PopupPurchaseConfirm {
public:
    using Goods = parameter::master::Goods;

    class SpecialSet : public PlannedPopup {
    public:
        static SpecialSet* create(const Goods&, const ButtonCallback& /*onBuy*/) { return make<SpecialSet>(); }
        void setReBuyableState() {}
    };

    class StepUpPackageAtHome : public PlannedPopup {
    public:
        static PopupFrame* create(const Goods&, const ButtonCallback& /*onBuy*/) { return make<StepUpPackageAtHome>(); }
    };
};

}  // namespace talvek::parts
