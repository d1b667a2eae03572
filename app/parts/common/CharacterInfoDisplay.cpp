/*
 * Fills a small layout with what the master data says of one character, each value going to a
 * layout member found by its name.
 */
#include "app/parts/common/CharacterInfoDisplay.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "lib/Assert.h"

namespace talvek::parts {

// A null character leaves the plate and `getCharacter` as they were.
void CharacterInfoDisplay::setCharacter(const parameter::master::Character* character) {
    if (!ASSERTED(character)) return;
    _character = character;
    setSpriteTexture("_element", gui::util::getElementIconPath(character));
    setSpriteTexture("_spriteBg", gui::util::getElementHeadlinePath(gui::util::HEADLINE_360, character));
    setLabelText("_name", character->name);
    // Set without a style too, so that a plate used again doesn't keep the one of the character
    // before.
    setLabelText("_styleName", character->style ? character->style->name : std::string());
    const auto* const training = rules().findTrainingById(character->trainingId);
    setLabelText("_training", training ? std::string(training->getName()) : std::string("-"));
    if (auto* const thumbnail = getVariableAs<ThumbnailEventCharacter*>("_thumbEventCharacter")) {
        thumbnail->setCharacter(character);
        thumbnail->_isTouchEnabled = false;
    }
}

}  // namespace talvek::parts
