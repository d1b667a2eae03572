#include "app/parts/rune/PopupSellRune.h"

namespace talvek::parts {

bool PopupSellRune::init() {
    if (!PopupFrame::init(PopupType::Small, ButtonNum::Two, "ccbi/parts/popup/PopupSellRune.ccbi")) return false;
    setTitle("곡옥 판매");
    _sellButtonNode = BuilderNode::createFromFile("ccbi/parts/common/SellButtonNode.ccbi");
    if (!ASSERTED(_sellButtonNode)) return false;
    setButton(ButtonType::Left, ButtonSprite::Close);
    setButton(ButtonType::Right, _sellButtonNode);
    setButtonCallback(ButtonType::Right, [this](PopupFrame*) {
        call(sellCallback, this);
        close();
    });
    return true;
}

void PopupSellRune::setPrice(int price) { _sellButtonNode->setLabelText("_priceLabel", "%d", price); }

}  // namespace talvek::parts
