/*
 * Shows ordinary goods and, when they are sold out with a reset ahead, runs a countdown in the
 * stock label. The countdown ends in a refill, which clears the refusal and judges the entry anew.
 */
#include "app/parts/shop/CellShopGoods.h"

#include "app/gui/GuiUtil.h"
#include "app/parts/shop/GoodsState.h"
#include "engine/action/Actions.h"

namespace talvek::parts {

namespace {
constexpr float PRESSED_SCALE = 0.95f, PRESS_SECONDS = 0.05f;
constexpr float TITLE_WIDTH = 104;
}

CellShopGoods* CellShopGoods::create() {
    return dynamic_cast<CellShopGoods*>(createFromFile("ccbi/parts/shop/CellShopGoods.ccbi"));
}

void CellShopGoods::showState() {
    gui::util::setFittingText(this, "_titleLabel", _entry->goods->name, TITLE_WIDTH);
    if (isBuyable(*_entry)) return;
    _refusal = "최대 구입 가능 상한에 달해\n구입할 수 없습니다.";
    if (getSecondsUntilReset(*_entry) > 0) startUpdate();
}

void CellShopGoods::update(float) {
    const int64_t seconds = getSecondsUntilReset(*_entry);
    // Zero seconds are still shown; the refill comes once the value is negative.
    if (seconds >= 0) return setLabelText("_stockLabel", getRemainingTimeText(seconds));
    stopUpdate();
    fill();
}

void CellShopGoods::showPressed(bool isPressed) {
    SceneNode* const body = getVariable("_spriteParent");
    // A press during the last one's animation has to start from full size, so the action is
    // stopped before the scale is reset.
    body->stopActions();
    body->setScale(1);
    if (isPressed) body->runAction(ScaleTo::create(PRESS_SECONDS, PRESSED_SCALE));
}

}  // namespace talvek::parts
