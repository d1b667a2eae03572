#pragma once

#include <vector>

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parameter::master {
class Character;
class CharacterAwaken;
class Item;
}  // namespace talvek::parameter::master
namespace talvek::parameter::user {
class Item;
}

namespace talvek::parts {

// A slot of the awakening: an item, how many of it the player holds, and how many he is about to use.
class CellAwakeningItem : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "CellAwakeningItem";

    // One that he doesn't hold.
    void setParameter(const parameter::master::Item* item) { updateView(*item, 0); }
    void setParameter(const parameter::user::Item* stack);
    void setConsumeCount(int count);

private:
    void updateView(const parameter::master::Item& item, int count);

    int _possessedCount = 0;
};

// An awakening item in the list of them. A tap tells more.
class CellAwakenFragmentInventory : public BuilderPart {
public:
    bool init() override;
    void setParameter(const parameter::master::CharacterAwaken* awaken, int count);

private:
    void showItemInfo() const;

    int _itemId = 0;
};

// All awakening items that the player holds.
class PopupPossessionAwakeningItems : public PopupFrame {
public:
    static PopupPossessionAwakeningItems* create() { return make<PopupPossessionAwakeningItems>(); }
    bool init() override;

private:
    struct Parameter {
        const parameter::master::CharacterAwaken* awaken = nullptr;
        // Null for an item that serves all.
        const parameter::master::Character* character = nullptr;
        int count = 0;
    };
    void sortParameter();
    void addTable(SceneNode* clip);
    SceneNode* fillRow(int row, SceneNode* used) const;

    std::vector<Parameter> _parameters;
};

}  // namespace talvek::parts
