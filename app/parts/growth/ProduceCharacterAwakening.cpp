/*
 * Lets the player choose how many awakening steps a character takes, prices them, and carries them
 * out. setParameter() has to follow init(), because it stores the character and the item ids that
 * the slots, the prices, the shortage check and the request later read by kind. The step buttons
 * move _targetCount, and both costs are worked out anew from it whenever they are needed. Deciding
 * leads through the shortage check, a question, the request and the booking to a cut-in, and the
 * popup is then set up again from the new count.
 */
#include "app/parts/growth/ProduceCharacterAwakening.h"

#include "app/api/character/ApiCharacter.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/growth/AwakeningItems.h"
#include "app/parts/growth/GrowthAnimations.h"
#include "app/parts/popup/base/OnTop.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "engine/base/Text.h"
#include "lib/Audio.h"
#include "lib/Korean.h"
#include "lib/Localized.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;
namespace user = parameter::user;
using Cost = AwakeningCost;

// Plus and minus share this key, so an event on either button also ends a repeat begun on the
// other.
constexpr auto KEY_UPDATE = "ProduceCharacterAwakening::KEY_UPDATE";
constexpr float REPEAT_INTERVAL = 0.2f;
constexpr int BONUS_ROWS = 8;
// Given as the character id, it finds the general items, whose rules carry 0 as
// awakenLimitCharacterId.
constexpr int ANY_CHARACTER = 0;
constexpr int CODE_ITEM_EXPIRED = 3321;

// One that the player holds, else the tables' first; 0 for none.
int findItemId(master::AwakenItemEffectType type, int characterId) {
    // Held stacks are searched before the tables, so if two items fit the same type and character,
    // the one that the player has is shown and spent. The first match wins.
    for (const user::Item* const stack : player().findItemTypePtrList(master::Item::PurposeType::AWAKENING)) {
        const master::CharacterAwaken* const rule = rules().findCharacterAwaken(stack->master->itemId);
        if (rule && rule->awakenItemEffectType == type && rule->awakenLimitCharacterId == characterId) return rule->itemId;
    }
    const master::CharacterAwaken* const rule = rules().findCharacterAwaken(type, characterId);
    return rule ? rule->itemId : 0;
}

// Kinds count from 0 but the layout's names from 1, so kind 0 is _awakeningItem1.
CellAwakeningItem* slotOf(const BuilderNode* layout, int kind) {
    return layout->getVariableAs<CellAwakeningItem*>(format("_awakeningItem%d", kind + 1).c_str());
}

// Needs only values and the player's data, not the popup. The count is the new total from the
// answer, not a number of steps, while items and coins are given as amounts spent and so go in
// negated.
void bookAwakening(int characterId, int count, const ProduceCharacterAwakening::Items& items, int coin) {
    if (auto* const character = player().findProduceCharacter(characterId)) character->awakenCount = count;
    for (const auto& [itemId, used] : items) player().addItem(itemId, -used);
    player().updatePrice(master::PriceType::COIN, -coin);
}

}  // namespace

bool ProduceCharacterAwakening::init() {
    if (!initWithLayout("ccbi/parts/produceCharacter/PopupProduceCharacterAwakening.ccbi")) return false;
    bindHeldButton("plus", [this](Control::EventType event) { onStepButton(event, &ProduceCharacterAwakening::upCount); });
    bindHeldButton("minus", [this](Control::EventType event) { onStepButton(event, &ProduceCharacterAwakening::downCount); });
    setHandler("decide", [this] { onTappedDecideButton(); });
    _bonusRows.bind(layout(), BONUS_ROWS, GrowthBonusTable::Match::LogicAndEffect);
    return true;
}

// Has to run before any button is used, since the steps and the costs read what it sets.
void ProduceCharacterAwakening::setParameter(ProduceCharacter* character) {
    using Type = master::AwakenItemEffectType;
    _produceCharacter = character;
    // A copy, made on the first call only, so later bookings on the character don't alter it.
    if (!_beforeCharacter) _beforeCharacter = std::make_shared<ProduceCharacter>(*character);
    const int id = character->master->characterId;
    // The order must be that of Cost::Kind, because the ids are read back by kind. For character 7
    // the first two come from rules limited to 0, the last two from rules limited to 7.
    _itemIds = {findItemId(Type::AWAKENING, ANY_CHARACTER), findItemId(Type::FRAGMENT, ANY_CHARACTER),
                findItemId(Type::AWAKENING, id), findItemId(Type::FRAGMENT, id)};
    setProduceCharacterThumbnail();
}

// Runs at the start and again after each awakening. It reads the count from the character afresh
// and drops the former choice.
void ProduceCharacterAwakening::setProduceCharacterThumbnail() {
    setPossessionCount();
    layout()->setLabelText("_mainBonusTitle", _produceCharacter->master->isMaster() ? "스승 보너스" : "주인공 보너스");
    _currentCount = _produceCharacter->awakenCount;
    // One step is chosen in advance. At the maximum the target equals the current count, which
    // means that nothing is chosen: no coming bonuses are shown and deciding only gives an alert.
    _targetCount = std::min(_currentCount + 1, ProduceCharacter::MAX_AWAKEN_COUNT);
    layout()->setLabelText("currentLevel", "+%d", _currentCount);
    _bonusRows.showCurrent(_produceCharacter->getActiveMainCharacterBonusList());
    if (_targetCount > _currentCount) changedBonus(_targetCount);
    updateContents();
}

void ProduceCharacterAwakening::setPossessionCount() {
    for (int kind = 0; kind < Cost::KIND_COUNT; ++kind) {
        // When neither a stack nor a table entry is found, the slot is left as it was.
        if (const user::Item* const stack = player().findItem(_itemIds[kind]))
            slotOf(layout(), kind)->setParameter(stack);
        else if (const master::Item* const item = rules().findItemById(_itemIds[kind]))
            slotOf(layout(), kind)->setParameter(item);
    }
}

// --- Choosing the count.

void ProduceCharacterAwakening::onStepButton(Control::EventType event, Step step) {
    // Every event ends the running repeat first; only a new touch goes on to start one.
    unschedule(KEY_UPDATE);
    // A short tap makes its step on release. After a hold the release adds none: three repeats
    // from +2 reach +5, and lifting the finger leaves it there.
    if (event == Control::TouchUpInside && !_hasRepeated) (this->*step)();
    if (event != Control::TouchDown) return;
    _hasRepeated = false;
    const auto repeat = [this, step](float) {
        _hasRepeated = true;
        (this->*step)();
    };
    schedule(repeat, KEY_UPDATE, REPEAT_INTERVAL);
}

void ProduceCharacterAwakening::upCount() {
    if (_targetCount < ProduceCharacter::MAX_AWAKEN_COUNT) return changeTarget(_targetCount + 1);
    alert(sentence("%s가 최대입니다.",
                   localized(_produceCharacter->master->isMaster() ? Localized::MASTER_RANK : Localized::HERO_RANK)));
}

// At least one step stays chosen: with a current count of 2, a target of 3 can't go lower.
void ProduceCharacterAwakening::downCount() {
    if (_targetCount > _currentCount + 1) return changeTarget(_targetCount - 1);
    alert("더 이상 낮출 수 없습니다.");
}

// The target has to be set before updateContents(), which derives both prices from it.
void ProduceCharacterAwakening::changeTarget(int count) {
    Audio::getInstance()->playSE("se_1001");
    _targetCount = count;
    changedBonus(count);
    updateContents();
}

void ProduceCharacterAwakening::changedBonus(int count) {
    _bonusRows.showChanged(_produceCharacter->getActiveMainCharacterBonusList(count));
}

// Nothing is cached, so a purchase or a booking counts at the next call. The held amounts are in
// the same order as _itemIds.
AwakeningCost ProduceCharacterAwakening::itemCost() const {
    Cost::Counts held{};
    for (int kind = 0; kind < Cost::KIND_COUNT; ++kind) held[kind] = player().getItemCount(_itemIds[kind]);
    const int fragments = master::CharacterAwaken::getRequiredFragmentNum(_produceCharacter->rarityType, _targetCount);
    return Cost(held, _targetCount - _currentCount, fragments);
}

// Adds up the price of each step after the current count: going from 2 to 4 sums the rows for 3
// and 4. A count without a row adds nothing.
int ProduceCharacterAwakening::coinCost() const {
    int sum = 0;
    for (int count = _currentCount + 1; count <= _targetCount; ++count)
        if (const auto* const row = rules().findCharacterAwakenConsumeCoin(count)) sum += row->coin;
    return sum;
}

void ProduceCharacterAwakening::updateContents() {
    layout()->setLabelText("changedLevel", "+%d", _targetCount);
    showPrice("moneyNode", player().coin, coinCost(), Color4B::GREEN);
    const Cost cost = itemCost();
    for (int kind = 0; kind < Cost::KIND_COUNT; ++kind) slotOf(layout(), kind)->setConsumeCount(cost.used(Cost::Kind(kind)));
    // The same limits as in upCount() and downCount(), so the buttons and the alerts agree.
    showStepButtons(_targetCount<ProduceCharacter::MAX_AWAKEN_COUNT, _targetCount> _currentCount + 1);
}

// --- Deciding.

void ProduceCharacterAwakening::onTappedDecideButton() {
    if (_targetCount <= _currentCount) return alert("변경되지 않았습니다.");
    if (handleError()) return;
    // Items and coins are fixed here and captured by value, so the request and the booking use
    // exactly what the player was asked about.
    const Cost cost = itemCost();
    Items items;
    for (const Cost::Kind kind : {Cost::GENERAL_JEWEL, Cost::OWN_JEWEL, Cost::GENERAL_FRAGMENTS, Cost::OWN_FRAGMENTS})
        if (cost.used(kind) > 0) items.emplace_back(_itemIds[kind], cost.used(kind));
    const auto awaken = [this, items, coin = coinCost()] { request(items, coin); };
    // The warning takes the place of the plain question, so the player is asked once either way.
    if (cost.used(Cost::GENERAL_JEWEL) > 0 || cost.used(Cost::GENERAL_FRAGMENTS) > 0) return warnOfGeneralItems(cost, awaken);
    ask("각성하시겠습니까?", awaken);
}

bool ProduceCharacterAwakening::handleError() {
    const bool lacksCoins = player().coin < coinCost();
    // Both lacks are worked out before anything is shown, so lacking both gives one joint message
    // instead of two.
    const bool lacksItems = !itemCost().isAffordable();
    if (lacksCoins && lacksItems) {
        showItemAndCoinShortage(_itemIds[Cost::GENERAL_JEWEL]);
    } else if (lacksItems) {
        showShortage(sentence("%s(이)가\n부족합니다.", itemName(_itemIds[Cost::GENERAL_JEWEL]).c_str()));
    } else if (lacksCoins) {
        // Only the amounts and prices are redrawn afterwards; the chosen target stays.
        offerCoins([this] {
            setPossessionCount();
            updateContents();
        });
    }
    return lacksCoins || lacksItems;
}

void ProduceCharacterAwakening::warnOfGeneralItems(const AwakeningCost& cost, Callback onYes) {
    using Frame = PopupFrame;
    std::string names;
    for (const Cost::Kind kind : {Cost::GENERAL_JEWEL, Cost::GENERAL_FRAGMENTS}) {
        if (cost.used(kind) == 0) continue;
        const std::string name = "「" + itemName(_itemIds[kind]) + "」";
        // With both kinds in use, the first pass leaves just the first name, and the second joins
        // the other to it with a particle and a line break.
        names = names.empty() ? name : sentence("%s과\n%s", names.c_str(), name.c_str());
    }
    BuilderNode* const warning = BuilderNode::createFromFile("ccbi/parts/popup/PopupEventItemWarning.ccbi");
    warning->setLabelText("_detailLabel", "통상의 %s이\n포함되어 있습니다.\n각성하시겠습니까?", names.c_str());
    Frame* const popup = Frame::create(Frame::PopupType::Small, Frame::ButtonNum::Two, warning);
    popup->setTitle(localized(Localized::CONFIRM));
    popup->setButton(Frame::ButtonType::Left, Frame::ButtonSprite::No);
    popup->setButton(Frame::ButtonType::Right, Frame::ButtonSprite::Yes);
    popup->setButtonCallback(Frame::ButtonType::Right, whileAlive(this, [onYes = std::move(onYes)](Frame* question) {
                                 question->close();
                                 onYes();
                             }));
    openOnTop(popup);
}

void ProduceCharacterAwakening::request(const Items& items, int coin) {
    lock();
    auto* const request = api::CharacterAwaken::create();
    request->_onGivenUp = giveUp();
    // Only the expired code is answered here. Other codes return at once and leave
    // _skipErrorHandler as it was.
    request->_onFailure = whileAlive(this, [this, request](const std::string&, VariantValue&, int code) {
        if (code != CODE_ITEM_EXPIRED) return;
        request->_skipErrorHandler = true;
        tell("사용기한이 지났습니다.", [this] { close(); });
    });
    const auto celebrate = whileAlive(this, [this] {
        setProduceCharacterThumbnail();
        playCutIn(ProduceCharacterAnimLevelUp::MAIN_CHARACTER_BONUS, [this] { showResult(); });
    });
    const int id = _produceCharacter->master->characterId;
    // The booking stands outside whileAlive() and uses captured values alone, so it doesn't depend
    // on the popup. It must precede celebrate(), which reads the new count from the character.
    request->request(id, items, [=](int count) {
        bookAwakening(id, count, items, coin);
        celebrate();
    });
}

void ProduceCharacterAwakening::showResult() {
    tell(format("새로운 %s 보너스가 해방되었습니다.", _produceCharacter->master->isMaster() ? "스승" : "주인공"),
         [this] { call(_finishedCallback, this); });
}

}  // namespace talvek::parts
