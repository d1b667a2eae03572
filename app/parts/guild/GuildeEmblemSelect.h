#pragma once

#include <vector>

#include "app/parts/popup/RememberedOrder.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace engine {
class TableView;
}

namespace talvek::parts {

// The characters that can be a guild's emblem. The owner closes it after a choice.
class GuildeEmblemSelect : public PopupFrame {
public:
    bool init() override;

    std::function<void(int iconType, int iconId)> _resultCallback;

private:
    SceneNode* fillRow(int row, SceneNode* used);
    SceneNode* createRow();
    void sort();

    std::vector<const parameter::master::Character*> _characters;
    CharacterOrder _order{parameter::user::EventCharacterSortOrder::Character, parameter::user::SortDir::Ascending};
    TableView* _table = nullptr;
};

}  // namespace talvek::parts
