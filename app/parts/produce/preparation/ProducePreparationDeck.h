#pragma once

#include <array>
#include <vector>

#include "app/parts/BuilderPart.h"

namespace talvek {
class ScrollPageView;
}

namespace talvek::parameter::master {
class Character;
class ProduceRecommendLevel;
class ThemeEvent;
}  // namespace talvek::parameter::master

namespace talvek::parameter::user {
class ProduceCharacter;
}

namespace talvek::parts {

class PagerDot;
class ThumbnailEventCharacter;

// The companions of a run by slot; null for an empty one.
using ProduceDeck = std::vector<parameter::user::ProduceCharacter*>;
inline constexpr size_t PRODUCE_DECK_SIZE = 6;

// A balloon that tells which level characters should have for the player's next rank.
class ProducePreparationRecommendLevel : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "ProducePreparationRecommendLevel";
    // The balloon's shape.
    enum ArrowType { A, B };

    // Null hides it.
    void setProduceRecommendLevel(const parameter::master::ProduceRecommendLevel* level, ArrowType arrow);
};

// One deck. Companions of the main character's style are marked.
class ProducePreparationDeckCell : public BuilderPart {
public:
    bool init() override;

    std::function<void()> _tapCallback;

    void setDeckNo(int number) { layout()->setLabelText("_labelDeckName", "동료 덱 : %d", number); }
    // A shorter one ends with empty slots.
    void setDeck(const ProduceDeck& deck);
    const ProduceDeck& getDeck() const { return _deck; }
    void setMainCharacter(const parameter::master::Character* character);
    void setThemeEvent(const parameter::master::ThemeEvent* event);
    void setProduceRecommendLevel(const parameter::master::ProduceRecommendLevel* level);
    void setTouchEnabled(bool enabled);

private:
    BuilderNode* typeInfoOf(size_t slot) const;
    void showSlot(size_t slot);
    void updateView();

    std::array<ThumbnailEventCharacter*, PRODUCE_DECK_SIZE> _thumbnails{};
    ProduceDeck _deck;
    const parameter::master::Character* _mainCharacter = nullptr;
    const parameter::master::ThemeEvent* _themeEvent = nullptr;
};

// The player's decks, a page each. They count from 1.
class ProducePreparationDeck : public BuilderPart {
public:
    bool init() override;

    // A slot was tapped; another deck shows.
    std::function<void()> _tapCallback, _pageCallback;

    // Decks beyond the list stay as they are.
    void setDeckList(const std::vector<ProduceDeck>& decks, int deckNo);
    void setCurrentDeck(const ProduceDeck& deck) { _cells[_page]->setDeck(deck); }
    const ProduceDeck& getCurrentDeck() const { return _cells[_page]->getDeck(); }
    int getCurrentDeckNo() const { return _page + 1; }

    void setMainCharacter(const parameter::master::Character* character);
    void setThemeEvent(const parameter::master::ThemeEvent* event);
    void setProduceRecommendLevel(const parameter::master::ProduceRecommendLevel* level);
    void setTouchEnabled(bool enabled);

private:
    void addPage();
    void showPage(int page);

    ScrollPageView* _pager = nullptr;
    std::vector<ProducePreparationDeckCell*> _cells;
    PagerDot* _pageIcons = nullptr;
    int _page = 0;
};

}  // namespace talvek::parts
