#pragma once

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parameter::user {
class Rune;
}

namespace talvek::parts {

// Asks before a rune is sold; the price stands on the button that sells it. The owner sends the sale.
class PopupSellRune : public PopupFrame {
public:
    static PopupSellRune* create() { return make<PopupSellRune>(); }
    bool init() override;
    void setPrice(int price);
    // For a rune that was just won: a common one is sold unasked.
    static void askFor(const parameter::user::Rune& rune, const std::function<void()>& sell);

    // The popup closes after it.
    ButtonCallback sellCallback;

private:
    BuilderNode* _sellButtonNode = nullptr;
};

}  // namespace talvek::parts
