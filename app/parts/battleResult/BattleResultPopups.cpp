/*
 * Fills the small popups that present one reward each. Every `init` here goes through
 * `initReward`, which loads a layout by name and sets the title and the confirm button. The
 * setters then look up members of that layout by name, so they need an `init` that succeeded.
 * Items, money and gems meet in `show`, which derives the earlier amount from the one held now;
 * the player's data must therefore already include the reward. The rune popup differs in having
 * two buttons and a callback for the decision.
 */
#include "app/parts/battleResult/BattleResultPopups.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/EnergyHelper.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/rune/RuneDetail.h"
#include "app/parts/rune/RuneUtil.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "app/parts/thumbnail/ThumbnailItem.h"
#include "app/parts/thumbnail/ThumbnailReward.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"
#include "lib/StringUtil.h"
#include "lib/cc/BuilderNode.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace master = parameter::master;
namespace user = parameter::user;

namespace {

// With one button, confirm sits in the centre. With two it moves to the right, and the left one is
// up to the caller, as in `BattleResultGetRune`. If the frame can't be initialised, nothing else
// is touched and the caller's `init` fails too.
bool initReward(PopupFrame& popup, const char* name, PopupFrame::ButtonNum buttons = PopupFrame::ButtonNum::One) {
    if (!popup.init(PopupFrame::PopupType::Small, buttons, format("ccbi/parts/battle/result/%s.ccbi", name))) return false;
    popup.setTitle(BattleResultGetItem::getTitle(BattleResultGetItem::DropType::Drop));
    const bool isSingle = buttons == PopupFrame::ButtonNum::One;
    popup.setButton(isSingle ? PopupFrame::ButtonType::Center : PopupFrame::ButtonType::Right, PopupFrame::ButtonSprite::Confirm);
    return true;
}

ThumbnailItem* showItemIcon(BuilderNode* content, const master::Item* item) {
    auto* const icon = content->getVariableAs<ThumbnailItem*>("_itemIcon");
    icon->setThumbnailItem(item, 0);
    showMembers(icon, false, {"_num", "_mask"});
    return icon;
}

// The item that stands for the coins or energy, and how much the player has.
std::pair<int32_t, int64_t> heldMoney(master::GiftType type) {
    // A type that is neither coins nor second energy is treated as first energy, so a caller must
    // not pass other kinds of gift.
    switch (type) {
        case master::GiftType::COIN: return {master::Item::COIN_ID, player().coin};
        case master::GiftType::SECOND_ENERGY:
            return {master::Item::SECOND_ENERGY_ID, parameter::EnergyHelper::getCurrentSecondEnegry()};
        default: return {master::Item::FIRST_ENERGY_ID, parameter::EnergyHelper::getCurrentFirstEnegry()};
    }
}

// A character may have no style; the label then gets an empty text.
std::string styleOf(const master::Character& character) { return character.style ? character.style->name : ""; }

}  // namespace

bool BattleResultGetItem::init() { return initReward(*this, "BattleResultGetItem"); }

std::string BattleResultGetItem::getTitle(DropType drop) {
    switch (drop) {
        case DropType::Drop: return "드롭 보상";
        case DropType::FirstClear: return "첫 클리어 보상";
        case DropType::Challenge: return "도전 보상";
    }
    // Reached only by a value outside the three enumerators, for instance one cast from a number.
    return "";
}

void BattleResultGetItem::setItem(const master::Item* item, int count, DropType drop) {
    // The check only keeps `itemId` from being read through null. `show` then stops at its own
    // assertion and leaves the popup unfilled.
    show(item, count, item ? player().getItemCount(item->itemId) : 0, drop);
}

void BattleResultGetItem::setMoney(master::GiftType type, int count, bool toPresent) {
    const auto [itemId, held] = heldMoney(type);
    // A reward that goes to the presents borrows the type `Challenge`. In `show` this changes the
    // title, reveals `_toPresentLabel` and hides the count of what is held.
    show(rules().findItemById(itemId), count, held, toPresent ? DropType::Challenge : DropType::Drop);
}

void BattleResultGetItem::setGem(int count, DropType drop) {
    // Paid and free gems are stored apart but shown as one sum: 30 paid and 120 free count as 150
    // held.
    show(rules().findItemById(master::Item::GEM_ID), count, player().paidGem + player().freeGem, drop);
    // Must follow `show`, which writes the item's own comment into the same label.
    setDescription("다양한 아이템으로 교환 가능합니다.");
}

// Doesn't pass through `show`, so it switches the members itself: the general reward icon replaces
// the item icon, and no held amount appears. The title is that of `Challenge` even when
// `toPresent` is false.
void BattleResultGetItem::setReward(const master::Reward* reward, bool toPresent) {
    setTitle(getTitle(DropType::Challenge));
    showMembers(content(), false, {"_itemIcon", "_countLabel"});
    showMembers(content(), true, {"_rewardIcon"});
    showMembers(content(), toPresent, {"_toPresentLabel"});
    auto* const icon = content()->getVariableAs<ThumbnailReward*>("_rewardIcon");
    icon->setParameter(reward);
    icon->hideCountLabel();
    content()->setLabelText("_name", reward->getName(false));
    setDescription("");
}

void BattleResultGetItem::show(const master::Item* item, int count, int64_t held, DropType drop) {
    if (!ASSERTED(item)) return;
    // Takes off what another popup will still announce. With 50 held, 10 of them told later and a
    // count of 5, `held` becomes 40 and the label reads 35→40; a later popup for the 10, with
    // `_toldLater` at 0, then reads 40→50.
    held -= _toldLater;
    setTitle(getTitle(drop));
    showItemIcon(content(), item)->setStarVisible(false);
    content()->setLabelText("_name", "%s x%d", item->name.c_str(), count);
    setDescription(item->comment);
    // The casts make the arguments match `%lld`, since `int64_t` is a plain `long` on some
    // platforms.
    content()->setLabelText("_countLabel", "보유수:%lld→%lld", static_cast<long long>(held - count),
                            static_cast<long long>(held));
    // Undoes what `setReward` hides and shows, apart from `_itemIcon`, which is not switched back
    // on here.
    showMembers(content(), false, {"_rewardIcon"});
    showMembers(content(), drop == DropType::Challenge, {"_toPresentLabel"});
    showMembers(content(), drop != DropType::Challenge, {"_countLabel"});
}

void BattleResultGetItem::setDescription(const std::string& text) {
    auto* const label = content()->getVariableAs<Label*>("_description");
    // The layout sets the wrapping width through the marker `_posRight`: a label at x 20 and a
    // marker at x 260 give 240.
    label->setDimensions(content()->getVariable("_posRight")->getPositionX() - label->getPositionX(), 0);
    label->setString(text);
}

bool BattleResultGetCharacter::init() { return initReward(*this, "BattleResultGetCharacter"); }

void BattleResultGetCharacter::setCharacter(const master::Character* character) {
    // Without a character the popup keeps what its layout shows.
    if (!ASSERTED(character)) return;
    auto* const icon = content()->getVariableAs<ThumbnailEventCharacter*>("_icon");
    icon->setCharacter(character);
    icon->setMaskVisible(false, "");
    icon->setVisibleNameNode(false);
    icon->setRarity(character->rarityType);
    content()->setLabelText("_name", character->name);
    content()->setSpriteTexture("_element", gui::util::getElementIconPath(character));
    content()->setLabelText("_type", styleOf(*character));
}

bool BattleResultGetCharacterBit::init() { return initReward(*this, "BattleResultGetCharacterBit"); }

// `item` must not be null: its name and id are read directly.
void BattleResultGetCharacterBit::setItem(const master::Item* item) {
    ThumbnailItem* const icon = showItemIcon(content(), item);
    icon->setStarVisible(true);
    icon->setCharacterRarity();
    content()->setLabelText("_name", item->name);
    const master::Character* const character = rules().findCharacterByItemId(item->itemId);
    // The lookup may find no character for the item. The lines about its type are then hidden,
    // while icon and name stay.
    showMembers(content(), character, {"_description", "typeSprite", "_type"});
    if (character) content()->setLabelText("_type", styleOf(*character));
}

bool BattleResultGetRune::init() {
    if (!initReward(*this, "BattleResultGetRune", ButtonNum::Two)) return false;
    // Who hurries on by tapping keeps the rune.
    _actingButton = ButtonType::Left;
    setButtonCallback(ButtonType::Right, [this](PopupFrame*) { call(_sellCallback, true); });
    setButtonCallback(ButtonType::Left, [this](PopupFrame*) { call(_sellCallback, false); });
    return true;
}

void BattleResultGetRune::setUserRune(const user::Rune* rune) {
    BuilderNode* const caption = BuilderNode::createFromFile("ccbi/parts/common/SellButtonNode.ccbi");
    // The helper takes a list of runes, so the single one goes in as a list of one.
    caption->setLabelText("_priceLabel", StringUtil::toStringWithComma(RuneUtil::getSellValue({rune})));
    caption->setLabelText("_text", "판매");
    // The left button is set here and not in `init`, because its caption carries the price of this
    // rune.
    setButton(ButtonType::Left, caption);

    auto* const detail = content()->getVariableAs<RuneDetail*>("detail");
    detail->setUserRune(rune);
    detail->setVisibleButton(false, true);
    detail->setVisibleButton(false, false);
    detail->setBadgeType(RuneDetail::BadgeType::Hidden);
}

bool BattleResultGetRune::onBackKeyEventRecieved() {
    // Until `didOpen` has run, or while the popup is hidden, the key is consumed without an
    // answer, so the owner isn't told of a decision too early.
    if (isVisible() && _isOpen) call(_sellCallback, true);
    return true;
}

}  // namespace talvek::parts
