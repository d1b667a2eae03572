#include "app/parts/character/ProduceCharacterListViewCell.h"

#include "engine/base/Text.h"
#include "lib/Assert.h"

namespace talvek::parts {

bool ProduceCharacterListViewCell::init() {
    if (!Widget::init()) return false;
    _layout = BuilderNode::createFromFile("ccbi/parts/ProduceCharacterListViewCell.ccbi");
    if (!ASSERTED(_layout)) return false;
    addChild(_layout);
    setContentSize(_layout->getContentSize());
    return true;
}

SceneNode* ProduceCharacterListViewCell::getThumbnail(int slot) const {
    return _layout->getVariable(format("thumbnail%d", slot + 1).c_str());
}

void ProduceCharacterListViewCell::setThumbnail(const ProduceCharacterLook& look, int slot) {
    SceneNode* const thumbnail = getThumbnail(slot);
    if (!thumbnail) return;
    thumbnail->setVisible(true);
    call(
        ProduceCharacterLook::s_show, thumbnail, look, [this, slot] { call(thumbnailTapCallback, slot); }, nullptr);
}

void ProduceCharacterListViewCell::hideThumbnail(int slot) {
    if (SceneNode* const thumbnail = getThumbnail(slot)) thumbnail->setVisible(false);
}

}  // namespace talvek::parts
