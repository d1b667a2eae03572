#pragma once

#include <functional>
#include <vector>

#include "app/parameter/user/BattleCharacter.h"
#include "app/parameter/user/SortAlgorithm.h"
#include "app/parts/BuilderPart.h"
#include "engine/widget/TableView.h"

namespace talvek::parameter::master {
class ThemeEvent;
}

namespace talvek::parts {

class ThumbnailBattleCharacterSmallDeck;

// Fighters in a grid that scrolls, as many in a row as fit. A tap tells the owner, a long one opens the details.
class BattleCharacterListTable : public BuilderPart, public TableDataSource {
public:
    using BattleCharacter = parameter::user::BattleCharacter;
    using List = std::vector<BattleCharacter*>;

    static BattleCharacterListTable* create() { return make<BattleCharacterListTable>(); }
    // The records are not owned: reload when they change. Id 0 selects the first.
    void createTableView(const List& list, const Size& size, int64_t selectId);
    void reloadTableView(const List& list, parameter::user::BattleCharacterSortOrder order, int64_t selectId);
    const List& getList() const { return _list; }

    std::function<void(int index, int64_t userBattleCharacterId)> selectionCallback;
    // Marks or unmarks one, alone or beside the others.
    void updateTableView(int index, bool selected, bool keepOthers);
    // The one tapped last; null in an empty list.
    BattleCharacter* getSelectedBattleCharacter() const { return _current; }
    // The first of the row; null while the row is not shown.
    ThumbnailBattleCharacterSmallDeck* getThumbnail(int row) const;

    // The marks are then those of `sellList`, which the owner keeps.
    void setSellMode(bool on);
    std::vector<int64_t> sellList;

    // 0 for the player's own fighters.
    int64_t ownerUserId = 0;
    const parameter::master::ThemeEvent* themeEvent = nullptr;

    int numberOfCellsInTableView(TableView*) override { return (int(_list.size()) + _columns - 1) / _columns; }
    Size cellSizeForTable(TableView* table) override;
    TableCell* tableCellAtIndex(TableView* table, int row) override;

private:
    void setBattleCharacterList(const List& list, int64_t selectId);
    void fill(ThumbnailBattleCharacterSmallDeck* thumbnail, int index);
    void openDetail() const;

    TableView* _tableView = nullptr;
    float _width = 0;
    int _columns = 1;
    List _list;
    std::vector<bool> _isSelected;
    BattleCharacter* _current = nullptr;
    bool _isSellMode = false;
    parameter::user::BattleCharacterSortOrder _sortOrder{};
};

}  // namespace talvek::parts
