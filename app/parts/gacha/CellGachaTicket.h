/*
 * Passes button presses on to _drawCallback together with the price item's ID. setGacha stores
 * that ID, so it has to run before a press can name the right ticket.
 */
#pragma once

#include <functional>

#include "app/parts/gacha/CellItemGacha.h"

namespace talvek::parts {

// A gacha that is paid with tickets.
class CellGachaTicket : public CellItemGacha {
public:
    static CellGachaTicket* create() { return make<CellGachaTicket>(); }
    bool init() override { return CellItemGacha::init("ccbi/parts/cell/CellGachaTicket.ccbi"); }
    void setGacha(const OtherGacha* gacha) override;
    std::function<void(int priceItemId, int drawCount)> _drawCallback;

private:
    void draw(int count) override { call(_drawCallback, _priceItemId, count); }
    int _priceItemId = 0;
};

}  // namespace talvek::parts
