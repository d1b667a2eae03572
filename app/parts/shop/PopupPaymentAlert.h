#pragma once

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// Lets the player choose whether a month's large payments are pointed out.
class PopupPaymentAlert : public PopupFrame {
public:
    static PopupPaymentAlert* create() { return make<PopupPaymentAlert>(); }
    bool init() override;
    void change(bool isOn);

private:
    bool _isOn = true;
};

}  // namespace talvek::parts
