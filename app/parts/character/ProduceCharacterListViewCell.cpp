/*
 * Wraps a layout of thumbnails as a list row and reports taps by slot. The list fills or hides
 * each slot, since a row may be only partly used.
 */
#include "app/parts/character/ProduceCharacterListViewCell.h"

#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"

namespace talvek::parts {

bool ProduceCharacterListViewCell::init() {
    if (!Widget::init()) return false;
    _layout = BuilderNode::createFromFile("ccbi/parts/ProduceCharacterListViewCell.ccbi");
    if (!ASSERTED(_layout)) return false;
    addChild(_layout);
    // The row takes the size of its layout, which the list needs to place it.
    setContentSize(_layout->getContentSize());
    return true;
}

ThumbnailEventCharacter* ProduceCharacterListViewCell::getThumbnail(int slot) const {
    // Slot 0 is the member "thumbnail1". Callers check the result for null.
    return _layout->getVariableAs<ThumbnailEventCharacter*>(format("thumbnail%d", slot + 1).c_str());
}

void ProduceCharacterListViewCell::setThumbnail(const ProduceCharacterLook& look, int slot) {
    auto* const thumbnail = getThumbnail(slot);
    if (thumbnail) look.showOn(thumbnail, [this, slot] { call(thumbnailTapCallback, slot); });
}

void ProduceCharacterListViewCell::hideThumbnail(int slot) {
    if (auto* const thumbnail = getThumbnail(slot)) thumbnail->setVisible(false);
}

}  // namespace talvek::parts
