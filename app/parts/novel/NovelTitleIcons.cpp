/*
 * Puts a character into the thumbnail found in the banner's layout, where it takes no touches.
 * init has to succeed before either setter is called, as both use _thumbnail without testing it.
 */
#include "app/parts/novel/NovelTitleIcons.h"

#include "app/parameter/user/ProduceCharacter.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "lib/Assert.h"

namespace talvek::parts {

bool NovelTitleCharacterThumbnail::init() {
    if (!BuilderPart::init("ccbi/parts/novel/animation/TitleBannerCharacterThumbnail.ccbi")) return false;
    _thumbnail = layout()->getVariableAs<ThumbnailEventCharacter*>("_thumbnail");
    if (!ASSERTED(_thumbnail)) return false;
    _thumbnail->_isTouchEnabled = false;
    return true;
}

void NovelTitleCharacterThumbnail::setUserCharacter(const parameter::user::ProduceCharacter* character) {
    // A null character leaves the thumbnail as it was.
    if (!ASSERTED(character)) return;
    setCharacter(character->master);
    _thumbnail->setRarity(character->rarityType);
}

void NovelTitleCharacterThumbnail::setCharacter(const parameter::master::Character* character) {
    _thumbnail->setCharacter(character);
}

}  // namespace talvek::parts
