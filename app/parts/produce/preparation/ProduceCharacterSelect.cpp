/*
 * Fills the slots of a deck from a grid with two tabs, own characters and supporters. open takes
 * over the main character and the deck, sort rebuilds _listed for the current tab, and fillRow
 * draws the rows from it. A tap in the grid or on a slot ends in clickThumbnail, which frees or
 * fills a slot, and "decide" hands the deck to the owner. _deck and _listed hold plain pointers
 * into the player's data and _supporters, so both have to be renewed whenever the supporters are
 * replaced.
 */
#include "app/parts/produce/preparation/ProduceCharacterSelect.h"

#include <algorithm>
#include <cmath>

#include "app/api/produce/ApiProduce.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/Loading.h"
#include "app/parts/cell/TapListener.h"
#include "app/parts/common/EmptyText.h"
#include "app/parts/produce/Presenting.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "engine/base/Text.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/cc/Members.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

namespace {

using Order = parameter::user::EventCharacterSortOrder;
using parameter::user::ProduceCharacter;
using parameter::user::SortAlgorithm;

constexpr int ROW_LENGTH = 4;
constexpr float ROW_WIDTH = 320, COLUMN_WIDTH = 74;
// By tab: a supporter has its owner's name below it.
constexpr float ROW_HEIGHTS[] = {90, 104};
constexpr float RECAST_SECONDS = 5;
constexpr auto KEY_RECAST = "recast";

// Any owner type other than OWN counts as a supporter, FOLLOWED included. An empty slot doesn't.
bool isSupporter(const ProduceCharacter* character) { return character && character->ownerType != ProduceCharacter::OWN; }

// Compares player and master rather than addresses, so another record of the same character still
// matches. Two nulls are the same too, which is how findSlot(nullptr) finds an empty slot.
bool isSame(const ProduceCharacter* one, const ProduceCharacter* other) {
    return one == other || (one && other && one->userId == other->userId && one->master == other->master);
}

}  // namespace

bool ProduceCharacterSelect::init() {
    if (!BuilderPart::init("ccbi/parts/produceCharacter/ProduceCharacterSelect.ccbi")) return false;
    setVisible(false);
    const auto* const slots = layout()->getVariableAs<BuilderNode*>("_ccbNodeSelectDeck");
    for (size_t slot = 0; slot < PRODUCE_DECK_SIZE; ++slot) {
        _slots[slot] = slots->getVariableAs<ThumbnailEventCharacter*>(format("_partsThumb%zu", slot + 1).c_str());
        _slots[slot]->_tapCallback = [this, slot](ThumbnailEventCharacter*, const Vec2&) {
            // Looks into the deck at the time of the tap, as the slot's character changes after
            // init.
            if (_deck[slot]) clickThumbnail(_deck[slot]);
        };
    }
    SceneNode* const holder = layout()->getVariable("scrollLayer");
    // The number of rows is rounded up: 5 characters give (5 + 3) / 4 = 2 rows.
    _table = TableViewEasyLambda::create(
        holder->getContentSize(), [this] { return (int(_listed.size()) + ROW_LENGTH - 1) / ROW_LENGTH; },
        [this](int) { return Size(ROW_WIDTH, ROW_HEIGHTS[_tab]); },
        [this](int row, SceneNode* used) { return fillRow(row, used); });
    _table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    holder->addChild(_table);

    setHandler("mycharaBtn", [this] { switchTab(OWN); });
    setHandler("supportBtn", [this] {
        switchTab(SUPPORTERS);
        // Asks by itself only while there are no supporters. After that the reload button does it.
        if (_supporters.empty()) getSupportInfo();
    });
    setHandler("_reloadButton", [this] { getSupportInfo(); });
    setHandler("sort", [this] {
        _order.ask(
            this, [this] { sort(); },
            {Order::Rarity, Order::Level, Order::SpecialtyTraining, Order::Attribute, Order::Type, Order::Name, Order::AmPm});
    });
    setHandler("decide", [this] {
        // The panel stays visible while it slides out, so a second tap could still arrive here and
        // decide twice.
        if (!_isOpen) return;
        leave();
        call(_decidedCallback, _deck);
    });
    setHandler("back", [this] { close(); });

    // Goes by visibility and not by _isOpen, so it still applies during the closing animation.
    addModalListener(this, [this](Touch*) { return isVisible(); });
    return true;
}

// The main character must not be null, since the grid reads its master. A deck that is too short
// is filled up with empty slots. Deck and main character are set before switchTab, because that
// lists them.
void ProduceCharacterSelect::open(ProduceCharacter* mainCharacter, const ProduceDeck& deck) {
    _isOpen = true;
    _mainCharacter = mainCharacter;
    for (size_t slot = 0; slot < PRODUCE_DECK_SIZE; ++slot) setSlot(slot, slot < deck.size() ? deck[slot] : nullptr);
    switchTab(_tab);
    runAnimation("in");
}

void ProduceCharacterSelect::close() {
    if (!_isOpen) return;
    leave();
    call(_closeCallback);
}

void ProduceCharacterSelect::leave() {
    _isOpen = false;
    runAnimation("out", [this] { setVisible(false); });
}

// Compares addresses, unlike findSlot, so it needs a pointer that came from here. Whoever keeps
// the returned shared_ptr keeps the record alive when the supporters are replaced.
std::shared_ptr<ProduceCharacter> ProduceCharacterSelect::findSupporter(const ProduceCharacter* character) const {
    const auto found =
        std::find_if(_supporters.begin(), _supporters.end(), [&](const auto& each) { return each.get() == character; });
    return found == _supporters.end() ? nullptr : *found;
}

// --- The grid.

void ProduceCharacterSelect::switchTab(TabType tab) {
    _tab = tab;
    // The button of the tab in front is disabled, and the other one enabled.
    layout()->getVariableAs<Control*>("mycharaBtn")->setEnabled(tab != OWN);
    layout()->getVariableAs<Control*>("supportBtn")->setEnabled(tab != SUPPORTERS);
    showMembers(layout(), tab == SUPPORTERS, {"_reloadNode"});
    sort();
}

// Those who are in the run already come first.
void ProduceCharacterSelect::sort() {
    layout()->setLabelText("sortLabel", _order.getCaption());
    _listed.clear();
    // The main character leads the own tab, followed by the own members of the deck in slot order.
    if (_tab == OWN) _listed.push_back(_mainCharacter);
    std::copy_if(_deck.begin(), _deck.end(), std::back_inserter(_listed),
                 [this](const auto* each) { return each && isSupporter(each) == (_tab == SUPPORTERS); });

    std::vector<ProduceCharacter*> others;
    if (_tab == OWN) {
        for (const auto& own : player().produceCharacters) {
            if (std::find(_listed.begin(), _listed.end(), &*own) == _listed.end()) others.push_back(&*own);
        }
    } else {
        for (const auto& supporter : _supporters) {
            // findObjection lets one supporter into the deck, so looking at the front is enough.
            // Other characters of the same player are left out as well.
            if (_listed.empty() || supporter->userId != _listed.front()->userId) others.push_back(supporter.get());
        }
    }
    // Only the rest is sorted, so the order chosen by the player doesn't move those in front.
    SortAlgorithm::sortEventCharacter(others, SortAlgorithm::getEventCharacterSortVector(_order.key), _order.direction);
    _listed.insert(_listed.end(), others.begin(), others.end());
    _table->reloadData();
    _table->setContentOffset(_table->minContainerOffset());
}

// For changes that leave _listed alone, such as a tap. The number of rows stays the same, so the
// old offset still fits and the list doesn't jump. A character just chosen moves to the front only
// at the next sort.
void ProduceCharacterSelect::reloadInPlace() {
    const Vec2 offset = _table->getContentOffset();
    _table->reloadData();
    _table->setContentOffset(offset);
}

// A reused row already has its four thumbnails, found by the tags 1 to 4. Whatever depends on the
// character is set anew each time, the tap callback included, or a tap would pick the one shown
// there before.
SceneNode* ProduceCharacterSelect::fillRow(int row, SceneNode* used) {
    SceneNode* const node = used ? used : SceneNode::create();
    for (int column = 0; column < ROW_LENGTH; ++column) {
        auto* thumbnail = static_cast<ThumbnailEventCharacter*>(node->getChildByTag(column + 1));
        if (!thumbnail) node->addChild(thumbnail = ThumbnailEventCharacter::create(), 0, column + 1);
        const auto index = size_t(row * ROW_LENGTH + column);
        thumbnail->setVisible(index < _listed.size());
        // The last row may be partly empty: with 5 characters, row 1 has index 4 in column 0 and
        // nothing after it. The left-over thumbnails are hidden and let go of their old character.
        if (index >= _listed.size()) {
            thumbnail->resetCharacterData();
            continue;
        }
        updateThumbnail(thumbnail, _listed[index]);
        thumbnail->_tapCallback = [this, character = _listed[index]](ThumbnailEventCharacter*, const Vec2&) {
            clickThumbnail(character);
        };
        // Centres the columns in the row: they lie at 49, 123, 197 and 271 of 320.
        thumbnail->setPosition(ROW_WIDTH / 2 + (float(column) - float(ROW_LENGTH - 1) / 2) * COLUMN_WIDTH, ROW_HEIGHTS[_tab] / 2);
    }
    return node;
}

void ProduceCharacterSelect::updateThumbnail(ThumbnailEventCharacter* thumbnail, const ProduceCharacter* character) const {
    thumbnail->setUserCharacter(character);
    thumbnail->setVisibleNameNode(_tab == SUPPORTERS);
    showMembers(thumbnail, _tab == SUPPORTERS, {"_supportBadge"});
    showMembers(thumbnail, character->ownerType == ProduceCharacter::FOLLOWED, {"followBadge"});
    const size_t slot = findSlot(character);
    // findSlot gives PRODUCE_DECK_SIZE for a character that isn't in the deck. Slots count from 0
    // and the number on the thumbnail from 1.
    const bool isChosen = slot < PRODUCE_DECK_SIZE;
    if (isChosen) thumbnail->setNumber(int(slot) + 1);
    showMembers(thumbnail, isChosen, {"_iconNumber"});
    const bool isMain = character->master->characterGroup == _mainCharacter->master->characterGroup;
    // The whole group of the main character is masked, with one text for the main character and
    // another for its other versions. Beyond that, only chosen characters get the mask, without a
    // text.
    if (isMain)
        thumbnail->setMaskVisible(true, isSame(character, _mainCharacter) ? "주인공\n설정 중" : "동일 캐릭터\n주인공 설정 중");
    else
        thumbnail->setMaskVisible(isChosen, "");
    thumbnail->setVisibilityBySortOrder(_order.key);
    // It lies where the mask has its text.
    if (_themeEvent)
        thumbnail->setLimitedScriptIconVisible(!isMain &&
                                               _themeEvent->hasThemeEventCharacterScript(character->master->characterId));
}

// --- The slots.

void ProduceCharacterSelect::clickThumbnail(ProduceCharacter* character) {
    // A chosen character is taken out again, whether the tap was on its slot or in the grid. This
    // comes before findObjection, which would object to it as a duplicate.
    if (const size_t slot = findSlot(character); slot < PRODUCE_DECK_SIZE) {
        setSlot(slot, nullptr);
    } else {
        const std::string objection = findObjection(*character);
        if (!objection.empty()) return showAlert(objection);
        // There is an empty slot here, since findObjection has already turned down a full deck.
        setSlot(findSlot(nullptr), character);
    }
    reloadInPlace();
}

// The first objection wins, so the order matters. The main character's own master is tested before
// its group; otherwise it would get the text about a different costume.
std::string ProduceCharacterSelect::findObjection(const ProduceCharacter& character) const {
    const char* const noun = localized(Localized::PRODUCE_CHARACTER);
    if (character.master == _mainCharacter->master) return format("주인공 설정 중의 %s입니다.", noun);
    if (findSlot(nullptr) == PRODUCE_DECK_SIZE) return "데려갈 수 있는 동료는 6명까지 입니다";
    if (character.master->characterGroup == _mainCharacter->master->characterGroup)
        return sentence("주인공과 의상이 다른 %s는\n동료로 설정할 수 없습니다.", noun);
    for (const ProduceCharacter* const chosen : _deck) {
        // Also stops a supporter's copy of a character that the player has chosen from the own
        // tab. isSame doesn't match those two, as their players differ.
        if (chosen && chosen->master == character.master) return sentence("동일 %s는 설정할 수 없습니다.", noun);
        if (isSupporter(chosen) && isSupporter(&character)) return "조력자는 단 1명만 지정할 수 있습니다.";
    }
    return "";
}

// The deck always has PRODUCE_DECK_SIZE entries, so the distance to its end is the value for
// "none".
size_t ProduceCharacterSelect::findSlot(const ProduceCharacter* character) const {
    return size_t(std::find_if(_deck.begin(), _deck.end(), [&](const auto* chosen) { return isSame(chosen, character); }) -
                  _deck.begin());
}

// The one place that writes to _deck, so that deck and thumbnail stay in step.
void ProduceCharacterSelect::setSlot(size_t slot, ProduceCharacter* character) {
    _deck[slot] = character;
    ThumbnailEventCharacter* const thumbnail = _slots[slot];
    thumbnail->setVisible(character);
    if (!character) return thumbnail->resetCharacterData();
    thumbnail->setUserCharacter(character);
    thumbnail->setVisibleTranining(false);
    showMembers(thumbnail, isSupporter(character), {"_supportBadge"});
    showMembers(thumbnail, false, {"levelNode"});
}

// --- Supporters.

void ProduceCharacterSelect::getSupportInfo() {
    Loading::show();
    auto* const request = api::ProduceSupportGet::create();
    request->_onFailure = [](auto&&...) { Loading::remove(); };
    // The tab asks again when it is opened empty.
    request->_onGivenUp = whileAlive(this, [this] {
        if (_supporters.empty()) switchTab(OWN);
    });
    const auto replace =
        whileAlive(this, [this](api::ProduceSupportGet::Characters supporters) { replaceSupporters(std::move(supporters)); });
    // The loading display is removed even if this screen is gone by then, so that part isn't
    // guarded. Only replace depends on the screen, and whileAlive covers it.
    request->request([replace](api::ProduceSupportGet::Characters supporters) {
        Loading::remove();
        replace(std::move(supporters));
    });
    showRecastTime(RECAST_SECONDS);
    // The wait starts with the request and not with its answer. The lambda keeps its own remaining
    // time, and showRecastTime ends the schedule at zero.
    schedule([this, left = RECAST_SECONDS](float seconds) mutable { showRecastTime(left -= seconds); }, KEY_RECAST);
}

void ProduceCharacterSelect::replaceSupporters(std::vector<std::shared_ptr<ProduceCharacter>> supporters) {
    // Set only when an answer has come, so the text doesn't say that there are none while they are
    // still being fetched.
    setEmptyText(_table, "함께할 조력자가 없습니다.");
    // An empty answer keeps the former supporters, and a slot that holds one stays filled.
    if (supporters.empty()) return;
    // Called before anything is changed, so the owner can still read the old records and let go of
    // them.
    call(_supporterResetCallback);
    for (size_t slot = 0; slot < PRODUCE_DECK_SIZE; ++slot) {
        if (isSupporter(_deck[slot])) setSlot(slot, nullptr);
    }
    // The rows hold the old records until they are filled anew.
    _supporters.swap(supporters);
    // The old records are in the parameter now and live at least until the return. By then sort
    // has replaced the pointers to them in _listed and reloaded the table.
    sort();
}

void ProduceCharacterSelect::showRecastTime(float seconds) {
    // Rounded up, so 4.2 shows as 00:05, and 00:00 appears only when the button is enabled again.
    // A last step slightly below zero, such as -0.01, still shows 00:00.
    layout()->setLabelText("_recastTimeLabel", "00:%02d", int(std::ceil(seconds)));
    layout()->getVariableAs<Control*>("_reloadButton")->setEnabled(seconds <= 0);
    showMembers(layout(), seconds > 0, {"_reloadBtnMask"});
    if (seconds <= 0) unschedule(KEY_RECAST);
}

}  // namespace talvek::parts
