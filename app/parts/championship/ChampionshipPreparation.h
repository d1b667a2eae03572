#pragma once

#include <array>

#include "app/parts/BuilderPart.h"
#include "app/parts/championship/ChampionshipDecks.h"

namespace talvek::parts {

class ChampionshipPreparationDeck;

// The screen between the matching and a championship battle: the opponent's two decks, and the player's two, which he may
// change or swap. Each change is saved at once.
class ChampionshipPreparation : public BuilderPart {
public:
    using Decks = championship::Decks;

    static ChampionshipPreparation* create() { return make<ChampionshipPreparation>(); }
    bool init() override;

    // Before the battle points are set.
    const parameter::master::Event* event = nullptr;
    std::function<void()> onReturn, onDecide, onRematch;
    // No touch and no back key acts: while the screen comes in, and once the battle is settled.
    bool isBlocked = true;

    void setPlayerName(const std::string& name) { layout()->setLabelText("_playerName", name); }
    void setEnemyName(const std::string& name) { layout()->setLabelText("_enemyName", name); }
    void setPlayerBattlePoint(int battlePoint);
    void setEnemyBattlePoint(int battlePoint);
    // The fighters are copied.
    void setPlayerDeck(const Decks& decks);
    void setEnemyDeck(const Decks& decks);
    // The server's time from which another opponent may be asked for.
    void setRecastTime(int64_t time);

    // They point into the screen.
    Decks getPlayerDecks() const { return getBattleCharacterList(_playerDecks); }
    Decks getEnemyDecks() const { return getBattleCharacterList(_enemyDecks); }

    void openBattleCharacterSlect(int deckIndex);
    // The owner removes the screen afterwards.
    void runOutAnimation(std::function<void()> onFinished);

    void onEnter() override;
    void update(float seconds) override;

private:
    using DeckBlocks = std::array<ChampionshipPreparationDeck*, championship::ROUNDS>;

    static Decks getBattleCharacterList(const DeckBlocks& blocks);
    bool bindDecks();
    void setupHandler() override;
    void addBlocker();
    void swapDecks();

    DeckBlocks _playerDecks{}, _enemyDecks{};
    int64_t _recastTime = 0;
    // What the rematch button shows.
    int64_t _shownSeconds = -1;
    bool _hasEntered = false;
};

}  // namespace talvek::parts
