#pragma once

#include <memory>
#include <vector>

#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace engine {
class TableView;
}

namespace talvek::parts {

// Slides the rows of a list in from the side or out to it, one after the other from the top down. The rows are those that
// a table shows at that moment, or nodes given one by one.
class SlideAnimation {
public:
    static std::shared_ptr<SlideAnimation> create() { return std::make_shared<SlideAnimation>(); }

    // Each row waits beside the screen from now on.
    void setup(SceneNode* cell);
    void setupTable(TableView* table);

    // From where the last slide went, at first from the right.
    void slideIn();
    // The table takes no touches until its rows are back.
    void slideOut(bool toLeft);

    void reloadTableCells();
    // A table's rows go out of sight at once; single ones are forgotten.
    void clear();

private:
    void slide(float x, bool isIn) const;

    WeakPtr<TableView> _table;
    std::vector<RefPtr<SceneNode>> _cells;
    bool _isLeft = false;
};

}  // namespace talvek::parts
