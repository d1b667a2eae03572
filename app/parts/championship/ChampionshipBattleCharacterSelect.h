#pragma once

#include <vector>

#include "app/parameter/master/QuestTables.h"
#include "app/parts/BuilderPart.h"
#include "app/parts/battlePreparation/FighterGrid.h"
#include "app/parts/championship/ChampionshipDecks.h"
#include "app/parts/popup/RememberedOrder.h"

namespace talvek::parts {

class AlertMessage;

// Fills the decks of both rounds from the player's fighters. It covers the screen, and saves nothing but its order.
class ChampionshipBattleCharacterSelect : public BuilderPart {
public:
    using BattleCharacter = parameter::user::BattleCharacter;
    using Decks = championship::Decks;
    using DisplayType = FighterGrid::DisplayType;

    // The thumbnail is hidden while the place is empty. The numbers count from 1.
    struct Slot {
        ThumbnailBattleCharacter* thumbnail;
        int deckNumber, slotNumber;

        const BattleCharacter* getFighter() const { return thumbnail->getThumnailCharacterInfo(); }
        bool holds(const BattleCharacter& character) const;
    };

    // With all the player's fighters, in place of the owner's layout, until he has decided or returned.
    static ChampionshipBattleCharacterSelect* openOver(BuilderPart* owner, const Decks& decks, int deckIndex,
                                                       std::function<void(const Decks& decks)> onDecided);

    static ChampionshipBattleCharacterSelect* create() { return make<ChampionshipBattleCharacterSelect>(); }
    bool init() override;

    std::function<void(ChampionshipBattleCharacterSelect* picker)> onDecide;
    std::function<void()> onReturn;
    parameter::master::BattleRestrictionType restrictionType = parameter::master::BattleRestrictionType::NONE;

    // A null in a deck leaves its place as it is. `sort` shows the list.
    void setBattleCharacterList(const std::vector<BattleCharacter*>& characters, const Decks& decks);
    // The deck that taps in the list fill.
    void setSelectedDeckIndex(int index);
    void sort(bool resetScroll);
    // The list stays where it is.
    void reloadData() { _grid->reloadInPlace(); }
    void switchDisplay(DisplayType type);

    // Without the empty places. They point into the picker.
    Decks getDecks() const;
    // Null for none.
    const Slot* getEmptySlot(int deckIndex) const;
    const Slot* getTargetSlot(const BattleCharacter* character) const;
    const BattleCharacter* getTargetBattleCharacter(int index) const;
    bool cannotInsertSameCharacter(const BattleCharacter* character) const;

    void onEnter() override;
    void onExit() override;

private:
    void addGrid();
    bool bindSlots();
    void setupHandler() override;
    void addDeckSelector();
    void findCharactersAgain();
    void setCharacters(std::vector<BattleCharacter*> characters);

    const Slot* findSlot(const std::function<bool(const Slot&)>& test) const;
    // Null empties it.
    static void fillSlot(const Slot& slot, const BattleCharacter* character);
    void updateThumbnail(ThumbnailBattleCharacter* thumbnail, const BattleCharacter* character) const;

    void onClickThumbnail(ThumbnailBattleCharacter* thumbnail);
    void onLongClickThumbnail(ThumbnailBattleCharacter* thumbnail) { championship::showOwnFighter(*thumbnail); }
    void onClickSlot(const Slot& slot);
    void onTapSwitchDisplay() { switchDisplay(FighterGrid::getNext(_displayType)); }
    void onTapSortButton();
    void onTapDecide();
    void alert(const std::string& text);

    // Those of the first deck, then those of the second.
    std::vector<Slot> _slots;
    // Who had a slot at the last `sort`, then the others.
    std::vector<BattleCharacter*> _characters;
    // Fighters may be dismissed while another scene covers the picker.
    std::vector<int64_t> _characterIds;

    FighterGrid* _grid = nullptr;
    AlertMessage* _alert = nullptr;
    FighterOrder _order{"ChampionshipBattleCharacterSelect::KEY_BATTLE_CHARACTER_SORT_ORDER",
                        "ChampionshipBattleCharacterSelect::KEY_BATTLE_CHARACTER_SORT_sortDir"};
    DisplayType _displayType = FighterGrid::PLAIN;
    int _selectedDeckIndex = 0;
    bool _hasEntered = false;
};

}  // namespace talvek::parts
