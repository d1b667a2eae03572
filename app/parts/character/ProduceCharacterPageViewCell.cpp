#include "app/parts/character/ProduceCharacterPageViewCell.h"

#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "engine/base/Text.h"

namespace talvek::parts {

bool ProduceCharacterPageViewCell::init() { return BuilderPart::init("ccbi/parts/PartsProduceCharacterPageViewCell.ccbi"); }

ThumbnailEventCharacter* ProduceCharacterPageViewCell::getThumbnail(int slot) const {
    return layout()->getVariableAs<ThumbnailEventCharacter*>(format("thumbnail%d", slot + 1).c_str());
}

void ProduceCharacterPageViewCell::setThumbnail(const ProduceCharacterLook& look, int slot) {
    auto* const thumbnail = getThumbnail(slot);
    if (!thumbnail) return;
    look.showOn(
        thumbnail, [this, slot] { call(thumbnailTapCallback, slot); }, [this, slot] { call(thumbnailLongTapCallback, slot); });
}

void ProduceCharacterPageViewCell::hideThumbnail(int slot) {
    if (auto* const thumbnail = getThumbnail(slot)) thumbnail->setVisible(false);
}

}  // namespace talvek::parts
