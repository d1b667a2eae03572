// The shop's way from a tap on goods to their purchase.
#include <utility>

#include "app/api/Screens.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/popup/base/OnTop.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/shop/GoodsState.h"
#include "app/parts/shop/PopupPurchaseConfirm.h"
#include "app/parts/shop/PopupShop.h"
#include "app/parts/shop/ShopHelper.h"
#include "app/scene/SceneBase.h"
#include "engine/base/Text.h"
#include "engine/scene/Engine.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/UnixTime.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;

// A payment that begins so shortly before the end of a term may arrive after it.
constexpr int64_t LATE_SECONDS = 300;
constexpr auto KEY_CLOSE = "close";

// Energy is named in the message when its item is found; other rewards, and energy without an
// item, get the general sentence.
std::string describeOverflow(master::GiftType type) {
    const bool isEnergy = type == master::GiftType::FIRST_ENERGY || type == master::GiftType::SECOND_ENERGY;
    const master::Item* const energy = isEnergy ? master::Reward::getItem(type, 0) : nullptr;
    if (!energy) return "보유 한계를 초과하여 아이템을 구입할 수 없습니다.";
    return sentence("%s이 상한에 달해\n구입할 수 없습니다.", energy->name.c_str());
}

}  // namespace

// Goods already bought as a special set only open a popup that tells of them, with no way to buy.
// For the rest, a price in money must first pass checkPayment, while other currencies go straight
// to the confirmation, since buyWithCurrency checks the balance later.
void PopupShop::onGoodsTouched(const api::ShopInfoResponse* entry) {
    const Goods& goods = *entry->goods;
    if (isSpecialSetBoughtStatus(*entry)) {
        if (goods.goodsType == SPECIAL_SET) return openOnTop(PopupPurchaseConfirm::SpecialSet::createBought(goods));
        return openOnTop(PopupPurchaseConfirm::StepUpPackage::create(entry, nullptr));
    }
    if (goods.priceType != master::PriceType::MONEY) return doPurchaseProcess(entry);
    checkPayment(goods.price, whileAlive(this, [this, entry] { doPurchaseProcess(entry); }));
}

void PopupShop::doPurchaseProcess(const api::ShopInfoResponse* entry) {
    // The goods are read through `entry` only when the button is tapped, so it must live as long
    // as the popup.
    PopupFrame* const popup = PopupPurchaseConfirm::create(entry, closing([this, entry] { buy(*entry->goods); }));
    if (popup) popup->open(this);
}

void PopupShop::buy(const Goods& goods) {
    // Checked again here because the term may have ended while the confirmation was open.
    if (isTermOver(goods)) return showRefusal(goods);
    if (goods.priceType != master::PriceType::MONEY) return buyWithCurrency(goods);
    // Holds its own copy of the goods, as it may run only after the warning below is answered.
    // _isPaying is set before the store is called, so that the back key and PURCHASE_ENDED are
    // already held off. The result is ignored: the shop is refreshed either way.
    const auto pay = whileAlive(this, [this, goods] {
        _isPaying = true;
        buyInStore(goods, whileAlive(this, [this](bool) { refresh(); }));
    });
    // Goods without an end, or with 301 seconds left, are paid for at once; with 300 or fewer the
    // player is asked first.
    if (!goods.remainingTermEnd || UnixTime::getInstance()->getRemainingSecondsFrom(*goods.remainingTermEnd) > LATE_SECONDS)
        return pay();

    PopupFrame* const warning = PopupFrame::create(PopupType::Small, ButtonNum::Two);
    warning->setTitle(localized(Localized::CONFIRM));
    warning->setDetailText("구입 반영이 지연되어 다음 날 구입으로 취급될 수 있습니다. 구입을 계속합니까?");
    warning->setButton(ButtonType::Left, ButtonSprite::No);
    warning->setButton(ButtonType::Right, ButtonSprite::Yes);
    warning->setButtonCallback(ButtonType::Right, closing(pay));
    openOnTop(warning);
}

// Checks the balance, then the room for the rewards, and sends the request only if both suffice,
// so nothing is spent on rewards that would not fit.
void PopupShop::buyWithCurrency(const Goods& goods) {
    if (!player().canUsePrice(goods.priceType, goods.price)) return showRefusal(goods);
    if (const auto overflow = findOverflowingReward(goods)) {
        PopupUtil::showTextPopup(localized(Localized::CONFIRM), describeOverflow(*overflow),
                                 whileAlive(this, [this] { refresh(); }));
        return;
    }
    const auto show = whileAlive(this, [this, goods](bool hasSentGifts) { showPurchased(goods, hasSentGifts); });
    // The count of purchases comes with the list of the shop that follows this one.
    api::ShopPurchase* const request = api::ShopPurchase::create();
    const auto leave = whileAlive(this, [this] { leaveAfterLoss(); });
    // Only a failure that leaves open whether the server has sold makes giving up lead to
    // leaveAfterLoss. After other failures _onGivenUp stays as it was.
    request->_onFailure = [request, leave](const std::string&, VariantValue&, int) {
        if (request->_isFateUnknown) request->_onGivenUp = leave;
    };
    request->request(goods.goodsId, [goods, show](int64_t) {
        // The purchase is booked even if the shop is gone by now; only `show` is tied to its life.
        // bookPurchase also tells whether gifts were sent, which changes the message.
        endAppeal(goods);
        show(bookPurchase(goods));
    });
}

void PopupShop::showPurchased(const Goods& goods, bool hasSentGifts) {
    // The refresh waits until the player has closed the message.
    const auto onClosed = whileAlive(this, [this] { refresh(); });
    const master::TrainerSkill* const skill = goods.getTrainerSkill();
    if (!skill) {
        PopupUtil::showTextPopup("구입 완료",
                                 std::string("구입이 완료되었습니다.") + (hasSentGifts ? "\n선물로 보내집니다." : ""), onClosed);
        return;
    }
    PopupFrame* const popup = PopupUtil::showTextPopup(localized(Localized::CONFIRM), "트레이너 스킬을 습득했습니다.", onClosed);
    if (skill->trainerSkillType != master::TrainerSkill::TrainerSkillType::SPECIAL_TRAINING) return;
    // For this type of skill the key is the rarity in the text: 3 gives "★3".
    popup->setSubText(format("초기 레어도 ★%d캐릭터의\n오의 성공률이 증가했습니다!", skill->trainerSkillKey), TEXT_COLOR,
                      TEXT_SIZE, 0);
}

void PopupShop::showRefusal(const Goods& goods) {
    // The deed and the reason are joined without a space, giving "구입가능기간이 지났습니다." or "스킬 습득에 필요한
    // 아이템이\n부족합니다.". The term is tested first, so an expired offer is never explained as a lack of
    // currency.
    const std::string deed = goods.getTrainerSkill() ? "스킬 습득" : "구입";
    const char* const reason = isTermOver(goods) ? "가능기간이 지났습니다." : "에 필요한 아이템이\n부족합니다.";
    PopupUtil::showTextPopup(localized(Localized::CONFIRM), deed + reason, nullptr, getParent());
}

// The server may have sold all the same. Only the home learns of it, and with the old balance here he would buy it again.
void PopupShop::leaveAfterLoss() {
    // Runs _onClosed through didClose as usual. The steps after it use no member of the shop.
    close();
    const auto* const running = dynamic_cast<const scene::Base*>(Engine::getInstance()->runningScene());
    if (!running || running->getName() == "Home") return;
    // A battle that has been paid for comes first, also while its story is still told.
    if (running->isTransitionAllowed() && running->getLeavingAlert().empty()) call(api::screens.goHome);
}

void PopupShop::refresh() {
    // A shop without a parent has no place to put its successor, so nothing happens.
    if (!getParent()) return;
    // Moves the callback to the new shop, so that didClose of this one does not call it while the
    // player is still shopping. The new one opens on the same tab and under the same parent before
    // this one closes.
    PopupFrame* const fresh = create(_shopType, std::exchange(_onClosed, nullptr));
    fresh->open(getParent());
    scheduleOnce([this](float) { close(); }, KEY_CLOSE, 0);
}

}  // namespace talvek::parts
