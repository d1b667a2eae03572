#pragma once

#include <string>
#include <vector>

#include "app/parts/popup/base/PopupBase.h"

namespace talvek {
class CustomListView;
}

namespace talvek::parts {

class CellComic;

// What both lists of comics are: cells in rows that scroll. It is filled anew whenever the player comes back from reading.
class PopupComicShelf : public PopupBase {
public:
    void updateAllCells();
    void onEnter() override;

protected:
    bool initShelf(const std::string& layoutFile);
    // In place of those before, as many in a row as there is room for.
    void setCells(const std::vector<CellComic*>& cells);
    // Until the row that holds the cell is in view. Null is the list's end.
    void scrollTo(const CellComic* cell);

    virtual void fill() = 0;
    virtual void read(const CellComic& cell) = 0;

private:
    class ListItem;
    void select(int row);

    CustomListView* _listView = nullptr;
    bool _isReading = false;
};

}  // namespace talvek::parts
