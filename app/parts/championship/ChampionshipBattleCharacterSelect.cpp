/*
 * Lets the player put fighters from a scrolling grid into the decks of both rounds and hands the
 * decks to a callback. The slots' thumbnails are the only record of the choice: getDecks, the
 * marks in the grid and the checks for duplicates all ask them. A tap in the grid fills a slot or
 * frees the one the fighter holds, a tap on a slot frees it, and both then redraw the grid so that
 * its marks follow. Sorting reads the slots too, so the decks have to be filled in before it. On
 * each entry after the first, the fighters are looked up anew by their ids.
 */
#include "app/parts/championship/ChampionshipBattleCharacterSelect.h"

#include <algorithm>
#include <utility>

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/AlertMessage.h"
#include "app/parts/ButtonReturn.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/base/Text.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using championship::DECK_SIZE;
using championship::ROUNDS;
using parameter::master::BattleRestrictionType;
using parameter::user::BattleCharacter;
using parameter::user::SortAlgorithm;

namespace {

using Slot = ChampionshipBattleCharacterSelect::Slot;
using TapCase = ThumbnailBase::TapCase;

constexpr float ROW_HEIGHT = 120;

}  // namespace

ChampionshipBattleCharacterSelect* ChampionshipBattleCharacterSelect::openOver(BuilderPart* owner, const Decks& decks,
                                                                               int deckIndex,
                                                                               std::function<void(const Decks&)> onDecided) {
    // A second finger may tap another thumbnail in the same moment.
    if (!owner->layout()->isVisible()) return nullptr;
    auto* const picker = create();
    if (!picker) return nullptr;
    std::vector<BattleCharacter*> fighters;
    for (const auto& fighter : player().battleCharacters) fighters.push_back(fighter.get());
    // Has to come before the `sort` below, which moves the fighters that hold a slot to the front
    // and would find the slots empty otherwise.
    picker->setBattleCharacterList(fighters, decks);
    picker->restrictionType = BattleRestrictionType::UNIQUE_CHARACTER;
    picker->setSelectedDeckIndex(deckIndex);
    picker->onReturn = [owner, picker] {
        owner->layout()->setVisible(true);
        picker->removeFromParent();
    };
    picker->onDecide = [onDecided = std::move(onDecided)](ChampionshipBattleCharacterSelect* decided) {
        // The decks are collected from the picker's thumbnails, so they are handed over before
        // `onReturn` removes the picker.
        call(onDecided, decided->getDecks());
        call(decided->onReturn);
    };
    owner->addChild(picker);
    // Only the owner's layout is hidden. The picker is a child of the owner itself and would
    // disappear along with it.
    owner->layout()->setVisible(false);
    picker->sort(false);
    return picker;
}

// --- Building.

bool ChampionshipBattleCharacterSelect::init() {
    // The slots are looked up in the layout, so they are bound only once it has loaded. A single
    // missing thumbnail makes the whole picker fail.
    if (!BuilderPart::init("ccbi/parts/eventBase/championship/PartsChampionshipBattleCharacterSelect.ccbi") || !bindSlots())
        return false;
    layout()->setLabelText("_sortLabel", _order.getCaption());
    addGrid();
    setupHandler();
    blockTouchEvent();
    _alert = AlertMessage::create();
    addChild(_alert);
    addDeckSelector();
    setSelectedDeckIndex(0);
    return true;
}

bool ChampionshipBattleCharacterSelect::bindSlots() {
    // Deck by deck and place by place, which is the order `_slots` keeps. Searches depend on it to
    // find the lowest free place first, and getDecks to return the fighters in the order of their
    // places.
    for (int deck = 1; deck <= int(ROUNDS); ++deck) {
        for (int place = 1; place <= int(DECK_SIZE); ++place) {
            const Slot slot{layout()->getVariableAs<ThumbnailBattleCharacter*>(format("_deck%dSlot%d", deck, place).c_str()),
                            deck, place};
            if (!ASSERTED(slot.thumbnail)) return false;
            // The slot is captured by value: the local one ends with this turn of the loop, and a
            // reference into `_slots` would break when the vector grows.
            slot.thumbnail->setThumbnailTapEventCallback([this, slot](auto* thumbnail, TapCase tapCase) {
                if (tapCase == TapCase::TAP) onClickSlot(slot);
                if (tapCase == TapCase::LONG_TAP) onLongClickThumbnail(thumbnail);
            });
            fillSlot(_slots.emplace_back(slot), nullptr);
        }
    }
    return true;
}

void ChampionshipBattleCharacterSelect::addGrid() {
    // The grid is given functions instead of a list. They read `_characters` when they are called,
    // so the list can be replaced as a whole and a reload is enough to show it.
    FighterGrid::Source source;
    source.count = [this] { return _characters.size(); };
    source.fighterAt = [this](int index) { return getTargetBattleCharacter(index); };
    source.draw = [this](auto* thumbnail, const BattleCharacter& character) { updateThumbnail(thumbnail, &character); };
    source.onTouched = [this](auto* thumbnail, TapCase tapCase) {
        if (tapCase == TapCase::TAP) onClickThumbnail(thumbnail);
        if (tapCase == TapCase::LONG_TAP) onLongClickThumbnail(thumbnail);
    };
    _grid = FighterGrid::createIn(layout()->getVariable("_nodeContainer"), ROW_HEIGHT, source);
}

void ChampionshipBattleCharacterSelect::setupHandler() {
    // `onReturn` is looked up at the moment of the tap, because openOver sets it only after `init`
    // has run.
    layout()->getVariableAs<ButtonReturn*>("_returnButton")->returnCallback = [this] { call(onReturn); };
    setHandler("_switchDisplayButton", [this] { onTapSwitchDisplay(); });
    setHandler("_decideButton", [this] { onTapDecide(); });
    setHandler("_sortButton", [this] { onTapSortButton(); });
}

// Above the slots, which get the same touches.
void ChampionshipBattleCharacterSelect::addDeckSelector() {
    SceneNode* const cover = SceneNode::create();
    addChild(cover);
    TouchListener* const selector = TouchListener::create();
    // A touch anywhere within a deck's node selects that deck, also beside its slots. Index 0
    // belongs to `_deck1Node`.
    selector->onTouchBegan = [this](Touch* touch, Event*) {
        for (int index = 0; index < int(ROUNDS); ++index)
            if (layout()->getVariable(format("_deck%dNode", index + 1).c_str())->worldBox().contains(touch->start()))
                setSelectedDeckIndex(index);
        return true;
    };
    Engine::getInstance()->dispatcher()->add(selector, cover);
}

// The exchange yields the former value: false on the first entry, when the list has just been set,
// and true on later ones.
void ChampionshipBattleCharacterSelect::onEnter() {
    // Before the grid enters and asks for its fighters.
    if (std::exchange(_hasEntered, true)) findCharactersAgain();
    BuilderPart::onEnter();
    _grid->setTouchEnabled(true);
}

void ChampionshipBattleCharacterSelect::onExit() {
    _grid->setTouchEnabled(false);
    BuilderPart::onExit();
}

void ChampionshipBattleCharacterSelect::findCharactersAgain() {
    // Rebuilt in the order of the stored ids, so the last sorting is kept. An id the player no
    // longer has is left out.
    _characters.clear();
    for (const int64_t id : _characterIds)
        if (BattleCharacter* const character = player().findBattleCharacterById(id)) _characters.push_back(character);
    for (const Slot& slot : _slots)
        if (const BattleCharacter* const held = slot.getFighter())
            fillSlot(slot, player().findBattleCharacterById(held->userBattleCharacterId));
    reloadData();
}

// --- The list.

void ChampionshipBattleCharacterSelect::setBattleCharacterList(const std::vector<BattleCharacter*>& characters,
                                                               const Decks& decks) {
    setCharacters(characters);
    for (const Slot& slot : _slots) {
        // The numbers of a slot count from 1 and the decks from 0: place 2 of deck 1 takes
        // `decks[0][1]`. Places beyond the end of a short deck are left alone.
        const championship::Deck& deck = decks[slot.deckNumber - 1];
        if (slot.slotNumber <= int(deck.size()) && deck[slot.slotNumber - 1]) fillSlot(slot, deck[slot.slotNumber - 1]);
    }
    _grid->reloadData();
}

// Pointers and ids are replaced together, so that findCharactersAgain can rebuild this very list.
// Setting `_characters` alone would bring back the former one on the next entry.
void ChampionshipBattleCharacterSelect::setCharacters(std::vector<BattleCharacter*> characters) {
    _characters = std::move(characters);
    _characterIds.clear();
    for (const BattleCharacter* const character : _characters) _characterIds.push_back(character->userBattleCharacterId);
}

void ChampionshipBattleCharacterSelect::sort(bool resetScroll) {
    layout()->setLabelText("_sortLabel", _order.getCaption());

    std::vector<BattleCharacter*> sorted = _characters;
    SortAlgorithm::sortBattleCharacter(sorted, SortAlgorithm::getBattleCharacterSortVector(_order.key), _order.direction);
    // Each pass moves the holder of one slot behind those already moved, and the rest keep their
    // order. If A B C D E are sorted and the slots hold D and then B, the first pass gives D A B C
    // E and the second D B A C E. An empty slot moves nobody.
    auto others = sorted.begin();
    for (const Slot& slot : _slots)
        others = std::stable_partition(others, sorted.end(), [&slot](const BattleCharacter* each) { return slot.holds(*each); });
    setCharacters(std::move(sorted));

    _grid->stopScrolling();
    // Until the tutorial is finished, the new order is stored but the grid is not told to load it.
    if (!scene::TutorialManager::getInstance()->isTutorialFinished()) return;
    resetScroll ? _grid->reloadData() : reloadData();
}

void ChampionshipBattleCharacterSelect::switchDisplay(DisplayType type) {
    _displayType = type;
    // The fighters and their order stay the same, so the grid is only redrawn and not reloaded.
    _grid->redraw();
}

const BattleCharacter* ChampionshipBattleCharacterSelect::getTargetBattleCharacter(int index) const {
    // The cast turns a negative index into a huge one, so a single comparison catches both ends.
    // The result is null for either.
    return size_t(index) < _characters.size() ? _characters[index] : nullptr;
}

void ChampionshipBattleCharacterSelect::updateThumbnail(ThumbnailBattleCharacter* thumbnail,
                                                        const BattleCharacter* character) const {
    // The masks below are only switched on, never off, so the thumbnail has to start from a
    // cleared state.
    thumbnail->reset();
    thumbnail->setBattleCharacter(character);
    showMembers(thumbnail, false, {"_nameNode"});
    showMembers(thumbnail, true, {"_name"});
    thumbnail->setVisibleExpNode(true);
    const Slot* const slot = getTargetSlot(character);
    // The round stands in its place.
    thumbnail->setVisibleRank(!slot);
    // The slot is asked first, because a fighter who holds one also matches himself in
    // cannotInsertSameCharacter. A fighter in place 3 of deck 2 is marked with 3 and 2, another
    // one of the same character gets the message, and the others get no mask.
    if (slot)
        thumbnail->setVisibleMaskWithSlotNo(true, slot->slotNumber, slot->deckNumber);
    else if (cannotInsertSameCharacter(character))
        thumbnail->setVisibleMaskWithMessage(true);
    FighterGrid::showMarks(thumbnail, _displayType, _order.key);
}

// --- The slots.

bool Slot::holds(const BattleCharacter& character) const {
    // Compared by ids and not by address, so a fighter loaded anew still matches. The user's id
    // must agree as well, since the fighter's id alone does not decide here.
    const BattleCharacter* const held = getFighter();
    return held && held->userBattleCharacterId == character.userBattleCharacterId && held->userId == character.userId;
}

void ChampionshipBattleCharacterSelect::setSelectedDeckIndex(int index) {
    // The cast also rejects negative numbers. A refused index leaves the former deck selected.
    if (!ASSERTED(size_t(index) < ROUNDS)) return;
    _selectedDeckIndex = index;
    showMembers(layout(), index == 0, {"_deck1SelectedNode"});
    showMembers(layout(), index == 1, {"_deck2SelectedNode"});
}

void ChampionshipBattleCharacterSelect::fillSlot(const Slot& slot, const BattleCharacter* character) {
    // Slots change their fighter only through here, which keeps "hidden" and "empty" the same
    // thing. A null pointer counts as false for the visibility.
    character ? slot.thumbnail->setBattleCharacter(character) : slot.thumbnail->reset();
    slot.thumbnail->setVisible(character);
}

championship::Decks ChampionshipBattleCharacterSelect::getDecks() const {
    // Gaps close up: fighters in places 1 and 3 come back as entries 0 and 1, and would stand in
    // places 1 and 2 if the decks were opened again.
    Decks decks;
    for (const Slot& slot : _slots)
        if (slot.getFighter()) decks[slot.deckNumber - 1].push_back(slot.getFighter());
    return decks;
}

const Slot* ChampionshipBattleCharacterSelect::findSlot(const std::function<bool(const Slot&)>& test) const {
    const auto found = std::find_if(_slots.begin(), _slots.end(), test);
    // The pointer leads into `_slots`. It stays valid because the vector grows only in bindSlots,
    // while the picker is being built.
    return found == _slots.end() ? nullptr : &*found;
}

const Slot* ChampionshipBattleCharacterSelect::getEmptySlot(int deckIndex) const {
    return findSlot([deckIndex](const Slot& slot) { return slot.deckNumber == deckIndex + 1 && !slot.getFighter(); });
}

const Slot* ChampionshipBattleCharacterSelect::getTargetSlot(const BattleCharacter* character) const {
    return findSlot([character](const Slot& slot) { return slot.holds(*character); });
}

bool ChampionshipBattleCharacterSelect::cannotInsertSameCharacter(const BattleCharacter* character) const {
    // Two fighters are the same character if they share their master entry, even with different
    // ids. The slots of both decks are searched, so a character can appear only once in the whole
    // match. Without the restriction nobody is refused.
    return restrictionType == BattleRestrictionType::UNIQUE_CHARACTER && findSlot([character](const Slot& slot) {
               return slot.getFighter() && slot.getFighter()->master == character->master;
           });
}

// --- What the player does.

void ChampionshipBattleCharacterSelect::onClickThumbnail(ThumbnailBattleCharacter* thumbnail) {
    const BattleCharacter* const character = thumbnail->getThumnailCharacterInfo();
    if (!character) return;
    // A fighter who has a slot is taken out of it, whichever deck is selected. This comes before
    // the other checks, so that he can be removed even when the selected deck is full.
    if (const Slot* const taken = getTargetSlot(character)) {
        fillSlot(*taken, nullptr);
    } else {
        // The lowest free place of the selected deck. The other deck is not tried when this one is
        // full.
        const Slot* const empty = getEmptySlot(_selectedDeckIndex);
        if (!empty) return alert("덱이 비어있지 않습니다.");
        if (cannotInsertSameCharacter(character)) return alert("동일 캐릭터는 데려갈 수 없습니다.");
        fillSlot(*empty, character);
    }
    _grid->redraw();
}

void ChampionshipBattleCharacterSelect::onClickSlot(const Slot& slot) {
    // Selects the slot's deck as well, so the next fighter tapped in the grid goes into the deck
    // that has just lost one.
    setSelectedDeckIndex(slot.deckNumber - 1);
    fillSlot(slot, nullptr);
    _grid->redraw();
}

void ChampionshipBattleCharacterSelect::onTapSortButton() {
    // Sorts only when the order dialog calls back, and without resetting the scroll position.
    _order.ask(this, [this] { sort(false); });
}

void ChampionshipBattleCharacterSelect::onTapDecide() {
    if (!onDecide) return;
    // One fighter in either deck is enough. Decks that are partly filled, or one that is empty,
    // are handed on as they are.
    if (findSlot([](const Slot& slot) { return slot.getFighter() != nullptr; })) return call(onDecide, this);
    alert(sentence("덱에 %s을 설정해 주세요.", localized(Localized::BATTLE_CHARACTER)));
}

void ChampionshipBattleCharacterSelect::alert(const std::string& text) {
    _alert->alert(Vec2(Engine::getInstance()->visibleSize()) / 2, text);
}

}  // namespace talvek::parts
