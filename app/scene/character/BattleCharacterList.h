#pragma once

#include "app/parts/popup/RememberedOrder.h"
#include "app/scene/SceneBase.h"
#include "app/scene/character/BattleCharacterListArgument.h"

namespace talvek {
class BuilderNode;
namespace parts {
class BattleCharacterListHeader;
class BattleCharacterListTable;
class BattleCharacterSortInfo;
class ButtonYellow;
class TutorialMask;
}  // namespace parts
}  // namespace talvek

namespace talvek::scene {

// All fighters of the player: to look at, to sort, to edit the runes of, and to dismiss for coins.
class BattleCharacterList : public Base {
public:
    using Argument = BattleCharacterListArgument;

    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;

protected:
    using List = std::vector<parameter::user::BattleCharacter*>;
    enum class eViewMode { Normal, Sell };

    // In the order in which they are kept.
    virtual List getCharacters() const;
    // On each entry.
    virtual void initView();
    virtual void changeViewMode(eViewMode mode);
    virtual void onTappedReturnButton();
    void showCount(int limit);

    BuilderNode* _layout = nullptr;
    parts::BattleCharacterListTable* _table = nullptr;

private:
    void bindButtons();
    // On a page that lay above, fighters may have been dismissed, or become somebody who must stay.
    void forgetWhoLeft();
    void setCamera();
    void sortTableView();
    void setBattleCharacterListHeader();
    void tableViewChange(int index, int64_t userBattleCharacterId);

    void startRuneTutorial();
    void onTappedRuneEdit();

    void toggleSale(int index, int64_t userBattleCharacterId);
    int getSaleTotal() const;
    void showSaleTotal();
    void checkSellData();
    void confirmSale(bool hasRune);
    void sellRequest();

    parts::BattleCharacterListHeader* _header = nullptr;
    parts::BattleCharacterSortInfo* _sortInfo = nullptr;
    parts::ButtonYellow* _runeEditButton = nullptr;
    parts::TutorialMask* _mask = nullptr;
    eViewMode _viewMode = eViewMode::Normal;
    parts::FighterOrder _order{"scene::BattleCharacterList::KEY_BATTLE_CHARACTER_SORT_ORDER",
                               "scene::BattleCharacterList::KEY_BATTLE_CHARACTER_SORT_DIR"};
    // Selected whenever the list is filled anew.
    int64_t _rememberedId = 0;
    bool _isSkillPage = false;
    float _elapsed = 0;
};

// Another player's fighters, only to look at.
class BattleCharacterListStranger : public BattleCharacterList {
public:
    using Argument = BattleCharacterListStrangerArgument;

private:
    List getCharacters() const override;
    void initView() override;
    void changeViewMode(eViewMode) override {}
    void onTappedReturnButton() override;
};

}  // namespace talvek::scene
