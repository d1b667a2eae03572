/*
 * Lays out the buttons of a gacha row by price and by what the player holds. setGacha works out
 * _drawCount, and the handlers from init read it at the press, so a reused row draws for its
 * present gacha.
 */
#include "app/parts/gacha/CellItemGacha.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {
constexpr int MAX_DRAWS = 10;
constexpr float SINGLE_X = 115;
}  // namespace

bool CellItemGacha::init(const std::string& layoutFile) {
    if (!BuilderPart::init(layoutFile)) return false;
    setHandler("_oneButton", [this] { draw(1); });
    setHandler("_tenButton", [this] { draw(_drawCount); });
    return true;
}

int CellItemGacha::heldCount(const OtherGacha* gacha) { return player().getItemCount(gacha->priceItemId); }

void CellItemGacha::setGacha(const OtherGacha* gacha) {
    if (!ASSERTED(gacha)) return;
    const int held = heldCount(gacha);
    layout()->setLabelText("_titleTicketName", gacha->title);
    // The server must have sent a price.
    showMembers(layout(), gacha->price > 0, {"_nodeSingle"});
    const bool isCheap = gacha->price == 1;
    // Several draws at once exist only at a price of 1: 7 held give 7 draws, 25 give 10. At a
    // price of 3 the count is 1, and the button needs 3 held.
    _drawCount = isCheap ? std::min(held, MAX_DRAWS) : 1;
    showMembers(layout(), isCheap && _drawCount > 1, {"_nodeMultiple"});
    showMembers(layout(), gacha->price > 1, {"_nodeInfo"});
    showSingle(!isCheap || _drawCount <= 1);
    layout()->setSpriteTexture("_countSprite", "2d/home/gacha/gacha_text_btn_count_%d.png", _drawCount);
    layout()->setLabelText("_labelPrice", "%d", gacha->price);
    if (auto* const button = layout()->getVariableAs<Control*>("_oneButton")) button->setEnabled(isCheap || held >= gacha->price);
}

// Alone it takes the place of the other one.
void CellItemGacha::showSingle(bool isAlone) {
    SceneNode* const single = layout()->getVariable("_nodeSingle");
    const SceneNode* const multiple = layout()->getVariable("_nodeMultiple");
    // Only the single button moves. The other keeps its position even while hidden, so it can
    // serve as the reference each time.
    if (single && multiple) single->setPositionX(isAlone ? multiple->getPositionX() : SINGLE_X);
}

}  // namespace talvek::parts
