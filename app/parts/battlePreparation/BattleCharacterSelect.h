#pragma once

#include <memory>

#include "app/parameter/master/QuestTables.h"
#include "app/parts/battlePreparation/BattlePreparationDeck.h"
#include "app/parts/battlePreparation/FighterGrid.h"
#include "app/parts/popup/RememberedOrder.h"

namespace talvek::parts {

class AlertMessage;

// Fills the slots of one deck from the player's fighters and from supporters. Its owner shows it with the deck as it is
// (`setSlot`, `updateView`, `sort`), and hides it when the player has decided or returned.
class BattleCharacterSelect : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "BattleCharacterSelect";
    static constexpr auto CCB_FILE_NAME = "ccbi/parts/battle/BattleCharacterSelect.ccbi";
    using BattleCharacter = parameter::user::BattleCharacter;
    using DisplayType = FighterGrid::DisplayType;

    static BattleCharacterSelect* createFromCCB();

    // --- Set-up. Only the first call counts.
    void setup(int slotNumber, bool useSupporter);
    void setEnabledSupport(bool useSupporter);
    void setBattleCharacterRestricitionConditionList(const RestrictionConditions& conditions, const std::string& maskLayout);
    parameter::master::BattleRestrictionType _battleRestrictionType = parameter::master::BattleRestrictionType::NONE;
    const parameter::master::ThemeEvent* _themeEvent = nullptr;

    std::function<void(const BattleDeck& deck)> _decideCallback;
    std::function<void()> _returnCallback;
    // Supporters are to be fetched.
    std::function<void()> _reloadCallback;
    std::function<void(bool ownCharacters)> _tabCallback;
    // While a tutorial sets it, it is told each tap in the table, and holding a fighter does nothing.
    std::function<void()> _guideCallback;

    // --- In a produce run it lists the run's fighters, and the leader keeps its slot.
    void setProduceMode();
    void setLeaderCharacter(BattleCharacter* leader) { _leader = leader; }
    const BattleCharacter* getLeaderCharacter() const { return _leader; }
    void setProduceMyCharacterList(const std::vector<BattleCharacter>& characters);

    // --- Supporters.
    void setSupportCharacterList(const std::vector<std::shared_ptr<BattleCharacter>>& supporters);
    // Out of the slots.
    void clearSupport();
    // At most every five seconds.
    void requestSupporterReload();
    // They were refused.
    void endRecast() { updateRecastTime(_recastTime); }

    // --- What is shown. A restricted fighter leaves the slot empty.
    void setSlot(int slot, const BattleCharacter* character);
    ThumbnailBattleCharacter* getSlotThumbnail(int slot) const { return _slots.at(slot); }
    void switchTab(bool ownCharacters);
    void switchDisplay(DisplayType type);
    void updateView();
    void sort(bool toTop);
    // The player's own, after a page that lay above: there they may have changed or gone.
    void findFightersAgain();
    // The table stays where it is.
    void reloadData();
    // Null past the end.
    BattleCharacter* getCharacterData(int index) const;
    // The first that the table shows of this master character, or null.
    ThumbnailBattleCharacter* findThumbnailBattleCharacter(int characterId) const;

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    // --- The lists.
    BattleDeck getCandidates();
    // The record of which a slot holds the copy.
    BattleCharacter* getOriginalBattleCharacterParam(const BattleCharacter& copy);
    void createTable();
    void updateThumbnail(ThumbnailBattleCharacter* thumbnail, const BattleCharacter& character);
    void redrawThumbnails();

    // --- The slots. -1 for none.
    int findSlot(const std::function<bool(const BattleCharacter&)>& test) const;
    int getTargetSlot(const BattleCharacter& character) const;
    int getEmptySlot() const;
    bool cannotInsertSameCharacter(const BattleCharacter& character) const;
    bool checkSupportCharacterAleardySet() const;
    bool isLeader(const BattleCharacter& character) const { return _leader && _leader->master == character.master; }

    void onClickThumbnail(ThumbnailBattleCharacter* thumbnail);
    void onLongClickThumbnail(ThumbnailBattleCharacter* thumbnail);
    void onClickSlot(int slot);
    void onTapDecide();
    void onTapSortButton();
    void updateRecastTime(float seconds);
    void setReloadBtnEnabled(bool enabled);
    void showSortOrder();
    void alert(const std::string& text);

    std::vector<ThumbnailBattleCharacter*> _slots;
    // The tab's list: those who had a slot at the last `updateView`, then the others.
    BattleDeck _slotCharacters, _otherCharacters;
    std::vector<std::shared_ptr<BattleCharacter>> _supporters;
    bool _areSupportersLoaded = false;
    std::vector<BattleCharacter> _produceCharacters;
    BattleCharacter* _leader = nullptr;

    FighterGrid* _table = nullptr;
    AlertMessage* _alert = nullptr;

    RestrictionConditions _restrictionConditions;
    std::string _restrictionMaskLayout;
    FighterOrder _order{"BattleCharacterSelect::KEY_BATTLE_CHARACTER_SORT_ORDER",
                        "BattleCharacterSelect::KEY_BATTLE_CHARACTER_SORT_sortDir"};
    DisplayType _displayType = FighterGrid::PLAIN;
    bool _isProduceMode = false, _isSupporterTab = false;
    // Until supporters can be fetched again.
    float _recastTime = 0;
};

}  // namespace talvek::parts
