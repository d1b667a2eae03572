/*
 * Adds the number of price items held and the character's picture to a gacha row. The base class
 * sets title, price and buttons first, and the picture needs a character that the rules know.
 */
#include "app/parts/gacha/CellGachaCharacter.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "lib/Assert.h"

namespace talvek::parts {

void CellGachaCharacter::setGacha(const OtherGacha* gacha) {
    if (!ASSERTED(gacha)) return;
    CellItemGacha::setGacha(gacha);
    layout()->setLabelText("_itemNum", "x%d", heldCount(gacha));
    auto* const thumbnail = layout()->getVariableAs<ThumbnailEventCharacter*>("_thumbnail");
    const auto* const character = rules().findCharacterById(gacha->characterId);
    if (thumbnail && character) thumbnail->setCharacter(character);
}

}  // namespace talvek::parts
