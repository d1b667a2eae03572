/*
 * Fills one row of a point exchange from a purchase-count record and the player's points, and
 * picks which of two buttons the row shows. The button handlers are set once in init and read the
 * stored record and point name at the moment of the tap, so setParameter can refill the row with
 * other goods without setting them again. The active button hands the record to _onExchange, the
 * other one opens a popup with the reason.
 */
#include "app/parts/event/CellEventRewardItem.h"

#include "app/gui/GuiUtil.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/thumbnail/ThumbnailReward.h"
#include "lib/Korean.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

constexpr float NAME_WIDTH = 140;

// The server has more kinds of limits than there are texts for.
std::string limitText(const parameter::master::PointEventGoods& goods) {
    // A limit type outside the range from NO_LIMIT to FIRST_TWO_WEEKS gives an empty label, and
    // getLimitString isn't asked for it.
    const bool hasText = goods.purchaseLimitType >= goods.NO_LIMIT && goods.purchaseLimitType <= goods.FIRST_TWO_WEEKS;
    return hasText ? goods.getLimitString() : "";
}

}  // namespace

bool CellEventRewardItem::init() {
    if (!BuilderPart::init("ccbi/parts/home/CellEventRewardItem.ccbi")) return false;
    setHandler("_activeButton", [this] { call(_onExchange, PurchaseCount(_count)); });
    setHandler("_nonActiveButton", [this] { explainRefusal(); });
    return true;
}

void CellEventRewardItem::setParameter(PurchaseCount count, const parameter::user::PointEvent& userPoint) {
    _count = std::move(count);
    _pointName = userPoint.type->pointName;
    const parameter::master::PointEventGoods& goods = *_count->goods;
    layout()->setLabelText("_pointTypeLabel", "소비%s", _pointName.c_str());
    layout()->setLabelText("_needCountLabel", "%d", goods.usePoint);
    layout()->setLabelText("_limitLabel", limitText(goods));

    const parameter::master::Reward* const reward = goods.rewards.front();
    gui::util::setFittingText(layout(), "_nameLabel", reward->getName(false), NAME_WIDTH);
    layout()->getVariableAs<ThumbnailReward*>("_partsThumbnailReward")->setParameter(reward);

    const bool isLeft = _count->remainingCount >= 1;
    // At a price of 100, 99 points with one exchange left give the inactive button, and a tap on
    // it names the missing points. With 0 left the button is inactive however many points there
    // are, and the popup says the item was already exchanged.
    const bool canExchange = isLeft && userPoint.point >= goods.usePoint;
    showMembers(layout(), canExchange, {"_activeButton"});
    showMembers(layout(), !canExchange, {"_nonActiveButton"});
    layout()->setSpriteTexture("_buttonText", "2d/common/09_text/btn/event_text_btn_item_exchange%s.png", isLeft ? "" : "_no");
}

void CellEventRewardItem::explainRefusal() const {
    PopupUtil::showTextPopup(TITLE, _count->remainingCount >= 1
                                        ? sentence("%s(이)가 부족합니다.\n게임을 플레이하여 모읍시다!", _pointName.c_str())
                                        : "이미 교환한 아이템입니다.");
}

}  // namespace talvek::parts
