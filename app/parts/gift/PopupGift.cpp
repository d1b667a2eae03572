/*
 * Loads the player's gifts from the server, lists them, and receives them singly or in bulk. The
 * list is built once the popup has opened and the answer has arrived, in whichever order that
 * happens. A tap passes the checks in tapGift, for boosters also a question, and ends in openGift;
 * the bulk path asks first and then sends what chooseForAll picks. Both paths share _isBusy, held
 * from before a request until its answer is handled, so requests of this popup don't overlap.
 * After a single gift its row is cut from _gifts; after many, the list is taken from GiftManager
 * again.
 */
#include "app/parts/gift/PopupGift.h"

#include <algorithm>
#include <map>
#include <tuple>

#include "app/api/gift/ApiGift.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/AlertMessage.h"
#include "app/parts/character/PopupGetProduceCharacter.h"
#include "app/parts/gift/CellGift.h"
#include "app/parts/popup/base/OnTop.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/rune/PopupCheckRune.h"
#include "app/parts/thumbnail/ThumbnailReward.h"
#include "engine/base/Text.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/widget/Control.h"
#include "lib/Events.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/UnixTime.h"
#include "lib/cc/CollectionView.h"
#include "lib/cc/Members.h"
#include "lib/cc/ScrollBar.h"

namespace talvek::parts {

using parameter::master::Config;
using parameter::master::GiftType;
using parameter::user::Booster;
using parameter::user::GiftManager;

namespace {

constexpr int MESSAGE_Z_ORDER = 100;
constexpr int DEFAULT_RECEIVED_AT_ONCE = 30;
constexpr int64_t HOUR = 3600;
constexpr int REWARDS_IN_ROW = 5;

void refuse(const std::string& message) { PopupUtil::showTextPopup(localized(Localized::CONFIRM), message); }

// Beside what the player holds, and so many more of that item.
bool hasRoomFor(const parameter::user::Reward& reward, int64_t more) {
    const auto* const item = rules().findItemById(reward.giftId);
    // Reaching maxCount exactly is allowed: with 95 held, a maximum of 99 and more at 0, a gift of
    // 4 fits and one of 5 doesn't. An item missing from the tables has no room.
    return item && player().getItemCount(reward.giftId) + more + reward.count <= item->maxCount;
}

// A booster is used as it is received.
void startBooster(const parameter::user::Reward& reward) {
    const auto* const item = rules().findItemById(reward.giftId);
    if (item) player().boost(item);
    // Sent after the boost, so that listeners find it already applied.
    Engine::getInstance()->dispatcher()->dispatchAlways(event::POSSESSIONS_CHANGED);
}

}  // namespace

bool PopupGift::init() {
    if (!PopupFrame::init(PopupType::Large, ButtonNum::Close, "ccbi/parts/popup/PopupGift.ccbi")) return false;
    setTitle("선물 일람");
    setHandler("allReceiveBtn", [this] { askToReceiveAll(); });
    showMembers(content(), false, {"_emptyLabel"});
    _message = AlertMessage::create();
    _message->setPosition(Vec2(content()->getContentSize()) / 2);
    content()->addChild(_message, MESSAGE_Z_ORDER);
    // Runs before the answer, so the button goes by what GiftManager holds already. The empty
    // label stays hidden, because an unloaded list isn't an empty one.
    updateButtons();
    const auto onLoaded = whileAlive(this, [this] {
        _isLoaded = true;
        _isBusy = false;
        showListIfReady();
    });
    auto* const request = api::GiftGet::create();
    // Set before the request starts, so that it is in place however early the request fails.
    request->_onGivenUp = closer();
    request->request(onLoaded, false);
    return true;
}

void PopupGift::didOpen() {
    _isOpen = true;
    showListIfReady();
}

void PopupGift::didClose() {
    // Comes before the event, so that listeners who ask GiftManager see the result.
    GiftManager::getInstance()->readAll();
    Engine::getInstance()->dispatcher()->dispatchAlways(event::GIFTS_CHANGED);
}

// --- The list.

void PopupGift::sort(GiftList& gifts) {
    const auto key = [](const std::shared_ptr<Gift>& gift) {
        // Compared from left to right. newFlag is negated because false sorts before true. The id
        // settles ties, since std::sort doesn't keep the order of equal elements.
        return std::make_tuple(!gift->newFlag, gift->limitDatetime, gift->reward.giftType, gift->userGiftId);
    };
    std::sort(gifts.begin(), gifts.end(), [&](const auto& a, const auto& b) { return key(a) < key(b); });
}

void PopupGift::showListIfReady() {
    if (_isOpen && _isLoaded) showList();
}

void PopupGift::showList() {
    _gifts = GiftManager::getInstance()->getGiftList();
    sort(_gifts);
    updateButtons();
    // The table reads _gifts through its callbacks, so a reload is enough after the list has been
    // replaced.
    if (_table) return _table->reloadData();

    SceneNode* const area = content()->getVariable("_scrollLayer");
    if (!ASSERTED(area)) return;
    const Size size = area->getContentSize();
    constexpr float ROW_HEIGHT = 80;
    _table = TableViewEasyLambda::create(
        size, [this] { return int(_gifts.size()); }, [size](int) { return Size(size.width, ROW_HEIGHT); },
        [this](int index, SceneNode* used) { return showRow(index, used); });
    _table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    _table->setBounce(false);
    area->addChild(_table);
    ScrollBar::create(_table);
}

SceneNode* PopupGift::showRow(int index, SceneNode* used) {
    auto* const cell = used ? dynamic_cast<CellGift*>(used) : CellGift::create();
    if (!ASSERTED(cell)) return nullptr;
    cell->setGiftData(_gifts[size_t(index)]);
    // Asks the tapped cell for its gift instead of capturing one, so a reused cell hands over what
    // it shows now.
    cell->_receiveCallback = [this](CellGift* tapped) { tapGift(tapped->getGift()); };
    cell->_expiredCallback = [this](CellGift*) { say("수령기간이 지났습니다."); };
    return cell;
}

bool PopupGift::canAllReceive(const Gift& gift) {
    // At least one whole second must be left: with a limit of 1000, a gift passes at 999 and fails
    // at 1000.
    if (gift.limitDatetime - UnixTime::getInstance()->getUnixTime() < 1) return false;
    switch (gift.reward.giftType) {
        case GiftType::FIRST_ENERGY:
        case GiftType::SECOND_ENERGY:
        case GiftType::CHARACTER:
        case GiftType::RUNE:
        case GiftType::USED_ITEM: return false;
        default: return true;
    }
}

PopupGift::GiftList PopupGift::chooseForAll(const GiftList& gifts, size_t limit) {
    GiftList chosen;
    std::map<int, int64_t> itemCounts;
    for (const auto& gift : gifts) {
        if (chosen.size() >= limit) break;
        if (!canAllReceive(*gift)) continue;
        const auto& reward = gift->reward;
        if (reward.giftType == GiftType::ITEM) {
            // Counts what the gifts chosen so far will add per item. With 95 held and a maximum of
            // 99, a gift of 3 is taken (98), a following 2 is passed over (100), and a later 1
            // still fits (99). That is why a full item skips the gift and doesn't end the loop.
            int64_t& count = itemCounts[reward.giftId];
            if (!hasRoomFor(reward, count)) continue;
            count += reward.count;
        }
        chosen.push_back(gift);
    }
    return chosen;
}

void PopupGift::updateButtons() {
    // One gift that can be taken is enough to enable the button, so the search stops at the first.
    const bool canReceive = !chooseForAll(GiftManager::getInstance()->getGiftList(), 1).empty();
    if (auto* const button = content()->getVariableAs<Control*>("allReceiveBtn")) button->setEnabled(canReceive);
    showMembers(content(), _isOpen && _isLoaded && _gifts.empty(), {"_emptyLabel"});
}

void PopupGift::say(const char* text) { _message->alert({}, text); }

// --- One gift.

void PopupGift::tapGift(const std::shared_ptr<Gift>& gift) {
    if (_isBusy) return;
    const auto& reward = gift->reward;
    // Boosters leave here first, as they are limited by the time still running and not by a number
    // held.
    if (reward.giftType == GiftType::USED_ITEM) return confirmToUseBooster(gift);
    if (reward.giftType == GiftType::RUNE && int(player().runes.size()) >= configInt(Config::Type::MAX_RUNES)) {
        const char* const rune = localized(Localized::RUNE);
        return refuse(sentence("%s의 보유 한계에 달했습니다.\n보유한 %s을 줄여 주세요", rune, rune));
    }
    if (reward.giftType == GiftType::ITEM) {
        const auto* const item = rules().findItemById(reward.giftId);
        if (!ASSERTED(item)) return;
        // Nothing else comes along with a single gift, so no further amount is added to what is
        // held.
        if (!hasRoomFor(reward, 0)) return refuse(item->name + "의 보유 한계에 달했습니다.");
    }
    openGift(gift);
}

void PopupGift::confirmToUseBooster(const std::shared_ptr<Gift>& gift) {
    const auto* const item = rules().findItemById(gift->reward.giftId);
    if (!ASSERTED(item)) return;
    const Booster* const running = player().findBooster(item->purposeType);
    const int64_t remaining = running ? running->getFixedBoostTime() : 0;
    // The new effect replaces the running one, so it must last longer. With an effectValue of 1,
    // 3600 seconds remaining are refused, while 3599 lead to the question with the line about
    // overwriting.
    if (remaining >= item->effectValue * HOUR) return refuse("효과 시간이 감소하기에\n사용할 수 없습니다.");

    const auto* const target = Booster::getTargetItem(Booster::convertPurposeTypeToBoosterType(item->purposeType));
    std::string question = "일정시간 " + (target ? target->name : "") + "의 획득량이 증가합니다.";
    if (remaining > 0) question += "\n효과를 덮어 쓰겠습니까?";
    // _isBusy isn't held while this question is open. openGift takes it after a yes, so a no has
    // nothing to release.
    PopupUtil::showYesNoPopup(localized(Localized::CONFIRM), question,
                              closing(whileAlive(this, [this, gift] { openGift(gift); })));
}

void PopupGift::openGift(const std::shared_ptr<Gift>& gift) {
    // Checks and takes the flag in one step. This also covers the way through the booster
    // question, where time has passed since tapGift looked at it.
    if (std::exchange(_isBusy, true)) return;
    const auto show = whileAlive(this, [this, gift] {
        showReceived(gift);
        // Released only after showReceived, so no second gift can be opened before this one has
        // been shown.
        _isBusy = false;
        removeRow(gift);
    });
    auto* const request = api::GiftOpen::create();
    request->_onGivenUp = closer();
    request->request({gift->userGiftId}, [gift, show] {
        // Stands outside the whileAlive part: the server has used up the gift, so the booster
        // starts even if the popup is gone by now.
        if (gift->reward.giftType == GiftType::USED_ITEM) startBooster(gift->reward);
        show();
    });
}

void PopupGift::removeRow(const std::shared_ptr<Gift>& gift) {
    _gifts.erase(std::remove(_gifts.begin(), _gifts.end(), gift), _gifts.end());
    // Read before the reload and put back after it, so that the player keeps his place in the
    // list.
    const Vec2 offset = _table->getContentOffset();
    _table->reloadData();
    _table->setContentOffset(offset);
    updateButtons();
}

void PopupGift::showReceived(const std::shared_ptr<Gift>& gift) {
    const auto& reward = gift->reward;
    switch (reward.giftType) {
        case GiftType::FIRST_ENERGY:
        // Energies only send the event and show no message.
        case GiftType::SECOND_ENERGY: return Engine::getInstance()->dispatcher()->dispatchAlways(event::ENERGY_CHANGED);
        case GiftType::CHARACTER: return openProduceCharacter(reward.giftId);
        case GiftType::RUNE: return openRune(gift, 0);
        // The booster itself was started in openGift, before this call.
        case GiftType::USED_ITEM: return say("부스터를 사용했습니다.");
        case GiftType::ITEM:
            // An item can bring a character along; the character's popup then takes the place of
            // the general message.
            if (reward.characterId != 0) return openProduceCharacter(reward.characterId);
            break;
        default: break;
    }
    say("아이템을 수령했습니다.");
}

// One after another.
void PopupGift::openRune(const std::shared_ptr<Gift>& gift, size_t index) {
    // Ends the chain after the last rune, and at once for a gift without runes.
    if (index >= gift->reward.runes.size()) return;
    auto* const popup = PopupCheckRune::show(gift->reward.runes[index].get());
    if (!popup) return;
    popup->setHideEquipBadge();
    // Each closing opens the next rune. The lambda holds the gift, which keeps its runes alive
    // between popups, and doesn't need this PopupGift.
    popup->setCloseCallback([gift, index] { openRune(gift, index + 1); });
}

void PopupGift::openProduceCharacter(int characterId) {
    // Looks among the player's own characters, so the received one must have been added before
    // this runs.
    const auto* const character = player().findProduceCharacter(characterId);
    if (!ASSERTED(character)) return;
    auto* const popup = make<PopupGetProduceCharacter>();
    if (!popup) return;
    popup->setProduceCharacter(character);
    popup->open();
}

// --- Many gifts.

void PopupGift::askToReceiveAll() {
    // Held while the question is open, so that no single gift is received meanwhile. A no releases
    // it; a yes passes it on to receiveAll.
    if (std::exchange(_isBusy, true)) return;
    const int limit = configInt(Config::Type::GIFTS_RECEIVED_AT_ONCE, DEFAULT_RECEIVED_AT_ONCE);
    const std::string question = format("최대 %d개의 아이템을\n수령합니다.\n수령하시겠습니까?", limit);
    // Captures the limit, so that the number applied is the one the player was asked about.
    const auto onYes = closing(whileAlive(this, [this, limit] { receiveAll(size_t(limit)); }));
    const auto onNo = closing(whileAlive(this, [this] { _isBusy = false; }));
    constexpr float NOTE_SIZE = 12;
    auto* const popup = PopupUtil::showYesNoPopup("수령 확인", question, onYes, onNo);
    popup->setSubText("※일부 아이템은 직접 수령해 주세요", TEXT_COLOR, NOTE_SIZE, 0);
    popup->setButtonSe(ButtonType::Right, "se_1016");
}

void PopupGift::receiveAll(size_t limit) {
    // Chosen only now, because gifts may have run out since the question appeared. _gifts is
    // sorted, so new ones and those ending soonest go first when the limit cuts the list.
    const GiftList received = chooseForAll(_gifts, limit);
    std::vector<int64_t> ids;
    for (const auto& gift : received) ids.push_back(gift->userGiftId);
    // Their time ended while the player thought about it.
    if (ids.empty()) {
        _isBusy = false;
        return updateButtons();
    }
    auto* const request = api::GiftOpen::create();
    request->_onGivenUp = closer();
    // The gifts are captured because showList replaces _gifts before showAllReceived needs them.
    request->request(ids, whileAlive(this, [this, received] {
                         _isBusy = false;
                         showList();
                         showAllReceived(received);
                     }));
}

void PopupGift::showAllReceived(const GiftList& gifts) {
    auto* const content = BuilderNode::createFromFile("ccbi/parts/popup/PopupGiftsOpen.ccbi");
    SceneNode* const area = content ? content->getVariable("thumbs") : nullptr;
    if (!ASSERTED(area)) return;
    content->setLabelText("text", "%d개의 선물을\n수령했습니다.", int(gifts.size()));
    const auto number = [content](const char* name) { return float(content->getCustomProperty(name).asDouble()); };
    auto* const grid = CollectionView::create();
    grid->setItemSize({number("itemW"), number("itemH")});
    grid->setNumberOfItems(int(gifts.size()));
    grid->setNumberOfItemsInRow(REWARDS_IN_ROW);
    // The grid calls this after the function has returned, so it keeps its own copy of the list
    // and the scale.
    grid->onItemAtIndex = [gifts, scale = number("itemScale")](int index, SceneNode* used) -> SceneNode* {
        auto* const thumbnail = used ? dynamic_cast<ThumbnailReward*>(used) : ThumbnailReward::create();
        if (!ASSERTED(thumbnail)) return used;
        thumbnail->setAnchor({0.5f, 0.5f});
        thumbnail->setScale(scale);
        // An index past the end is hidden and returns before the list is read: with 7 gifts, index
        // 7 shows nothing. Setting it for each index also brings a reused thumbnail back.
        thumbnail->setVisible(index < int(gifts.size()));
        if (!thumbnail->isVisible()) return thumbnail;
        const auto& reward = gifts[size_t(index)]->reward;
        thumbnail->setParameter(reward.giftType, reward.giftId, reward.count);
        return thumbnail;
    };
    area->addChild(grid);

    auto* const popup = PopupFrame::create(PopupType::Medium, ButtonNum::One, content);
    popup->setTitle("수령 확인");
    popup->setButton(ButtonType::Center, ButtonSprite::Confirm);
    openOnTop(popup);
    if (grid->_tableView) ScrollBar::create(grid->_tableView);
}

}  // namespace talvek::parts
