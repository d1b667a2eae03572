/*
 * Runs the two tabs of a drop popup and supplies the table of fragments on the second. A derived
 * init() calls initTabs() first, which loads the layout, stores the fragments and shows the item
 * tab; addAwakeningTable() then puts a table into the scroll layer with this object as its data
 * source. The table asks back for the number of rows, their size and their cells, and may hand in
 * used cells, so each one is refilled from _fragments. hideChat() and didClose() work as a pair on
 * the shared chat.
 */
#include "app/parts/quest/drop/TabbedDropPopup.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/button/ButtonSwitch.h"
#include "app/parts/chat/Chat.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/thumbnail/ThumbnailCharacterAwakening.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

constexpr auto AWAKEN_CAPTION = "2d/common/09_text/btn/questDrop_text_btn_g_revolution.png";
constexpr int COLUMNS = 5;
constexpr float THUMBNAIL_SIZE = 45, LEFT_MARGIN = 15, COLUMN_GAP = 6;

void showFragment(const parameter::master::CharacterAwaken* fragment) {
    // A fragment is itself an item, so a tap on it opens the item popup; if the tables have no
    // such item, the tap does nothing.
    const auto* const item = rules().findItemById(fragment->itemId);
    if (item) PopupUtil::showItemInfo(*item);
}

}  // namespace

// --- The tabs.

bool TabbedDropPopup::initTabs(const Look& look, quest_drops::Fragments fragments) {
    if (!PopupFrame::init(look.frame, ButtonNum::Close, look.layoutFile)) return false;
    _look = look;
    _fragments = std::move(fragments);
    _scrollLayer = content()->getVariable("_scrollLayer");
    _itemButton = bindTab("_itemButton", Type::Item);
    _awakenButton = bindTab("_awakenButton", Type::Awaken);
    // Must stay ahead of changeType(), which uses both buttons without a check of its own.
    if (!ASSERTED(_scrollLayer && _itemButton && _awakenButton)) return false;
    _awakenButton->setTextImage(AWAKEN_CAPTION);
    showMembers(content(), !_fragments.empty(), {"_nodeSwitch"});
    changeType(Type::Item);
    return true;
}

ButtonMissionSwitch* TabbedDropPopup::bindTab(const char* member, Type type) {
    auto* const button = content()->getVariableAs<ButtonMissionSwitch*>(member);
    // The callback holds a bare `this`, so the button must not be tapped once the popup is gone.
    if (button) button->_callback = [this, type](Control*, Control::EventType) { changeType(type); };
    return button;
}

void TabbedDropPopup::changeType(Type type) {
    _type = type;
    const bool showsItems = type == Type::Item;
    // The item button swaps between two captions, while _awakenButton keeps the one that
    // initTabs() gave it.
    _itemButton->setTextImage(showsItems ? _look.selectedCaption : _look.unselectedCaption);
    _itemButton->setButtonIsSelected(showsItems);
    _awakenButton->setButtonIsSelected(!showsItems);
    showMembers(content(), showsItems, {"_itemContainer"});
    showMembers(content(), !showsItems, {"_awakenContainer"});
}

void TabbedDropPopup::hideChat() {
    _hidesChat = true;
    Chat::getInstance()->setVisible(false);
}

void TabbedDropPopup::didClose() {
    // Only a popup that hid the chat brings it back; others leave it as it is.
    if (_hidesChat) Chat::getInstance()->setVisible(true);
}

// --- The fragments.

void TabbedDropPopup::addAwakeningTable() {
    // Reads the layer's size just once, here, so initTabs() must have succeeded before.
    TableView* const table = TableView::create(this, _scrollLayer->getContentSize());
    table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    table->setBounce(true);
    _scrollLayer->addChild(table);
}

// Rounds up: 11 fragments give (11 + 4) / 5 = 3 rows, 10 give 2 and none give 0.
int TabbedDropPopup::numberOfCellsInTableView(TableView*) { return (int(_fragments.size()) + COLUMNS - 1) / COLUMNS; }

Size TabbedDropPopup::cellSizeForTable(TableView*) {
    return {_scrollLayer->getContentSize().width, THUMBNAIL_SIZE + _look.rowGap};
}

TableCell* TabbedDropPopup::tableCellAtIndex(TableView* table, int row) {
    TableCell* cell = table->dequeueCell();
    if (!cell) cell = TableCell::create();
    for (int column = 0; column < COLUMNS; ++column) {
        ThumbnailCharacterAwakening* const thumbnail = thumbnailIn(cell, column);
        const size_t index = size_t(row * COLUMNS + column);
        // With 11 fragments, row 2 shows index 10 in column 0 and hides the other four columns.
        // They have to be hidden and not just skipped, because a used cell may still carry the
        // fragments of another row.
        thumbnail->setVisible(index < _fragments.size());
        if (index < _fragments.size()) thumbnail->setParameter(_fragments[index]);
    }
    return cell;
}

ThumbnailCharacterAwakening* TabbedDropPopup::thumbnailIn(TableCell* cell, int column) {
    const int tag = column + 1;
    // Tags 1 to 5 find the thumbnails that a used cell already has, so each is made once per cell.
    // What is set below doesn't depend on the row and needs no refresh.
    if (auto* const used = dynamic_cast<ThumbnailCharacterAwakening*>(cell->getChildByTag(tag))) return used;
    auto* const thumbnail = ThumbnailCharacterAwakening::create();
    thumbnail->setTag(tag);
    thumbnail->_touchClipNode = _scrollLayer;
    thumbnail->_tapCallback = showFragment;
    // It is higher than wide, and must not reach into the next row.
    const Size size = thumbnail->getContentSize();
    // The smaller factor wins, so both limits hold. With a row gap of 6, a thumbnail of 90 by 120
    // gets min(45 / 90, 51 / 120) = 0.425 and becomes 38.25 by 51.
    thumbnail->setScale(std::min(THUMBNAIL_SIZE / size.width, (THUMBNAIL_SIZE + _look.rowGap) / size.height));
    // Columns 0, 1 and 4 come to x = 37.5, 88.5 and 241.5, a step of 51.
    thumbnail->setPosition({LEFT_MARGIN + float(column) * (THUMBNAIL_SIZE + COLUMN_GAP) + THUMBNAIL_SIZE / 2,
                            (THUMBNAIL_SIZE + _look.rowGap / 2) / 2});
    cell->addChild(thumbnail);
    return thumbnail;
}

}  // namespace talvek::parts
