#pragma once

#include "app/parameter/master/ItemTables.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// Base of the rows for gachas that are paid with an item. They have buttons for one draw and for as many as the player
// can pay, up to ten.
class CellItemGacha : public BuilderPart {
public:
    using OtherGacha = parameter::master::OtherGacha;

    bool init(const std::string& layoutFile);
    using BuilderPart::init;
    // A row may show one gacha after another.
    virtual void setGacha(const OtherGacha* gacha);

protected:
    virtual void draw(int count) = 0;
    // What the player has of the price's item.
    static int heldCount(const OtherGacha* gacha);

private:
    void showSingle(bool isAlone);

    int _drawCount = 0;
};

}  // namespace talvek::parts
