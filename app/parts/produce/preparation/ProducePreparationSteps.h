#pragma once

#include "app/parts/popup/RememberedOrder.h"
#include "app/parts/produce/preparation/ProducePreparationDeck.h"

namespace talvek::parts {

class ProduceCharacterPageView;

// Before a run: the choice of its main character.
class ProducePreparationStep1 : public BuilderPart {
public:
    using ProduceCharacter = parameter::user::ProduceCharacter;

    bool init() override;
    std::function<void()> _characterChangedCallback;

    // Before the first sorting.
    void setThemeEvent(const parameter::master::ThemeEvent* event);
    void setProduceRecommendLevel(const parameter::master::ProduceRecommendLevel* level);
    // As the player wants it, which selects the first.
    void sortPageView();
    void setPageViewProduceCharacter(ProduceCharacter* character);
    // Null for a player without any.
    ProduceCharacter* getProduceCharacter() const { return _character; }

    void runInAnimation(bool back);
    void runOutAnimation();

private:
    void setProduceCharacter(ProduceCharacter* character);
    void showPolicy() const;

    ProduceCharacter* _character = nullptr;
    ProduceCharacterPageView* _pageView = nullptr;
    CharacterOrder _order{"ProducePreparation::KEY_EVENT_MAIN_CHARACTER_SORT_ORDER",
                          "ProducePreparation::KEY_EVENT_MAIN_CHARACTER_SORT_DIR", parameter::user::EventCharacterSortOrder::Use};
};

// The choice of a deck of companions. Each change is saved at once, without a supporter.
class ProducePreparationStep2 : public BuilderPart {
public:
    using ProduceCharacter = parameter::user::ProduceCharacter;
    static constexpr int TUTORIAL_CHARACTER_ID = 100101;

    bool init() override;
    ProducePreparationDeck* getDeckView() const { return _deckView; }
    std::function<void()> _deckChangedCallback;

    void setThemeEvent(const parameter::master::ThemeEvent* event);
    // The decks show without it and its other costumes, who are back when another is chosen.
    void setMainCharacter(const ProduceCharacter* character);
    const ProduceDeck& getCurrentDeck() const { return _deckView->getCurrentDeck(); }
    void setCurrentDeck(const ProduceDeck& deck);
    void resetSupportCharacterInDeckList();
    // The first deck, whatever was saved.
    void setTutorialDeck();

    void startInAnimation(bool back);
    void startOutAnimation(bool back);

private:
    void loadDeck();
    void saveDeck() const;
    void showDecks(int deckNo);

    ProducePreparationDeck* _deckView = nullptr;
    std::vector<ProduceDeck> _decks;
    const parameter::master::Character* _mainCharacter = nullptr;
    const parameter::master::ThemeEvent* _themeEvent = nullptr;
};

// What the run costs, whether it is automatic, and the button that starts it.
class ProducePreparationStep3 : public BuilderPart {
public:
    bool init() override;
    std::function<void()> _startCallback;

    void setNameLabelText(const std::string& name) { layout()->setLabelText("nickName", name); }
    void setUsePoint(int energy) { layout()->setLabelText("_usePointLabel", "%d", energy); }
    // The tickets for automatic runs.
    void setAutoProducePoint(int count);
    void setAutoProduceFlag(bool isAuto);
    bool isAutoProduce() const { return _isAuto; }

private:
    int _ticketCount = 0;
    bool _isAuto = false;
};

}  // namespace talvek::parts
