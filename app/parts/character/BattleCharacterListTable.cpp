/*
 * Shows fighters as a grid inside a table whose cells are whole rows. The list and the selection
 * marks are two vectors of equal length, both indexed by row times columns plus column.
 * createTableView has to come first, since the other methods use the table it makes. Taps record
 * the current fighter and go to the owner, which decides what to mark and calls updateTableView; a
 * long tap opens the detail scene directly.
 */
#include "app/parts/character/BattleCharacterListTable.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacterSmall.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"

namespace talvek::parts {

namespace {

constexpr float ROW_HEIGHT = 120, COLUMN_WIDTH = 75, LEAST_MARGINS = 9, THUMBNAIL_Y = 59;

}  // namespace

void BattleCharacterListTable::createTableView(const List& list, const Size& size, int64_t selectId) {
    removeAllChildren();
    _width = size.width;
    // Fits as many columns as leave the least margins, but at least one: a width of 320 gives 311
    // / 75, so 4 columns.
    _columns = std::max(1, int((size.width - LEAST_MARGINS) / COLUMN_WIDTH));
    // This object supplies the table's data, so width, columns and list are ready before the table
    // is created.
    setBattleCharacterList(list, selectId);
    _tableView = TableView::create(this, size);
    _tableView->setVerticalFillOrder(TableView::FillOrder::TopDown);
    addChild(_tableView);
}

void BattleCharacterListTable::reloadTableView(const List& list, parameter::user::BattleCharacterSortOrder order,
                                               int64_t selectId) {
    _sortOrder = order;
    setBattleCharacterList(list, selectId);
    _tableView->reloadData();
}

void BattleCharacterListTable::setBattleCharacterList(const List& list, int64_t selectId) {
    _list = list;
    _isSelected.assign(_list.size(), false);
    _current = _list.empty() ? nullptr : _list.front();
    // An id of 0 matches the first fighter, which is then selected. An unknown id marks nothing,
    // yet _current stays on the first fighter; with an empty list it is null.
    const auto selected = std::find_if(_list.begin(), _list.end(), [selectId](const BattleCharacter* each) {
        return selectId == 0 || each->userBattleCharacterId == selectId;
    });
    if (selected == _list.end()) return;
    _current = *selected;
    _isSelected[selected - _list.begin()] = true;
}

void BattleCharacterListTable::updateTableView(int index, bool selected, bool keepOthers) {
    if (!keepOthers) _isSelected.assign(_list.size(), false);
    // An index outside the list is ignored, so -1 without keepOthers simply clears the selection.
    if (index >= 0 && index < int(_list.size())) _isSelected[index] = selected;
    // Rows are updated one by one instead of reloading the table, since clearing the other marks
    // may affect any of them.
    for (int row = 0; row < numberOfCellsInTableView(_tableView); ++row) _tableView->updateCellAtIndex(row);
}

void BattleCharacterListTable::setSellMode(bool on) {
    _isSellMode = on;
    // In sell mode the marks come from sellList, so the normal selection is dropped and does not
    // return when the mode ends.
    if (on) _isSelected.assign(_list.size(), false);
    _tableView->reloadData();
}

ThumbnailBattleCharacterSmallDeck* BattleCharacterListTable::getThumbnail(int row) const {
    const TableCell* const cell = _tableView->cellAtIndex(row);
    // Gives the first thumbnail of the row, the one tagged 0. It is null while the table has no
    // cell for that row.
    return cell ? static_cast<ThumbnailBattleCharacterSmallDeck*>(cell->getChildByTag(0)) : nullptr;
}

Size BattleCharacterListTable::cellSizeForTable(TableView*) { return {_width, ROW_HEIGHT}; }

TableCell* BattleCharacterListTable::tableCellAtIndex(TableView* table, int row) {
    TableCell* cell = table->dequeueCell();
    if (!cell) cell = TableCell::create();
    // Shares the space left over between both sides: a width of 320 with 4 columns leaves 20, so
    // 10 on each side, and the first centre lies at 47.5.
    const float margin = (_width - float(_columns) * COLUMN_WIDTH) / 2;
    for (int column = 0; column < _columns; ++column) {
        // Each thumbnail carries its column as its tag, so a reused cell finds its own again and
        // makes no second set.
        auto* thumbnail = static_cast<ThumbnailBattleCharacterSmallDeck*>(cell->getChildByTag(column));
        if (!thumbnail) {
            thumbnail = ThumbnailBattleCharacterSmallDeck::createFromCCB();
            thumbnail->setPosition({margin + (float(column) + 0.5f) * COLUMN_WIDTH, THUMBNAIL_Y});
            cell->addChild(thumbnail, 0, column);
        }
        const int index = row * _columns + column;
        // The last row may be partly empty. With 10 fighters in 4 columns, row 2 shows indexes 8
        // and 9 and hides the other two; those must not reach fill, which reads the list without a
        // check.
        thumbnail->setVisible(index < int(_list.size()));
        if (thumbnail->isVisible()) fill(thumbnail, index);
    }
    return cell;
}

void BattleCharacterListTable::fill(ThumbnailBattleCharacterSmallDeck* thumbnail, int index) {
    BattleCharacter* const fighter = _list[index];
    const int64_t id = fighter->userBattleCharacterId;
    thumbnail->setCharacter(fighter);
    thumbnail->setSelected(_isSellMode ? std::count(sellList.begin(), sellList.end(), id) > 0 : bool(_isSelected[index]),
                           _isSellMode);

    ThumbnailBattleCharacterSmallDecoration* const face = thumbnail->getThumbnail();
    face->setVisibilityBySortOrder(_sortOrder);
    face->setLeader(fighter == player().getBattleLeader());
    // Set anew at every fill, because a reused thumbnail would otherwise report the fighter it
    // showed before. The tap changes no mark itself.
    face->_tapCallback = [this, fighter, index, id](const BattleCharacter*) {
        _current = fighter;
        call(selectionCallback, index, id);
    };
    face->_longTapCallback = [this, fighter](const BattleCharacter*) {
        // openDetail passes on _current, so it must be set first. selectionCallback is not called
        // for a long tap.
        _current = fighter;
        openDetail();
    };
    if (!themeEvent) return;
    const float bonus = fighter->findEventBonusValueByEventId(themeEvent->event->eventId);
    if (bonus > 0) face->setThemeEventBonus(themeEvent, bonus);
    // Set in both cases, as a reused thumbnail may still show the bonus of another fighter.
    face->setVisibleEventNode(bonus > 0);
}

void BattleCharacterListTable::openDetail() const {
    auto* const argument = scene::createArgument<scene::BattleCharacterDetailArgument>();
    argument->battleCharacter = _current;
    // An owner id above 0 opens the detail for viewing only.
    argument->isViewOnly = ownerUserId > 0;
    scene::Manager::getInstance()->pushScene("BattleCharacterDetail", argument);
}

}  // namespace talvek::parts
