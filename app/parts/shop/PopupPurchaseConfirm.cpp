/*
 * Asks before a purchase, with one popup class for each kind of goods. create() sorts the goods
 * with analyze() and makes the matching popup. Each init starts with initFrame, which stores the
 * goods and leaves a single confirm button, and calls offer() only if there is something to buy,
 * which turns that button into No and a price button. Popups for goods that are already bought or
 * mastered thus differ mainly in skipping offer(). The reward list is condensed by
 * getTotalCountWithUniqueRewards, so gems take one place with their total.
 */
#include "app/parts/shop/PopupPurchaseConfirm.h"

#include <algorithm>
#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/shop/CellStepBonusReward.h"
#include "app/parts/shop/GoodsState.h"
#include "app/parts/shop/PurchaseLimits.h"
#include "app/parts/thumbnail/ThumbnailReward.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/StringUtil.h"
#include "lib/UnixTime.h"
#include "lib/cc/Members.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;
using master::GiftType;
using master::Reward;

constexpr float NAME_WIDTH = 200;
constexpr float ROW_GAP = 4;
constexpr auto FONT = "fonts/TBPGothic-U.ttf";
constexpr int CAPTION_SIZE = 12;

// A table of nodes that are there already, each centred in its row.
TableView* createColumn(const Size& view, const std::vector<RefPtr<SceneNode>>& rows) {
    // Both lambdas hold their own copy of the rows, whose RefPtrs keep the nodes alive while no
    // cell shows them.
    const auto size = [view, rows](int index) { return Size(view.width, rows[index]->getContentSize().height + ROW_GAP); };
    const auto fill = [size, rows](int index, TableView* table) {
        TableCell* cell = table->dequeueCell();
        if (!cell) cell = TableCell::create();
        // A dequeued cell still holds the node of the row it showed before.
        cell->removeAllChildren();
        rows[index]->setAnchor({0.5f, 0.5f});
        // The row's size includes the gap: a node 40 high gets a row of 44 and sits at 22, with 2
        // free above and below.
        rows[index]->setPosition(Vec2(size(index)) / 2);
        cell->addChild(rows[index]);
        return cell;
    };
    TableView* const table = TableViewLambda::create(
        view, [count = int(rows.size())] { return count; }, size, fill);
    table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    return table;
}

}  // namespace

// --- Which one.

std::pair<PopupPurchaseConfirm::Rewards, int> PopupPurchaseConfirm::getTotalCountWithUniqueRewards(const Rewards& rewards) {
    // Only gems are merged; other rewards stay in the list even if they repeat. Gems 10, an item
    // and gems 5 give the first gem reward, the item and a total of 15. The gem reward that stays
    // still has its own count of 10, so callers must show the total instead.
    Rewards unique;
    int gems = 0;
    bool hasGems = false;
    for (const Reward* reward : rewards) {
        const bool isGem = Reward::isGem(reward->giftType);
        if (isGem) gems += reward->count;
        if (!isGem || !std::exchange(hasGems, true)) unique.push_back(reward);
    }
    return {unique, gems};
}

PopupPurchaseConfirm::Kind PopupPurchaseConfirm::analyze(const Goods& goods) {
    // The order matters: sets and packages are known by their type before a trainer skill or the
    // number of rewards is looked at.
    if (goods.goodsType == SPECIAL_SET) return Kind::SpecialSet;
    if (goods.goodsType == STEP_UP_PACKAGE) return Kind::StepUpPackage;
    if (goods.getTrainerSkill()) return Kind::TrainerPoint;
    const Rewards rewards = goods.getRewards();
    ASSERTED(rewards.size());
    const size_t count = getUniqueRewardCount(rewards);
    // A single reward gets the large picture; more are listed in rows, in the bigger layout once
    // they exceed ROWS.
    if (count == 1) return Kind::Picture;
    return count <= PopupPurchaseConfirmSet::ROWS ? Kind::Set : Kind::BigSet;
}

PopupFrame* PopupPurchaseConfirm::create(const api::ShopInfoResponse* entry, const ButtonCallback& onBuy) {
    const Goods& goods = *entry->goods;
    switch (analyze(goods)) {
        case Kind::Picture: return PopupPurchaseConfirmPicture::create(goods, onBuy);
        case Kind::Set: return PopupPurchaseConfirmSet::create(goods, onBuy);
        case Kind::BigSet: return PopupPurchaseConfirmBigSet::create(goods, onBuy);
        case Kind::SpecialSet: return SpecialSet::create(goods, onBuy);
        // Trainer skills and packages get the whole entry, the other kinds only its goods. A
        // package needs the purchase record to know whether it was bought.
        case Kind::TrainerPoint: return TrainerPoint::create(entry, onBuy);
        case Kind::StepUpPackage: return StepUpPackage::create(entry, onBuy);
    }
    return nullptr;
}

// --- What they share.

bool PopupPurchaseConfirm::initFrame(const Goods& goods, PopupType type, const std::string& layoutName) {
    // Without a layout name the frame is made without content, and the caller fills it itself.
    const bool isMade = layoutName.empty() ? PopupFrame::init(type, ButtonNum::One)
                                           : PopupFrame::init(type, ButtonNum::One, "ccbi/parts/shop/" + layoutName + ".ccbi");
    if (!isMade) return false;
    // offer(), showNameAndDetail() and update() read _goods, so none of them may run before this.
    _goods = goods;
    setTitle("구입확인");
    // Stays for popups that offer nothing; offer() replaces it.
    setButton(ButtonType::Center, ButtonSprite::Confirm);
    return true;
}

BuilderNode* PopupPurchaseConfirm::offer(const ButtonCallback& onBuy) {
    // The price node is itself the face of the buy button and is returned so that a caller can
    // still change it, as the trainer skill popup does with its text sprite.
    auto* const price = BuilderNode::createFromFile("ccbi/parts/common/PurchaseButtonNode.ccbi");
    const bool isMoney = _goods.priceType == master::PriceType::MONEY;
    showMembers(price, isMoney, {"_unitLabel"});
    showMembers(price, !isMoney, {"_priceSprite"});
    if (!isMoney) price->setSpriteTexture("_priceSprite", _goods.getPriceImagePath());
    price->setLabelText("_priceLabel", "%d", _goods.price);

    // The frame was made with one button, so the pair is switched on before left and right are
    // set.
    setButtonVisible(ButtonNum::Two);
    setButton(ButtonType::Left, ButtonSprite::No);
    setButton(ButtonType::Right, price);
    setButtonSe(ButtonType::Right, "se_1016");
    setButtonCallback(ButtonType::Right, onBuy);
    return price;
}

void PopupPurchaseConfirm::showNameAndDetail(const char* nameLabel) {
    content()->setLabelText(nameLabel, _goods.name);
    // Measured against the text, so it has to follow the setting of the name.
    gui::util::adjustNodeWidth(content()->getVariable(nameLabel), NAME_WIDTH);
    content()->setLabelText("_detailLabel", _goods.detail);
}

// --- The kinds.

bool PopupPurchaseConfirmPicture::init(const Goods& goods, const ButtonCallback& onBuy) {
    const auto [rewards, gems] = getTotalCountWithUniqueRewards(goods.getRewards());
    // The rewards are checked first because front() below needs at least one.
    if (!ASSERTED(!rewards.empty()) || !initFrame(goods, PopupType::Medium, "PopupPurchaseConfirmPicture")) return false;
    offer(onBuy);
    showNameAndDetail("_nameLabel");

    const Reward& first = *rewards.front();
    // The item's own icon is used only when the goods name neither picture; either path is enough
    // to take the goods' picture instead.
    if (goods.imagePath.empty() && goods.imagePath2.empty() && first.giftType == GiftType::ITEM && first.getItem())
        gui::util::setupItemSprite(content()->getVariableAs<Sprite*>("_iconSprite"), first.getItem());
    else
        content()->setSpriteTexture("_iconSprite", goods.getImagePath2());

    const bool isEnergy = first.giftType == GiftType::FIRST_ENERGY || first.giftType == GiftType::SECOND_ENERGY;
    // Gems may be spread over several rewards, so their sum is shown and not the count of the
    // first.
    const int count = Reward::isGem(first.giftType) ? gems : goods.getCount();
    // Energy shows "MAX" in place of a number.
    content()->setLabelText("_countLabel", isEnergy ? "MAX" : StringUtil::toStringWithComma(count));
    const int bonus = goods.getBonusValue();
    content()->setLabelText("_bonusLabel", bonus != 0 ? sentence("(보너스 +%d)", bonus) : "");
    // With no bonus line to show, the count's parent is moved to height 0.
    if (bonus == 0) content()->getVariable("_countLabel")->getParent()->setPositionY(0);
    return true;
}

bool PopupPurchaseConfirmSet::init(const Goods& goods, const ButtonCallback& onBuy, const char* layoutName, size_t rows) {
    if (!initFrame(goods, PopupType::Large, layoutName)) return false;
    offer(onBuy);
    showNameAndDetail("_setLabel");
    content()->setSpriteTexture("_setSprite", goods.getImagePath2());

    const auto [rewards, gems] = getTotalCountWithUniqueRewards(goods.getRewards());
    for (size_t row = 0; row < rows; ++row) {
        // Members are numbered from 1: row 0 fills _rewardThumbnail1 and _nameLabel1. The layout
        // must have such a pair for each of the given rows.
        const std::string picture = format("_rewardThumbnail%zu", row + 1), name = format("_nameLabel%zu", row + 1);
        // With 3 rewards in a layout of 5 rows, the pairs 4 and 5 are hidden.
        showMembers(content(), row < rewards.size(), {picture.c_str(), name.c_str()});
        if (row >= rewards.size()) continue;
        const Reward* const reward = rewards[row];
        // Set only for gems, whose name then carries the total of all gem rewards, as in "x15" for
        // 10 and 5. Without an item the reward's own name is used.
        const master::Item* const gem = Reward::isGem(reward->giftType) ? reward->getItem() : nullptr;
        content()->setLabelText(name.c_str(), gem ? sentence("%sx%d", gem->name.c_str(), gems) : reward->getName(false));
        auto* const thumbnail = content()->getVariableAs<ThumbnailReward*>(picture.c_str());
        thumbnail->setParameter(reward);
        thumbnail->hideCountLabel();
    }
    startUpdate();
    // Fills the time at once, before the first regular update.
    update(0);
    return true;
}

void PopupPurchaseConfirmSet::update(float) {
    if (!_goods.remainingTermEnd) return;
    const int64_t seconds = UnixTime::getInstance()->getRemainingSecondsFrom(*_goods.remainingTermEnd);
    // The term may end while the popup is open; the lower bound keeps the text at zero instead of
    // a negative time.
    content()->setLabelText("_limitLabel", getRemainingTimeText(std::max<int64_t>(seconds, 0)));
}

PopupPurchaseConfirm::SpecialSet* PopupPurchaseConfirm::SpecialSet::create(const Goods& goods, const ButtonCallback& onBuy) {
    auto* const popup = make<SpecialSet>(goods);
    // Offered here and not in init, which createBought shares and which must leave the single
    // button in place.
    if (popup) popup->offer(onBuy);
    return popup;
}

PopupPurchaseConfirm::SpecialSet* PopupPurchaseConfirm::SpecialSet::createBought(const Goods& goods) {
    auto* const popup = make<SpecialSet>(goods);
    if (!popup) return nullptr;
    // Replaces the title and button that initFrame set for a purchase.
    popup->setTitle("구입 확인");
    popup->setButton(ButtonType::Center, ButtonSprite::Ok);
    return popup;
}

bool PopupPurchaseConfirm::SpecialSet::init(const Goods& goods) {
    if (!initFrame(goods, PopupType::Medium, "PopupPurchaseConfirmSpecialSet")) return false;
    content()->setSpriteTexture("_setSprite", goods.getImagePath2());
    content()->setLabelText("_detailLabel", goods.detail);
    return true;
}

void PopupPurchaseConfirm::SpecialSet::setReBuyableState() {
    // The two nodes stand in for each other. The popup must be initialised first, as both belong
    // to its content.
    showMembers(content(), false, {"_attentionNode"});
    showMembers(content(), true, {"_rebuyableNode"});
}

bool PopupPurchaseConfirm::TrainerPoint::init(const Goods& goods, const ButtonCallback& onBuy) {
    const master::TrainerSkill* const skill = goods.getTrainerSkill();
    if (!ASSERTED(skill) || !initFrame(goods, PopupType::Medium, "PopupPurchaseConfirmTrainerPoint")) return false;
    setTitle(localized(Localized::CONFIRM));
    showNameAndDetail("_nameLabel");
    content()->setSpriteTexture("_iconSprite", goods.getImagePath2());

    // Owning the skill isn't enough: the level sold here must also be its highest. Otherwise the
    // popup still offers it.
    const bool isMastered = player().hasTrainerSkill(skill->trainerSkillId) && rules().isMaxLevelTrainerSkill(skill);
    showMembers(content(), isMastered, {"_levelMaxNode"});
    showMembers(content(), !isMastered, {"_buyableNode"});
    // Leaves before offer(), so a mastered skill keeps only the confirm button.
    if (isMastered) return true;
    offer(onBuy)->setSpriteTexture("_textSprite", "2d/shop/shop_text_btn_learnSkill.png");
    // The goods sell the step up to skill->level: level 1 reads "Lv.0" to "Lv.1", level 3 "Lv.2"
    // to "Lv.3".
    content()->setLabelText("_beforeLevelLabel", "Lv.%d", skill->level - 1);
    content()->setLabelText("_afterLevelLabel", "Lv.%d", skill->level);
    return true;
}

bool PopupPurchaseConfirm::StepUpPackage::init(const api::ShopInfoResponse& entry, const ButtonCallback& onBuy) {
    if (!initFrame(*entry.goods, PopupType::Large, "")) return false;
    const bool isBought = isSpecialSetBoughtStatus(entry);
    if (!isBought) offer(onBuy);
    // Null before the purchase, and then no step below is marked; the same holds for a bought
    // package without a progress record.
    const auto* const progress = isBought ? player().findStepBonus(_goods.stepBonusId) : nullptr;
    SceneNode* const clip = layout()->getVariable("_clip");

    // The rows run from the picture through the steps in the order of the rules to the detail
    // text, and scroll together as one table.
    std::vector<RefPtr<SceneNode>> rows{Sprite::create(_goods.getImagePath2())};
    for (const auto* step : rules().findStepBonusRewardsWithSort(_goods.stepBonusId)) {
        CellStepBonusReward* const cell = CellStepBonusReward::create();
        // Progress at step 3 marks the steps with displayId 1 to 3 and leaves 4 unmarked.
        cell->setParameter(step, progress && progress->step >= step->displayId);
        rows.emplace_back(cell);
    }
    Label* const caption = Label::create(_goods.detail, FONT, CAPTION_SIZE);
    caption->setTextColor(Color4B::BLACK);
    // The text is 16 narrower than the clip, four times ROW_GAP. This comes before the table is
    // made, because a row takes its height from its node.
    caption->setDimensions(clip->getContentSize().width - 4 * ROW_GAP, 0);
    rows.emplace_back(caption);
    clip->addChild(createColumn(clip->getContentSize(), rows));
    return true;
}

bool PopupPurchaseConfirm::StepUpPackageAtHome::init(const Goods& goods, const ButtonCallback& onBuy) {
    if (!initFrame(goods, PopupType::Medium, "PopupPurchaseConfirmStepUpPackageAtHome")) return false;
    content()->setSpriteTexture("_setSprite", goods.getImagePath2());
    content()->setLabelText("_endDateLabel", goods.getEndDatetimeString());
    // The callback uses this popup, so whileAlive ties it to the popup's life.
    const auto buyInTerm = whileAlive(this, [this, onBuy] {
        // The term is checked when the purchase goes ahead, since it can end while the popup is
        // open.
        if (!isTermOver(_goods)) return call(onBuy, this);
        PopupUtil::showTextPopup(localized(Localized::CONFIRM), "구입 가능기간이 지났습니다.");
    });
    // The payment check runs first and buyInTerm goes to it as the continuation. The price is
    // copied because the goods are only a reference here, and the button is pressed after init has
    // returned.
    offer([price = goods.price, buyInTerm](PopupFrame*) { checkPayment(price, buyInTerm); });
    return true;
}

}  // namespace talvek::parts
