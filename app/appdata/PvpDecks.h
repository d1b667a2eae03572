#pragma once

#include <cstdint>
#include <vector>

#include "lib/Names.h"

namespace talvek {

namespace parameter::user {
class BattleCharacter;
}

namespace appdata {

// The player's arena decks, kept on this device: which of them attacks, and which defends. They are remembered by their
// fighters' ids, so none is lost or left dangling when fighters come and go.
class PvpDecks {
public:
    // Four places; an empty one is null.
    using Deck = std::vector<parameter::user::BattleCharacter*>;

    // At least 5, with the fighters of now.
    std::vector<Deck> loadPvpDeckList();
    void savePvpDeckList();
    bool hasSavedPvpDecks() const;
    // Kept by `savePvpDeckList`.
    void setPvpDeck(const Deck& deck, int index);

    int getPvpAttackDeckIndex();
    void setPvpAttackDeckIndex(int index);
    // The first empty deck, else the last one, until the player has chosen.
    int getPvpDefenseDeckIndex();
    // The one that the server has.
    void setPvpDefenseDeck(const Deck& deck);
    void setPvpDefenseDeck(const Deck& deck, int index);
    Deck getPvpDefenseDeck();

private:
    using DeckIds = std::vector<int64_t>;
    // Read from the store once.
    std::vector<DeckIds>& deckIds();

    std::vector<DeckIds> _deckIds;
    int _attackIndex = -1;
    int _defenseIndex = -1;
};

}  // namespace appdata

}  // namespace talvek
