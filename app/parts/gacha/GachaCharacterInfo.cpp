/*
 * Fills a name plate's pictures and labels from one character's master data.
 */
#include "app/parts/gacha/GachaCharacterInfo.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"

namespace talvek::parts {

// The character must not be null. A missing style leaves its label empty, and an unknown training
// shows "-".
void GachaCharacterInfo::setCharacter(const parameter::master::Character* character) {
    setSpriteTexture("_spriteBg", gui::util::getElementHeadlinePath(gui::util::HEADLINE_280, character));
    setSpriteTexture("_spriteElement", gui::util::getElementIconPath(character));
    setLabelText("_labelName", character->name);
    setLabelText("_labelType", character->style ? character->style->name : "");
    const auto* const training = rules().findTrainingById(character->trainingId);
    setLabelText("_labelTraining", training ? training->getName() : "-");
}

}  // namespace talvek::parts
