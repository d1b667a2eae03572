#pragma once

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parameter::master {
class Item;
}

namespace talvek::parts {

// Tells what an item is: its picture, name and description.
class PopupItemInfo : public PopupFrame {
public:
    using Item = parameter::master::Item;

    static PopupItemInfo* createWithParam(const Item* item);
    bool init() override;
    void setParameter(const Item* item);
    const Item* getItem() const { return _item; }

private:
    const Item* _item = nullptr;
};

}  // namespace talvek::parts
