/*
 * Loads a layout and puts a picture in the middle of its icon holder; without the holder or the
 * picture nothing is added.
 */
#include "app/parts/common/PossessionMoney.h"

#include "engine/draw/Sprite.h"

namespace talvek::parts {

bool PossessionMoney::init() { return BuilderPart::init("ccbi/parts/common/PossesionMoney.ccbi"); }

void PossessionMoney::setItemIconTexture(const std::string& path) {
    SceneNode* const holder = layout()->getVariable("_iconNode");
    Sprite* const icon = Sprite::create(path);
    if (!holder || !icon) return;
    icon->setPosition(Vec2(holder->getContentSize()) / 2);
    holder->addChild(icon);
}

}  // namespace talvek::parts
