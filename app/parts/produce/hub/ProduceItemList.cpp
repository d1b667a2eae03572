/*
 * Shows the player's items, either as a single cell or as a popup with a fixed grid of thumbnails.
 * The popup collects its thumbnails once in `init`, and the later calls fill, tick or mask those
 * same ones, so items must be set before a tick or mask can find them. Taps go to the owner's
 * callback if there is one, and otherwise open the item's detail popup.
 */
#include "app/parts/produce/hub/ProduceItemList.h"

#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/ControlButton.h"
#include "app/parts/produce/hub/PopupProduceItemDetail.h"
#include "app/parts/thumbnail/ThumbnailItem.h"
#include "engine/base/Text.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace master = parameter::master;
namespace user = parameter::user;

namespace {

constexpr int THUMBNAIL_COUNT = 12;
constexpr int HIGHEST_GROUND_RARITY = 3;

void tapItem(const std::function<void(ThumbnailItem*)>& callback, ThumbnailItem* thumbnail) {
    callback ? call(callback, thumbnail) : ProduceItemList::openSelectedItem(thumbnail->getUserItem());
}

}  // namespace

ProduceItemCell* ProduceItemCell::create() {
    return dynamic_cast<ProduceItemCell*>(createFromFile("ccbi/parts/produce/PartsProduceItemCell.ccbi"));
}

void ProduceItemCell::onNodeLoaded(SceneNode*, NodeLoader*) {
    // Count and picture stay hidden until `setItem` has filled them.
    showMembers(this, false, {"_itemNum", "_itemSprite"});
    setHandler("_bg", [this] { call(_tapCallback, this); });
}

void ProduceItemCell::setItem(const user::Item* item) {
    if (!ASSERTED(item && item->master)) return;
    _item = item;
    // A single item shows no number; three show ×3.
    setLabelText("_itemNum", item->count == 1 ? "" : format("×%d", item->count));
    // A rarity above the highest one with a ground leaves the button's background as it was.
    if (const int rarity = item->master->rarityType; rarity <= HIGHEST_GROUND_RARITY)
        getVariableAs<ControlButton*>("_bg")->setBackground(format("2d/loginbonus/loginbonus_thumbnail_%d.png", rarity));
    setSpriteTexture("_itemSprite", item->master->getImagePath());
    showMembers(this, true, {"_itemNum", "_itemSprite"});
}

bool ProduceItemList::init() {
    if (!PopupFrame::init(PopupType::Medium, ButtonNum::One, "ccbi/parts/produce/ProduceItemList.ccbi")) return false;
    setTitle("보유 아이템");
    for (int number = 1; number <= THUMBNAIL_COUNT; ++number) {
        auto* const thumbnail = content()->getVariableAs<ThumbnailItem*>(format("_item%d", number).c_str());
        if (!ASSERTED(thumbnail)) return false;
        thumbnail->setTapCallback([this](ThumbnailItem* tapped) { tapItem(_itemTapCallback, tapped); });
        thumbnail->setLongTapCallback([this](ThumbnailItem* tapped) { tapItem(_itemLongTapCallback, tapped); });
        _thumbnails.push_back(thumbnail);
    }
    setBtnType(CLOSE);
    // The callback is looked up at the tap, so the owner may set it after `init`.
    setButtonCallback(ButtonType::Center, [this](PopupFrame*) { _buttonCallback ? call(_buttonCallback, this) : close(); });
    return true;
}

void ProduceItemList::setItemList(const std::vector<user::Item>& items) {
    // Runs over the thumbnails, not the items: with five items, seven thumbnails are emptied, and
    // a thirteenth item is not shown. The thumbnails are given addresses inside `items`, so the
    // vector must not be a temporary or be resized while they are in use.
    for (size_t i = 0; i < _thumbnails.size(); ++i) {
        if (i < items.size())
            _thumbnails[i]->setThumbnailItem(&items[i]);
        else
            _thumbnails[i]->removeItem();
    }
}

void ProduceItemList::openSelectedItem(const user::Item* item) {
    // A tapped thumbnail may be empty and have no item.
    if (!item) return;
    auto* const popup = make<PopupProduceItemDetail>();
    popup->setItem(item);
    popup->open();
}

void ProduceItemList::setCheckIcon(const master::Item* item) {
    // Cleared first, so null or an item that is not in the list ends with nothing selected and no
    // tick left.
    _selected = nullptr;
    for (ThumbnailItem* const thumbnail : _thumbnails) {
        // Without this, null would match the empty thumbnails and tick them.
        if (!thumbnail->getItem()) continue;
        showMembers(thumbnail, thumbnail->getItem() == item, {"_icon"});
        if (thumbnail->getItem() == item) _selected = thumbnail;
    }
}

// `item` must not be null. Thumbnails of other categories keep the mask they have, so masks for
// several categories add up over calls.
void ProduceItemList::setMaskVisibleByItem(const master::Item* item, bool visible) {
    for (ThumbnailItem* const thumbnail : _thumbnails) {
        const master::Item* const shown = thumbnail->getItem();
        if (shown && shown->effectCategory == item->effectCategory) showMembers(thumbnail, visible, {"_mask"});
    }
}

void ProduceItemList::setBtnType(BtnType type) {
    setButtonColor(ButtonType::Center, type == OK ? ButtonColor::Positive : ButtonColor::Negative);
    setButton(ButtonType::Center, type == OK ? ButtonSprite::Ok : ButtonSprite::Close);
}

}  // namespace talvek::parts
