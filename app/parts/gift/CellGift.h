#pragma once

#include <functional>
#include <memory>

#include "app/parameter/user/GiftManager.h"
#include "app/parts/BuilderPart.h"
#include "engine/base/Color.h"

namespace talvek::parts {

// A present in the gift box: what it is, and how long it can still be received.
class CellGift : public BuilderPart {
public:
    using Gift = parameter::user::Gift;

    static CellGift* create() { return make<CellGift>(); }
    bool init() override;
    void setGiftData(std::shared_ptr<Gift> gift);
    const std::shared_ptr<Gift>& getGift() const { return _gift; }

    // A tap on the button, before and after the time is over.
    std::function<void(CellGift*cell)> _receiveCallback, _expiredCallback;

    // For the list, when the gift leaves it: ends the countdown, and moves the row up by its height.
    void runRemove(const std::function<void(CellGift* cell)>& onRemoved);
    void runUp(const std::function<void()>& onMoved);

    void update(float seconds) override;

private:
    void showTitle();
    void showButton();
    void showRemaining(int64_t seconds);
    void showExpired();
    void setTextColor(const Color4B& color);

    std::shared_ptr<Gift> _gift;
    // As the label says it.
    int64_t _shownSeconds = 0;
    bool _isExpired = false;
};

}  // namespace talvek::parts
