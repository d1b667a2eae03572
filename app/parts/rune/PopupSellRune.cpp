/*
 * Puts a question with a price between the wish to sell a rune and the sale. askFor either runs
 * the given action at once or opens the popup, whose right button runs it and then closes.
 */
#include "app/parts/rune/PopupSellRune.h"

#include "app/parameter/master/Data.h"
#include "app/parameter/user/Rune.h"
#include "app/parts/rune/RuneUtil.h"

namespace talvek::parts {

namespace {
constexpr int RAREST_SOLD_UNASKED = 4;
}

bool PopupSellRune::init() {
    if (!PopupFrame::init(PopupType::Small, ButtonNum::Two, "ccbi/parts/popup/PopupSellRune.ccbi")) return false;
    setTitle("곡옥 판매");
    _sellButtonNode = BuilderNode::createFromFile("ccbi/parts/common/SellButtonNode.ccbi");
    if (!ASSERTED(_sellButtonNode)) return false;
    setButton(ButtonType::Left, ButtonSprite::Close);
    setButton(ButtonType::Right, _sellButtonNode);
    setButtonCallback(ButtonType::Right, [this](PopupFrame*) {
        // The callback gets this popup, so it runs before close.
        call(sellCallback, this);
        close();
    });
    return true;
}

void PopupSellRune::setPrice(int price) { _sellButtonNode->setLabelText("_priceLabel", "%d", price); }

void PopupSellRune::askFor(const parameter::user::Rune& rune, const std::function<void()>& sell) {
    // Rarity 4 is still sold at once, rarity 5 brings up the question.
    if (rune.master->rarityType <= RAREST_SOLD_UNASKED) return sell();
    PopupSellRune* const question = create();
    question->setPrice(int(RuneUtil::getSellValue({&rune})));
    // The action is copied into the callback, since askFor has returned long before the player
    // taps.
    question->sellCallback = [sell](PopupFrame*) { sell(); };
    question->open();
}

}  // namespace talvek::parts
