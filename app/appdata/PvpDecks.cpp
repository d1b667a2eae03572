/*
 * Keeps the arena decks as lists of fighter ids and turns them into fighter pointers whenever they
 * are asked for. The ids are read from the local storage on first use, changed in memory by
 * `setPvpDeck`, and written back by `savePvpDeckList`. The attack and defense indexes are stored
 * under keys of their own as soon as they are set. In memory, -1 means that an index is not known
 * yet.
 */
#include "app/appdata/PvpDecks.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/user/BattleCharacter.h"
#include "app/parameter/user/Data.h"
#include "lib/Assert.h"
#include "lib/LocalStorage.h"
#include "lib/StringUtil.h"

namespace talvek::appdata {

namespace {

constexpr auto KEY_DECK_LIST = "KEY_PVP_DECK_LIST";
constexpr auto KEY_ATTACK_INDEX = "AppData::KEY_PVP_ATTACK_DECK_IDX";
constexpr auto KEY_DEFENSE_INDEX = "AppData::KEY_PVP_DEFENCE_DECK_IDX";
constexpr size_t DECK_COUNT = 5;
constexpr size_t DECK_SIZE = 4;

bool isEmpty(const PvpDecks::Deck& deck) {
    return std::all_of(deck.begin(), deck.end(), [](const auto* character) { return !character; });
}

std::string savedIds() { return LocalStorage::getInstance()->getStringForKey(KEY_DECK_LIST, ""); }

}  // namespace

std::vector<PvpDecks::DeckIds>& PvpDecks::deckIds() {
    // Once read, the list has at least 5 decks, so being empty can only mean that it was not read
    // yet.
    if (!_deckIds.empty()) return _deckIds;
    const auto ids = StringUtil::splitToLong(savedIds(), ',');
    for (size_t i = 0; i < ids.size(); ++i) {
        // The store holds one flat row of ids: numbers 0 to 3 make the first deck, 4 to 7 the
        // second, and so on.
        if (i % DECK_SIZE == 0) _deckIds.emplace_back();
        _deckIds.back().push_back(ids[i]);
    }
    while (_deckIds.size() < DECK_COUNT) _deckIds.emplace_back(DECK_SIZE);
    return _deckIds;
}

std::vector<PvpDecks::Deck> PvpDecks::loadPvpDeckList() {
    std::vector<Deck> decks;
    for (const DeckIds& ids : deckIds()) {
        decks.emplace_back();
        // 0 marks an empty place and is not looked up.
        for (const int64_t id : ids) decks.back().push_back(id > 0 ? player().findBattleCharacterById(id) : nullptr);
    }
    return decks;
}

// Goes through the fighters of now, so an id whose lookup gives null is written as 0. The places
// are kept, which the cutting into fours relies on.
void PvpDecks::savePvpDeckList() {
    std::vector<int64_t> ids;
    for (const Deck& deck : loadPvpDeckList())
        for (const auto* const character : deck) ids.push_back(character ? character->userBattleCharacterId : 0);
    LocalStorage::getInstance()->setStringForKey(KEY_DECK_LIST, StringUtil::toString(ids, ','));
}

bool PvpDecks::hasSavedPvpDecks() const { return !savedIds().empty(); }

void PvpDecks::setPvpDeck(const Deck& deck, int index) {
    auto& decks = deckIds();
    if (!ASSERTED(index >= 0 && size_t(index) < decks.size())) return;
    // Emptied first, so a shorter deck leaves no former fighter behind in its last places.
    // Fighters beyond the fourth are ignored.
    decks[index].assign(DECK_SIZE, 0);
    for (size_t place = 0; place < std::min(deck.size(), DECK_SIZE); ++place)
        if (deck[place]) decks[index][place] = deck[place]->userBattleCharacterId;
}

int PvpDecks::getPvpAttackDeckIndex() {
    if (_attackIndex < 0) _attackIndex = LocalStorage::getInstance()->getIntegerForKey(KEY_ATTACK_INDEX, 0);
    return _attackIndex;
}

void PvpDecks::setPvpAttackDeckIndex(int index) {
    _attackIndex = index;
    LocalStorage::getInstance()->setIntegerForKey(KEY_ATTACK_INDEX, index);
}

int PvpDecks::getPvpDefenseDeckIndex() {
    // The default of -1 tells "never chosen" from a stored choice of deck 0.
    if (_defenseIndex < 0) _defenseIndex = LocalStorage::getInstance()->getIntegerForKey(KEY_DEFENSE_INDEX, -1);
    if (_defenseIndex >= 0) return _defenseIndex;
    const auto decks = loadPvpDeckList();
    const auto found = std::find_if(decks.begin(), decks.end(), isEmpty);
    // With decks 0 and 1 filled this gives 2; with five full decks, 4. The guess is kept in memory
    // and not stored, so a later launch can guess anew.
    _defenseIndex = int(found != decks.end() ? found - decks.begin() : decks.size() - 1);
    return _defenseIndex;
}

void PvpDecks::setPvpDefenseDeck(const Deck& deck) {
    const auto decks = loadPvpDeckList();
    // Equal means the same fighters in the same places.
    const auto same = std::find(decks.begin(), decks.end(), deck);
    // An earlier launch may have saved it before the player chose where it stands.
    const bool isChosen = _defenseIndex >= 0 || LocalStorage::getInstance()->getIntegerForKey(KEY_DEFENSE_INDEX, -1) >= 0;
    // Must come before the index is asked for: otherwise the first empty deck would be taken, and
    // the deck would stand in the list twice.
    if (!isChosen && same != decks.end()) _defenseIndex = int(same - decks.begin());
    setPvpDeck(deck, getPvpDefenseDeckIndex());
}

void PvpDecks::setPvpDefenseDeck(const Deck& deck, int index) {
    setPvpDeck(deck, index);
    _defenseIndex = index;
    LocalStorage::getInstance()->setIntegerForKey(KEY_DEFENSE_INDEX, index);
}

PvpDecks::Deck PvpDecks::getPvpDefenseDeck() {
    const auto decks = loadPvpDeckList();
    const size_t index = getPvpDefenseDeckIndex();
    // A stored index may lie beyond the list; then the deck is four empty places.
    return index < decks.size() ? decks[index] : Deck(DECK_SIZE);
}

}  // namespace talvek::appdata
