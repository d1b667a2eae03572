/*
 * Lays cells out in rows of a vertical list and turns a tap on a row into the reading of one cell.
 * A subclass calls initShelf first, then hands its cells to setCells, which builds the rows and
 * refreshes the cells. On a tap, select asks the row's cells which was touched and passes it to
 * read. The _isReading flag carries over to the next onEnter, where it causes one fill.
 */
#include "app/parts/comic/PopupComicShelf.h"

#include <algorithm>
#include <utility>

#include "app/parts/ButtonReturn.h"
#include "app/parts/comic/ComicCells.h"
#include "app/parts/common/EmptyText.h"
#include "app/parts/common/ListRows.h"
#include "engine/widget/Widget.h"
#include "lib/Assert.h"
#include "lib/cc/CustomListView.h"

namespace talvek::parts {

namespace {

constexpr float MARGIN = 8;
constexpr float SCROLL_SECONDS = 0.1f;

}  // namespace

// A row, with equal gaps between its places.
class PopupComicShelf::ListItem : public Widget {
public:
    bool init(float width, const Size& cellSize) {
        if (!Widget::init()) return false;
        // At least one place, even if the cell is wider than the row. Otherwise a width of 640
        // with cells of 200 gives three places.
        _places = std::max(int(width / cellSize.width), 1);
        // There is one gap more than places, as both edges get one: (640 - 600) / 4 = 10.
        _gap = (width - _places * cellSize.width) / (_places + 1);
        setContentSize({width, cellSize.height});
        setTouchEnabled(true);
        return true;
    }
    bool isFull() const { return int(cells.size()) >= _places; }
    void add(CellComic* cell) {
        // Counts the cells before this one is added. With a gap of 10 and a width of 200 they
        // stand at 10, 220 and 430.
        cell->setPosition(_gap + cells.size() * (_gap + cell->getContentSize().width), 0);
        addChild(cell);
        cells.push_back(cell);
    }

    std::vector<CellComic*> cells;

private:
    using Widget::init;
    int _places = 1;
    float _gap = 0;
};

bool PopupComicShelf::initShelf(const std::string& layoutFile) {
    if (!initWithCCBNode(layoutFile, false)) return false;
    const SceneNode* const container = layout()->getVariable("_container");
    auto* const returnButton = layout()->getVariableAs<ButtonReturn*>("_returnButton");
    if (!ASSERTED(container && returnButton)) return false;
    returnButton->returnCallback = [this] { close(); };
    _listView = CustomListView::create();
    _listView->setGravity(ListView::Gravity::Top);
    _listView->setPosition(container->getPosition());
    _listView->setViewSize(container->getContentSize());
    _listView->setItemMargin(MARGIN);
    _listView->onItemSelected = [this](ListView*, int row) { select(row); };
    container->getParent()->addChild(_listView);
    return true;
}

void PopupComicShelf::setCells(const std::vector<CellComic*>& cells) {
    _listView->removeAllItems();
    setEmptyText(_listView, "아직 읽을 수 있는 만화가 없습니다.");
    if (!cells.empty()) addHolder(_listView, {0, MARGIN});
    ListItem* row = nullptr;
    for (CellComic* const cell : cells) {
        if (!row || row->isFull()) {
            // The cell that opens a row sets its height and number of places, so cells should be
            // of one size.
            row = make<ListItem>(_listView->getViewSize().width, cell->getContentSize());
            _listView->pushBackCustomItem(row);
        }
        row->add(cell);
    }
    updateAllCells();
    // scrollTo may follow at once and reads the rows' positions, so they have to be worked out
    // now.
    _listView->forceLayout();
}

void PopupComicShelf::updateAllCells() {
    // The list also holds the spacer at its top, which the cast skips.
    for (const auto& item : _listView->items())
        if (const auto* const row = dynamic_cast<ListItem*>(item.get()))
            for (CellComic* const cell : row->cells) cell->refresh();
}

void PopupComicShelf::scrollTo(const CellComic* cell) {
    if (!cell) return _listView->scrollToPercent(100, SCROLL_SECONDS);
    const float hidden = _listView->getContainer()->getContentSize().height - _listView->getViewSize().height;
    // Heights grow upwards, so this is how far the row lies above the last one; for the last row
    // itself it is 0.
    const float aboveLastRow = cell->getParent()->getPositionY() - _listView->items().back()->getPositionY();
    // With 600 hidden and the row 450 above the last, it scrolls to 25 percent, which brings the
    // row to the top. If the row is in view without scrolling, nothing moves; the test also keeps
    // the divisor above zero.
    if (hidden > aboveLastRow) _listView->scrollToPercent((hidden - aboveLastRow) / hidden * 100, SCROLL_SECONDS);
}

void PopupComicShelf::select(int index) {
    const auto* const row = dynamic_cast<ListItem*>(_listView->item(index));
    if (!row || !isVisible()) return;
    const auto cell =
        std::find_if(row->cells.begin(), row->cells.end(), [](const CellComic* each) { return each->isSelected(); });
    // A tap on a gap or on a cover that can't be selected finds no cell and ends here.
    if (cell == row->cells.end() || !(*cell)->getComic()) return;
    // Set before read, which brings in another scene; the next onEnter then knows why the player
    // was away.
    _isReading = true;
    read(**cell);
}

void PopupComicShelf::onEnter() {
    PopupBase::onEnter();
    // Reading the flag also clears it, so entering for any other reason keeps the rows.
    if (std::exchange(_isReading, false)) fill();
}

}  // namespace talvek::parts
