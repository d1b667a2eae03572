#pragma once

#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/quest/drop/QuestDrops.h"
#include "engine/widget/TableView.h"

namespace talvek::parts {

class ButtonMissionSwitch;
class ThumbnailCharacterAwakening;

// Base of the drop popups that have a second tab with the area's awakening fragments, five to a row.
class TabbedDropPopup : public PopupFrame, public TableDataSource {
public:
    enum class Type { Item, Awaken };
    void changeType(Type type);
    Type getType() const { return _type; }

    int numberOfCellsInTableView(TableView* table) override;
    Size cellSizeForTable(TableView* table) override;
    TableCell* tableCellAtIndex(TableView* table, int row) override;

protected:
    struct Look {
        PopupType frame;
        const char* layoutFile;
        // Of the first tab.
        const char* selectedCaption;
        const char* unselectedCaption;
        // Between rows of fragments.
        float rowGap;
    };
    // Without fragments there are no tabs.
    bool initTabs(const Look& look, quest_drops::Fragments fragments);
    void addAwakeningTable();
    // Until the popup has closed.
    void hideChat();
    void didClose() override;

private:
    ButtonMissionSwitch* bindTab(const char* member, Type type);
    ThumbnailCharacterAwakening* thumbnailIn(TableCell* cell, int column);

    Look _look{};
    Type _type = Type::Item;
    quest_drops::Fragments _fragments;
    ButtonMissionSwitch *_itemButton = nullptr, *_awakenButton = nullptr;
    SceneNode* _scrollLayer = nullptr;
    bool _hidesChat = false;
};

}  // namespace talvek::parts
