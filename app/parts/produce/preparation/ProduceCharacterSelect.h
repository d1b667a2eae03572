#pragma once

#include <memory>

#include "app/parts/popup/RememberedOrder.h"
#include "app/parts/produce/preparation/ProducePreparationDeck.h"

namespace engine {
class TableView;
}

namespace talvek::parts {

// Fills the slots of a deck from the player's own characters and from supporters that other players lend.
class ProduceCharacterSelect : public BuilderPart {
public:
    using ProduceCharacter = parameter::user::ProduceCharacter;
    enum TabType { OWN, SUPPORTERS };

    bool init() override;

    std::function<void()> _closeCallback;
    std::function<void(const ProduceDeck& deck)> _decidedCallback;
    // The records of all supporters so far are about to go.
    std::function<void()> _supporterResetCallback;

    void setThemeEvent(const parameter::master::ThemeEvent* event) { _themeEvent = event; }
    void open(ProduceCharacter* mainCharacter, const ProduceDeck& deck);
    // Without a decision.
    void close();
    bool isOpen() const { return _isOpen; }
    // Null for one of the player's own.
    std::shared_ptr<ProduceCharacter> findSupporter(const ProduceCharacter* character) const;

private:
    void leave();
    void switchTab(TabType tab);
    void sort();
    void reloadInPlace();
    SceneNode* fillRow(int row, SceneNode* used);
    void updateThumbnail(ThumbnailEventCharacter* thumbnail, const ProduceCharacter* character) const;

    void clickThumbnail(ProduceCharacter* character);
    // Why it can't join; empty when it can.
    std::string findObjection(const ProduceCharacter& character) const;
    // `PRODUCE_DECK_SIZE` for none. Null finds the first empty one.
    size_t findSlot(const ProduceCharacter* character) const;
    void setSlot(size_t slot, ProduceCharacter* character);

    void getSupportInfo();
    void replaceSupporters(std::vector<std::shared_ptr<ProduceCharacter>> supporters);
    void showRecastTime(float seconds);

    ProduceDeck _deck = ProduceDeck(PRODUCE_DECK_SIZE);
    std::array<ThumbnailEventCharacter*, PRODUCE_DECK_SIZE> _slots{};
    ProduceCharacter* _mainCharacter = nullptr;
    // What the grid shows, in its order.
    std::vector<ProduceCharacter*> _listed;
    std::vector<std::shared_ptr<ProduceCharacter>> _supporters;
    TableView* _table = nullptr;
    TabType _tab = OWN;
    CharacterOrder _order{"ProducePreparation::KEY_EVENT_CHARACTER_SORT_ORDER",
                          "ProducePreparation::KEY_EVENT_CHARACTER_SORT_DIR"};
    const parameter::master::ThemeEvent* _themeEvent = nullptr;
    bool _isOpen = false;
};

}  // namespace talvek::parts
