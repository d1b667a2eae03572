#pragma once

#include <functional>

#include "lib/cc/TableViewLambda.h"

namespace talvek {

// A grid of items of one size that scrolls. Configure it, then add it to its parent: without a size of its own it takes
// the parent's.
class CollectionView : public SceneNode {
public:
    // The way it scrolls.
    enum class Direction { Vertical, Horizontal };

    static CollectionView* create();

    // Makes the item's node when given null, else changes the given one, which showed another item. The last row is
    // always full: indices past the last item are asked for too and should give a hidden node.
    std::function<SceneNode*(int index, SceneNode* used)> onItemAtIndex;

    // These count from the next `reloadData` on.
    void setNumberOfItems(int count) { _numberOfItems = count; }
    // In a column of a horizontal view.
    void setNumberOfItemsInRow(int count) { _numberOfItemsInRow = count; }
    void setItemSize(const Size& size) { _itemSize = size; }
    void setDirection(Direction direction) { _direction = direction; }
    void reloadData();

    void onEnter() override;
    // Null before the view first enters the scene.
    TableViewEasyLambda* _tableView = nullptr;

private:
    SceneNode* rowAtIndex(int row, SceneNode* used);
    SceneNode* itemNodeAtIndex(int first, int slot, SceneNode* row);

    int _numberOfItems = 0;
    int _numberOfItemsInRow = 1;
    int _numberOfRows = 0;
    Size _cellSize, _itemSize;
    Direction _direction = Direction::Vertical;
};

}  // namespace talvek
