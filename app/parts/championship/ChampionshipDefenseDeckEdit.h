#pragma once

#include <array>

#include "app/parts/BuilderPart.h"
#include "app/parts/championship/ChampionshipDecks.h"

namespace talvek::parts {

class CellLeaderSkillInfo;

// Lets the player choose the two decks that defend him in the championship. Its owner tells the server; until that agrees, the
// old ones defend.
class ChampionshipDefenseDeckEdit : public BuilderPart {
public:
    using Decks = championship::Decks;
    // The player's own records as the server takes them: an empty place is null.
    using Places = std::array<std::array<parameter::user::BattleCharacter*, championship::DECK_SIZE>, championship::ROUNDS>;

    static ChampionshipDefenseDeckEdit* create() { return make<ChampionshipDefenseDeckEdit>(); }
    bool init() override;

    // The player has confirmed the decks.
    std::function<void(ChampionshipDefenseDeckEdit* editor)> onDecide;
    // The player leaves things as they were.
    std::function<void()> onClose;

    void setDefenseDeck(const Decks& decks);
    Places getDecks() const;
    championship::DeckIds getDeckIds() const { return championship::getIds(getShownDecks()); }
    void onTappedThumbnail(ThumbnailBattleCharacter* thumbnail);

    void onEnter() override;

private:
    struct Row {
        championship::DeckThumbnails thumbnails;
        CellLeaderSkillInfo* leaderSkill;
    };

    bool bindRow(size_t index);
    void setupHandler() override;
    Decks getShownDecks() const;
    void onTappedDecide();

    std::array<Row, championship::ROUNDS> _rows{};
    bool _hasEntered = false;
};

}  // namespace talvek::parts
