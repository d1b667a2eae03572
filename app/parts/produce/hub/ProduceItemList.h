#pragma once

#include <vector>

#include "app/parts/popup/base/PopupFrame.h"
#include "engine/layout/NodeLoadedListener.h"

namespace talvek::parameter::master {
class Item;
}

namespace talvek::parameter::user {
class Item;
}

namespace talvek::parts {

class ThumbnailItem;

// One of the player's items with its count. The record must outlive it.
class ProduceItemCell : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "ProduceItemCell";

    static ProduceItemCell* create();

    std::function<void(ProduceItemCell* cell)> _tapCallback;

    void setItem(const parameter::user::Item* item);
    const parameter::user::Item* getItem() const { return _item; }

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    const parameter::user::Item* _item = nullptr;
};

// Up to twelve of the player's items, whose records must outlive it. A tap explains one, unless the owner has other plans.
class ProduceItemList : public PopupFrame {
public:
    enum BtnType { OK, CLOSE };

    static ProduceItemList* create() { return make<ProduceItemList>(); }
    bool init() override;

    std::function<void(ThumbnailItem*thumbnail)> _itemTapCallback, _itemLongTapCallback;
    // In place of closing.
    std::function<void(ProduceItemList* popup)> _buttonCallback;

    void setItemList(const std::vector<parameter::user::Item>& items);
    static void openSelectedItem(const parameter::user::Item* item);
    void setCheckIcon(const parameter::master::Item* item);
    void removeSelectedItem() { setCheckIcon(nullptr); }
    ThumbnailItem* getSelectedThumbnail() const { return _selected; }
    // For all items of this one's category.
    void setMaskVisibleByItem(const parameter::master::Item* item, bool visible);
    void setBtnType(BtnType type);

private:
    std::vector<ThumbnailItem*> _thumbnails;
    ThumbnailItem* _selected = nullptr;
};

}  // namespace talvek::parts
