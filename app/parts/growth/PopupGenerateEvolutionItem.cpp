/*
 * Lets the player choose how many higher evolution items to make from lower ones, and exchanges
 * them for materials and coins. `init` binds a row for each of three rarities, and its buttons
 * change the count in `_cells`, from which the amounts, the price and the request are all derived.
 * `decide` checks the choice, asks, and sends a copy of the rows. On success the player's data is
 * booked first, then the animation plays, and `finish` resets the counts. The booking has to come
 * before that redraw, because the rows read the held amounts from the player's data.
 */
#include "app/parts/growth/PopupGenerateEvolutionItem.h"

#include <algorithm>

#include "app/api/character/ApiCharacter.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/AlertMessage.h"
#include "app/parts/ControlButton.h"
#include "app/parts/growth/GrowthAnimations.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/thumbnail/ThumbnailItem.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "lib/Audio.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/StringUtil.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using parameter::master::Item;
using parameter::master::PriceType;
using parameter::master::ShopType;

namespace {

// One key for the buttons of all rows: a press starts the repeat under it and the release ends it.
constexpr auto KEY_UPDATE = "PopupGenerateEvolutionItem::KEY_UPDATE";
constexpr float REPEAT_SECONDS = 0.2f;
// Row 0 makes the item of rarity 3, row 1 that of rarity 4 and row 2 that of rarity 5.
constexpr int ROWS = 3, LOWEST_RARITY = 3;
constexpr Color4B GREEN{0, 255, 0}, RED{255, 0, 0};

const Item* findItem(int itemId) { return rules().findItemById(itemId); }

// White while nothing is asked for.
void showAmount(const BuilderNode* layout, const char* member, int64_t amount, int64_t held) {
    auto* const label = layout->getVariableAs<Label*>(member);
    if (!ASSERTED(label)) return;
    label->setString(StringUtil::toStringWithComma(amount));
    // Exactly enough counts as enough: 10 needed with 10 held is green, with 9 held red.
    label->setTextColor(amount == 0 ? Color4B::WHITE : held < amount ? RED : GREEN);
}

void showItem(const BuilderNode* layout, const char* member, const Item* item) {
    auto* const thumbnail = layout->getVariableAs<ThumbnailItem*>(member);
    if (!ASSERTED(thumbnail)) return;
    thumbnail->setThumbnailItem(item, 0);
    thumbnail->setStarVisible(false);
    showMembers(thumbnail, false, {"_num"});
}

}  // namespace

// Read from the player's data at every call and not stored, so it follows an exchange as soon as
// that is booked. `rule` must be set.
int PopupGenerateEvolutionItem::PossessionEvolutionCell::held() const { return player().getItemCount(rule->exchangeItemId); }

bool PopupGenerateEvolutionItem::init() {
    if (!initWithCCBNode("ccbi/parts/popup/PopupGenerateEvolutionItem.ccbi", false)) return false;
    for (int i = 0; i < ROWS; ++i)
        if (!bindRow(i)) return false;
    setHandler("_closeButton", [this] { close(); });
    setHandler("decide", [this] { decide(); });
    updateCoin();
    return true;
}

bool PopupGenerateEvolutionItem::bindRow(int row) {
    const Item* const item = rules().findItemByPurposeTypeAndRarityType(Item::PurposeType::EVOLUTION, LOWEST_RARITY + row);
    PossessionEvolutionCell cell;
    cell.layout = layout()->getVariableAs<BuilderNode*>(("cell" + std::to_string(row + 1)).c_str());
    cell.rule = item ? rules().findExchangeEvolutionItem(item->itemId) : nullptr;
    // The order matters: the rule is checked before its `exchangeItemId` is read.
    if (!ASSERTED(cell.layout) || !ASSERTED(cell.rule) || !ASSERTED(findItem(cell.rule->exchangeItemId))) return false;
    showItem(cell.layout, "iconBefore", findItem(cell.rule->exchangeItemId));
    showItem(cell.layout, "iconAfter", item);
    // Has to come before the buttons are bound, since `bindCountButton` looks the layout up in
    // `_cells`.
    _cells.push_back(cell);
    updateCell(cell);
    bindCountButton(row, "plus", 1);
    bindCountButton(row, "minus", -1);
    return true;
}

void PopupGenerateEvolutionItem::bindCountButton(int row, const char* member, int step) {
    auto* const button = _cells[size_t(row)].layout->getVariableAs<ControlButton*>(member);
    if (!ASSERTED(button)) return;
    button->soundKind = ControlButton::SILENT;
    // A short tap changes the count once, on release. A held button changes it about every 0.2
    // seconds, and its release then adds nothing: held for 0.7 seconds, it makes about three steps
    // and not four.
    const auto onEvent = [this, row, step](Control* pressed, Control::EventType event) {
        if (event == Control::TouchDown) {
            _hasRepeated = false;
            const auto repeat = [this, row, step, pressed](float) {
                // The button still bounces after the finger has left.
                if (!pressed->isHighlighted()) return;
                _hasRepeated = true;
                changeCount(row, step);
            };
            return schedule(repeat, KEY_UPDATE, REPEAT_SECONDS);
        }
        unschedule(KEY_UPDATE);
        // Letting go outside the button still counts as a tap; only a cancelled touch leaves the
        // count as it was.
        if (!_hasRepeated && event != Control::TouchCancelled) changeCount(row, step);
    };
    listener()->add(button, onEvent,
                    Control::TouchDown | Control::TouchUpInside | Control::TouchUpOutside | Control::TouchCancelled);
}

void PopupGenerateEvolutionItem::changeCount(int row, int step) {
    PossessionEvolutionCell& cell = _cells[size_t(row)];
    const Item* const item = findItem(cell.rule->itemId);
    // A step is refused if it would go below zero or, on the way up, beyond what the player may
    // hold: with 95 held, 4 chosen and a limit of 99, one more would make 100. Materials and coins
    // don't stop it here. They turn red, and `handleError` deals with them on deciding.
    if (cell.count + step < 0)
        AlertMessage::showInMiddle("이 이하로는 내릴 수 없습니다.", this);
    else if (step > 0 && player().getItemCount(item->itemId) + cell.count + step > item->maxCount)
        AlertMessage::showInMiddle(item->name + "의 보유 한계에 달했습니다.", this);
    else
        cell.count += step;
    // Sounds for a refused step too, since the button itself is silent.
    Audio::getInstance()->playSE("se_1001");
    updateCell(cell);
    updateCoin();
}

void PopupGenerateEvolutionItem::updateCell(const PossessionEvolutionCell& cell) {
    const Item* const before = findItem(cell.rule->exchangeItemId);
    const Item* const after = findItem(cell.rule->itemId);
    showAmount(cell.layout, "consume", cell.needed(), cell.held());
    cell.layout->setLabelText("possession", "%d", cell.held());
    cell.layout->setLabelText("create", "%d", cell.count);
    cell.layout->setLabelText("text", "%s을 %lld개 사용하여\n%s을 %d개 생성합니다.", before->name.c_str(),
                              static_cast<long long>(cell.needed()), after->name.c_str(), cell.count);
    if (auto* const minus = cell.layout->getVariableAs<ControlButton*>("minus"))
        minus->setBackground(cell.count == 0 ? "2d/common/btn/common_btn_minus_disabled.png"
                                             : "2d/common/btn/common_btn_minus_enabled.png");
}

int64_t PopupGenerateEvolutionItem::totalCoin(const std::vector<PossessionEvolutionCell>& cells) {
    int64_t total = 0;
    // Widened before the multiplication, so that a large count times a large price doesn't
    // overflow an int.
    for (const auto& cell : cells) total += int64_t(cell.count) * cell.rule->coin;
    return total;
}

void PopupGenerateEvolutionItem::updateCoin() {
    auto* const money = layout()->getVariableAs<BuilderNode*>("moneyNode");
    if (!ASSERTED(money)) return;
    showAmount(money, "consume", totalCoin(_cells), player().coin);
    money->setLabelText("possession", StringUtil::toStringWithComma(player().coin));
}

// --- The exchange.

bool PopupGenerateEvolutionItem::handleError() {
    const auto isUnused = [](const PossessionEvolutionCell& cell) { return cell.count == 0; };
    // Asked first, because with all counts at zero nothing is missing and the later checks would
    // let an empty exchange through.
    if (std::all_of(_cells.begin(), _cells.end(), isUnused)) {
        PopupUtil::showTextPopup(localized(Localized::CONFIRM), "생성물을 선택해 주세요.");
        return true;
    }
    std::vector<const Item*> missing;
    for (const auto& cell : _cells)
        if (cell.held() < cell.needed()) missing.push_back(findItem(cell.rule->exchangeItemId));
    // Missing coins take precedence over missing materials: one popup then names both and leads to
    // the coin shop. Once that closes, the coin display is refreshed and the player has to decide
    // again.
    if (player().coin < totalCoin(_cells)) {
        missing.push_back(findItem(Item::COIN_ID));
        PopupUtil::showGoToShopPopup(missing, ShopType::COIN, whileAlive(this, [this] { updateCoin(); }));
        return true;
    }
    // Reached only with enough coins, so whatever is left in the list is a material.
    if (missing.empty()) return false;
    std::string names;
    for (const Item* item : missing) names += (names.empty() ? "" : "\n") + item->name;
    auto* const popup = PopupUtil::showTextPopup("아이템 부족", sentence("%s이 부족합니다.", names.c_str()));
    popup->setButton(PopupFrame::ButtonType::Center, PopupFrame::ButtonSprite::Close);
    popup->setButtonColor(PopupFrame::ButtonType::Center, PopupFrame::ButtonColor::Negative);
    return true;
}

void PopupGenerateEvolutionItem::decide() {
    if (handleError()) return;
    PopupUtil::showYesNoPopup(localized(Localized::CONFIRM), "생성해도 되겠습니까?",
                              PopupFrame::closing(whileAlive(this, [this, cells = _cells] { request(cells); })));
}

void PopupGenerateEvolutionItem::request(const std::vector<PossessionEvolutionCell>& cells) {
    std::vector<api::ExchangeEvolutionItem::Item> items;
    for (const auto& cell : cells)
        if (cell.count > 0) items.push_back({cell.rule->itemId, cell.count});
    auto* const request = api::ExchangeEvolutionItem::create();
    const auto show = whileAlive(this, [this] { createItem(); });
    // Only the display is tied to the popup's lifetime. The booking uses copies and a static
    // method, so the player's data follows a successful exchange even if the popup is gone by
    // then.
    request->_onSuccess = [cells, coin = totalCoin(cells), show](auto&&...) {
        bookExchange(cells, coin);
        show();
    };
    request->request(items);
}

void PopupGenerateEvolutionItem::bookExchange(const std::vector<PossessionEvolutionCell>& cells, int64_t coin) {
    // The price is booked as a change, hence the minus: a total of 3000 is passed as -3000.
    player().updatePrice(PriceType::COIN, -int(coin));
    for (const PossessionEvolutionCell& cell : cells) {
        if (cell.count == 0) continue;
        player().subItem(cell.rule->exchangeItemId, int(cell.needed()));
        player().addItem(cell.rule->itemId, cell.count);
    }
}

void PopupGenerateEvolutionItem::createItem() {
    std::vector<int> rows;
    // The index of a row is also the kind that the animation expects, so the order of `_cells`
    // must match the stones in its layout.
    for (int i = 0; i < int(_cells.size()); ++i)
        if (_cells[size_t(i)].count > 0) rows.push_back(i);
    // Off the stage it ends here, without an animation or the closing message.
    if (!isOnStage()) return;
    auto* const animation = ProduceCharacterAnimGeneration::create();
    // Without an animation nothing would call back, so the result is told and the counts are reset
    // straight away.
    if (!animation) return finish();
    animation->_finishedCallback = [this] { finish(); };
    animation->playAnimGenerationList(rows);
    addChild(animation);
}

void PopupGenerateEvolutionItem::finish() {
    PopupUtil::showTextPopup(localized(Localized::CONFIRM), "아이템을 생성했습니다.");
    for (PossessionEvolutionCell& cell : _cells) {
        // Zero before the redraw, so that the row shows nothing asked for beside the amounts held
        // after the exchange.
        cell.count = 0;
        updateCell(cell);
    }
    updateCoin();
}

void PopupGenerateEvolutionItem::open(SceneNode* parent, bool isModal) {
    PopupBase::open(parent, isModal);
    runAnimation("in");
}

void PopupGenerateEvolutionItem::close() {
    // The base closes only after "out" has played, as the popup would otherwise vanish before its
    // animation.
    runAnimation("out", [this] { PopupBase::close(); });
}

}  // namespace talvek::parts
