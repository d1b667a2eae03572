/*
 * Fills a small popup with one button from a master character. `init` loads the layout whose
 * members `setCharacter` writes to, so it has to succeed first.
 */
#include "app/parts/character/PopupCheckProduceCharacter.h"

#include "app/parts/thumbnail/ThumbnailEventCharacter.h"

namespace talvek::parts {

bool PopupCheckProduceCharacter::init() {
    if (!PopupFrame::init(PopupType::Small, ButtonNum::One, "ccbi/parts/popup/PopupCheckProduceCharacter.ccbi")) return false;
    setTitle("캐릭터 정보");
    setButton(ButtonType::Center, ButtonSprite::Close);
    setButtonColor(ButtonType::Center, ButtonColor::Negative);
    return true;
}

void PopupCheckProduceCharacter::setCharacter(const parameter::master::Character* character, int rarity) {
    auto* const thumbnail = content()->getVariableAs<ThumbnailEventCharacter*>("_icon");
    if (!ASSERTED(character) || !ASSERTED(thumbnail)) return;
    thumbnail->setCharacter(character);
    thumbnail->setMaskVisible(false, "");
    // It stands beside the card.
    if (SceneNode* const name = thumbnail->getVariable("_name")) name->setVisible(false);
    // This must follow the thumbnail's `setCharacter`, whose rarity stays in place when 0 is
    // passed.
    if (rarity != 0) thumbnail->setRarity(rarity);
    content()->setLabelText("_name", character->name);
    // A character may lack an element or a style; the layout's own image or text then stays as it
    // is.
    if (character->element) content()->setSpriteTexture("_element", character->element->imagePath);
    if (character->style) content()->setLabelText("_type", character->style->name);
}

}  // namespace talvek::parts
