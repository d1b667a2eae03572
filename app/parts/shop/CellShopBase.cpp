/*
 * Binds a cell to a shop entry and turns a tap into either the offer or a refusal text. Each
 * filling clears the refusal, draws what the cells share and then lets showState of the subclass
 * adjust the look and set a refusal again. The listener reads the refusal only when the touch
 * ends, so a refill changes what the next tap does.
 */
#include "app/parts/shop/CellShopBase.h"

#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/shop/GoodsState.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/widget/Reach.h"
#include "lib/Localized.h"

namespace talvek::parts {

void CellShopBase::setParameter(const api::ShopInfoResponse& entry) {
    // The old pointer is null only on the first call, so a cell given another entry keeps its one
    // listener.
    if (!std::exchange(_entry, &entry)) addListener();
    fill();
}

void CellShopBase::fill() {
    _refusal = nullptr;
    setShopCellParameter(this, *_entry);
    showState();
}

void CellShopBase::addListener() {
    TouchListener* const listener = TouchListener::create();
    listener->onTouchBegan = [this](Touch* touch, Event*) {
        const bool isHit = touchReaches(this, touch->start()) && worldBox().contains(touch->start());
        if (isHit) showPressed(true);
        return isHit;
    };
    listener->onTouchCancelled = [this](Touch*, Event*) { showPressed(false); };
    listener->onTouchEnded = [this](Touch* touch, Event*) {
        showPressed(false);
        if (isSwiped(touch) || !worldBox().contains(touch->location())) return;
        if (_refusal)
            PopupUtil::showTextPopup(localized(Localized::CONFIRM), _refusal);
        else if (ASSERTED(_onCellTouched))
            call(_onCellTouched, _entry, touch);
    };
    Engine::getInstance()->dispatcher()->add(listener, this);
}

}  // namespace talvek::parts
