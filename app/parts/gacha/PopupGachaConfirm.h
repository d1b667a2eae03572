#pragma once

#include "app/parameter/master/Goods.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parameter::user {
class Item;
}

namespace talvek::parts {

// Asks before gems are spent on a gacha, or tickets on a story, and shows what the player has before and after.
class PopupGachaConfirm : public PopupFrame {
public:
    using PriceType = parameter::master::PriceType;

    // A free draw leaves the gems as they are. `captionIndex` chooses the picture on the button that draws.
    static PopupGachaConfirm* create(PriceType priceType, int useCount, int paidGems, int freeGems, int captionIndex, bool free);
    static PopupGachaConfirm* create() { return make<PopupGachaConfirm>(); }
    // For a popup made without arguments: releases a story with so many tickets.
    void setStoryRelaseState(const parameter::user::Item* ticket, int count);

    bool init() override;
    bool init(PriceType priceType, int useCount, int paidGems, int freeGems, int captionIndex, bool free);

    // The right button. The popup stays open.
    ButtonCallback _decideCallback;

protected:
    void setupHandler() override;

private:
    void showAmounts(int before, int after);
};

}  // namespace talvek::parts
