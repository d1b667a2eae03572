#pragma once

#include <vector>

#include "app/parts/BuilderPart.h"

namespace talvek::parameter::user {
class BattleCharacter;
}

namespace talvek::parts {

class BattleCharacterSelect;
class BattlePreparationDeck;

// Lets the player choose which of his arena decks defends him, and who is in it. It fills the screen. What is saved is the
// page that is shown.
class PvpDefenseDeck : public BuilderPart {
public:
    // An empty place is null.
    using Deck = std::vector<parameter::user::BattleCharacter*>;

    static PvpDefenseDeck* create() { return make<PvpDefenseDeck>(); }
    bool init() override;

    // Also when a scene that covered it has gone.
    std::function<void()> _enteredCallback;
    // The server and this device have the deck.
    std::function<void(const Deck& deck)> _decidedCallback;
    std::function<void()> _closedCallback;
    void setup();
    void close();

    void onEnter() override;
    void onEnterTransitionDidFinish() override;
    void onExit() override;

private:
    using DeckIds = std::vector<int64_t>;

    void addDeckView();
    void addPicker();
    void openPicker(const Deck& deck);
    void showPicker(bool isShown);
    void setDecideButtonEnable(bool isEnabled);
    std::vector<DeckIds> getDeckIds() const;
    void onTappedDecideButton();
    void onDecidedDeck();

    BattlePreparationDeck* _deckView = nullptr;
    BattleCharacterSelect* _picker = nullptr;
    bool _hasEntered = false;
    bool _isInputOff = false;
};

}  // namespace talvek::parts
