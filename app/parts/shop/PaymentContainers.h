#pragma once

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// What popups of the shop say: that this month's limit is reached.
class OverPurchaseContainer : public BuilderPart {
public:
    static OverPurchaseContainer* create() { return make<OverPurchaseContainer>(); }
    bool init() override { return BuilderPart::init("ccbi/parts/container/PartsOverPurchaseContainer.ccbi"); }
};

// And what is worth a thought before a large payment, under a line about this one.
class PaymentAlertContainer : public BuilderPart {
public:
    static PaymentAlertContainer* create() { return make<PaymentAlertContainer>(); }
    bool init() override { return BuilderPart::init("ccbi/parts/container/PartsPaymentAlertContainer.ccbi"); }
    void setMainInfo(const char* text) { layout()->setLabelText("_labelMainInfo", std::string(text)); }
};

}  // namespace talvek::parts
