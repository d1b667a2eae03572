#pragma once

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// Asks before a rune is sold; the price stands on the button that sells it. The owner sends the sale.
class PopupSellRune : public PopupFrame {
public:
    static PopupSellRune* create() { return make<PopupSellRune>(); }
    bool init() override;
    void setPrice(int price);

    // The popup closes after it.
    ButtonCallback sellCallback;

private:
    BuilderNode* _sellButtonNode = nullptr;
};

}  // namespace talvek::parts
