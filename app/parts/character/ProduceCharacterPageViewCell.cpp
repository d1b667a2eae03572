#include "app/parts/character/ProduceCharacterPageViewCell.h"

#include "engine/base/Text.h"

namespace talvek::parts {

ProduceCharacterLook::Show ProduceCharacterLook::s_show;

bool ProduceCharacterPageViewCell::init() { return BuilderPart::init("ccbi/parts/PartsProduceCharacterPageViewCell.ccbi"); }

SceneNode* ProduceCharacterPageViewCell::getThumbnail(int slot) const {
    return layout()->getVariable(format("thumbnail%d", slot + 1).c_str());
}

void ProduceCharacterPageViewCell::setThumbnail(const ProduceCharacterLook& look, int slot) {
    SceneNode* const thumbnail = getThumbnail(slot);
    if (!thumbnail) return;
    thumbnail->setVisible(true);
    call(
        ProduceCharacterLook::s_show, thumbnail, look, [this, slot] { call(thumbnailTapCallback, slot); },
        [this, slot] { call(thumbnailLongTapCallback, slot); });
}

void ProduceCharacterPageViewCell::hideThumbnail(int slot) {
    if (SceneNode* const thumbnail = getThumbnail(slot)) thumbnail->setVisible(false);
}

}  // namespace talvek::parts
