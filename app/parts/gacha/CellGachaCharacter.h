/*
 * Passes the base's button presses on to _drawCallback with the number of draws. The owner sets
 * the callback and already knows which gacha the row shows, so no ID is passed.
 */
#pragma once

#include <functional>

#include "app/parts/gacha/CellItemGacha.h"

namespace talvek::parts {

// A gacha that gives a certain character.
class CellGachaCharacter : public CellItemGacha {
public:
    static CellGachaCharacter* create() { return make<CellGachaCharacter>(); }
    bool init() override { return CellItemGacha::init("ccbi/parts/cell/CellGachaCharacter.ccbi"); }
    void setGacha(const OtherGacha* gacha) override;
    std::function<void(int drawCount)> _drawCallback;

private:
    void draw(int count) override { call(_drawCallback, count); }
};

}  // namespace talvek::parts
