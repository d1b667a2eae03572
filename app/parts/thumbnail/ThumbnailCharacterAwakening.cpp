/*
 * Fills a thumbnail from a CharacterAwaken row and reports taps on it with that row. setParameter
 * picks one of two looks: a row bound to a character shows that character's picture, stars and an
 * effect icon, any other row just its item's picture. Both remember the row in _awaken, which a
 * tap hands to _tapCallback.
 */
#include "app/parts/thumbnail/ThumbnailCharacterAwakening.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/common/RareStarSix.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

ThumbnailCharacterAwakening* ThumbnailCharacterAwakening::create() {
    return dynamic_cast<ThumbnailCharacterAwakening*>(createFromFile("ccbi/parts/thumbnail/ThumbnailCharacterAwakening.ccbi"));
}

void ThumbnailCharacterAwakening::setParameter(const CharacterAwaken* awaken) {
    if (!ASSERTED(awaken)) return;
    if (awaken->awakenLimitCharacterId)
        setCharacterParameter(awaken);
    else
        setBasicParameter(awaken);
}

void ThumbnailCharacterAwakening::setCharacterParameter(const CharacterAwaken* awaken) {
    _awaken = awaken;
    // Shown explicitly, because setBasicParameter may have hidden them on the same thumbnail.
    showMembers(this, true, {"_itemIcon", "_rareStar"});
    setSpriteTexture("_itemIcon", gui::util::getAwakeningIconPath(awaken->awakenItemEffectType));
    const auto* const character = rules().findCharacterById(awaken->awakenLimitCharacterId);
    // If the character isn't found, the stars and the picture stay as they were.
    if (!ASSERTED(character)) return;
    if (auto* const stars = getVariableAs<RareStarSix*>("_rareStar")) stars->setRarity(character->rarityType, false);
    setSpriteTexture("_awakenIcon", character->btnImagePath);
}

void ThumbnailCharacterAwakening::setBasicParameter(const CharacterAwaken* awaken) {
    _awaken = awaken;
    showMembers(this, false, {"_itemIcon", "_rareStar"});
    const auto* const item = rules().findItemById(awaken->itemId);
    if (ASSERTED(item)) setSpriteTexture("_awakenIcon", item->getImagePath());
}

void ThumbnailCharacterAwakening::thumbnailTapEvent(RefCounted*, const Vec2&, TapCase tapCase) {
    if (!_tapCallback || tapCase == LONG_TAP) return;
    // The scale is taken at each press, so the animation is based on the size the thumbnail has at
    // that moment.
    if (tapCase == PRESS) _savedScale = getScale();
    animatePress(this, _savedScale, tapCase);
    if (tapCase == TAP) _tapCallback(_awaken);
}

}  // namespace talvek::parts
