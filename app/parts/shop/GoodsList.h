#pragma once

#include <functional>
#include <list>
#include <memory>
#include "app/api/shop/ApiShop.h"
#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace engine {
class Widget;
}

namespace talvek {
class CustomListView;
}

namespace talvek::parts {

class CellShopBase;

// The goods of one tab of the shop. What the player may not pay is left out.
class GoodsList : public SceneNode {
public:
    using Entries = std::list<std::unique_ptr<api::ShopInfoResponse>>;
    using Callback = std::function<void(const api::ShopInfoResponse* entry)>;

    // It fills the container.
    static GoodsList* create(SceneNode* container, const Callback& onCellTouched) {
        return make<GoodsList>(container, onCellTouched);
    }
    bool init(SceneNode* container, const Callback& onCellTouched);
    using SceneNode::init;

    // The entries stay the caller's, for as long as they are shown.
    void setParameter(const Entries& entries);
    void setContainerHeight(float height);

private:
    void fillCell(CellShopBase* cell, const api::ShopInfoResponse& entry);
    void setNoticeItem();

    CustomListView* _listView = nullptr;
    Callback _onCellTouched;
};

}  // namespace talvek::parts
