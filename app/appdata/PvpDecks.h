#pragma once

#include <vector>

#include "lib/Names.h"

namespace talvek {

namespace parameter::user {
class BattleCharacter;
}

namespace appdata {

// The player's arena decks, kept on this device: which of them attacks, and which defends.
class PvpDecks {
public:
    // Four places; an empty one is null.
    using Deck = std::vector<parameter::user::BattleCharacter*>;

    // At least 5. Read once, until `forgetPvpDecks`.
    std::vector<Deck>& loadPvpDeckList();
    void savePvpDeckList();
    // Kept by `savePvpDeckList`.
    void setPvpDeck(const Deck& deck, int index);

    int getPvpAttackDeckIndex();
    void setPvpAttackDeckIndex(int index);
    // The first empty deck, else the last one, until the player has chosen.
    int getPvpDefenseDeckIndex();
    void setPvpDefenseDeck(const Deck& deck) { setPvpDeck(deck, getPvpDefenseDeckIndex()); }
    void setPvpDefenseDeck(const Deck& deck, int index);
    Deck getPvpDefenseDeck();

    // Characters come and go: the decks are looked up anew.
    void forgetPvpDecks() { _decks.clear(); }

private:
    std::vector<Deck> _decks;
    int _attackIndex = -1;
    int _defenseIndex = -1;
};

}  // namespace appdata

}  // namespace talvek
