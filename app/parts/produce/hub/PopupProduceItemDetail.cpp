/*
 * Builds a small popup with one close button and fills it with an item's thumbnail, name and
 * description; init has to succeed before setItem, which writes into the content it loads.
 */
#include "app/parts/produce/hub/PopupProduceItemDetail.h"

#include "app/parts/thumbnail/ThumbnailItem.h"
#include "engine/text/Label.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

bool PopupProduceItemDetail::init() {
    if (!PopupFrame::init(PopupType::Small, ButtonNum::One, "ccbi/parts/popup/PopupProduceItemDetail.ccbi")) return false;
    setTitle("아이템 상세설명");
    setButton(ButtonType::Center, ButtonSprite::Close);
    setButtonColor(ButtonType::Center, ButtonColor::Negative);
    for (const char* member : {"_itemName", "_itemDetail"}) {
        if (auto* const label = content()->getVariableAs<Label*>(member)) setBlackOutLine(label, 2);
    }
    return true;
}

void PopupProduceItemDetail::setItem(const parameter::user::Item* item) {
    // The item is checked before its master is read; if either is null, the texts stay as they
    // were.
    if (!ASSERTED(item) || !ASSERTED(item->master)) return;
    if (auto* const thumbnail = content()->getVariableAs<ThumbnailItem*>("_item")) {
        thumbnail->setThumbnailItem(item);
        showMembers(thumbnail, false, {"_num"});
    }
    content()->setLabelText("_itemName", item->master->name);
    content()->setLabelText("_itemDetail", item->master->comment);
}

}  // namespace talvek::parts
