/*
 * Holds the thumbnails of one page and passes their taps on with the slot number. init() requires
 * every thumbnail to be there, which is why the other methods use getThumbnail() without a check.
 * Slots are filled at once or deferred, from a user's character or from a master, and the master
 * versions end as silhouettes.
 */
#include "app/parts/character/ProduceCharacterPageViewCell.h"

#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {

void makeSilhouette(ThumbnailEventCharacter* thumbnail) {
    thumbnail->setBlackCharacter();
    thumbnail->setMaskVisible(true, "");
}

}  // namespace

bool ProduceCharacterPageViewCell::init() {
    if (!BuilderPart::init("ccbi/parts/PartsProduceCharacterPageViewCell.ccbi")) return false;
    for (int slot = 0; slot < THUMBNAIL_COUNT; ++slot) {
        auto* const thumbnail = getThumbnail(slot);
        if (!ASSERTED(thumbnail)) return false;
        // The member is read when the tap comes, so the owner may set thumbnailTapCallback after
        // init().
        thumbnail->_tapCallback = [this, slot](auto* tapped, const Vec2&) { call(thumbnailTapCallback, tapped, slot); };
        thumbnail->_longTapCallback = [this, slot](auto* held, const Vec2&) { call(thumbnailLongTapCallback, held, slot); };
    }
    return true;
}

ThumbnailEventCharacter* ProduceCharacterPageViewCell::getThumbnail(int slot) const {
    // Slots 0 to 7 are the members "thumbnail1" to "thumbnail8". A slot outside that range finds
    // no member.
    return layout()->getVariableAs<ThumbnailEventCharacter*>(format("thumbnail%d", slot + 1).c_str());
}

void ProduceCharacterPageViewCell::setThumbnail(const ProduceCharacterLook& look, int slot) { look.showOn(getThumbnail(slot)); }

// Sets only the character. Unlike the version with a look, it does not bring back a hidden slot,
// for which there is showThumbnail().
void ProduceCharacterPageViewCell::setThumbnail(const parameter::user::ProduceCharacter* character, int slot) {
    getThumbnail(slot)->setUserCharacter(character);
}

void ProduceCharacterPageViewCell::setThumbnail(const parameter::master::Character* character, int slot) {
    getThumbnail(slot)->setCharacter(character);
    // Comes after setCharacter(), as the silhouette is made from the character that is set.
    makeSilhouette(getThumbnail(slot));
}

void ProduceCharacterPageViewCell::setThumbnailDeferred(const parameter::user::ProduceCharacter* character, int slot,
                                                        Filled done) {
    getThumbnail(slot)->setUserCharacterDeferred(character, std::move(done));
}

void ProduceCharacterPageViewCell::setThumbnailDeferred(const parameter::master::Character* character, int slot, Filled done) {
    // The silhouette has to wait for the deferred filling. It is applied before `done`, so the
    // receiver gets a finished thumbnail.
    getThumbnail(slot)->setCharacterDeferred(character, [done = std::move(done)](ThumbnailEventCharacter* thumbnail) {
        makeSilhouette(thumbnail);
        call(done, thumbnail);
    });
}

void ProduceCharacterPageViewCell::showThumbnail(int slot) { getThumbnail(slot)->setVisible(true); }

void ProduceCharacterPageViewCell::hideThumbnail(int slot) { getThumbnail(slot)->setVisible(false); }

}  // namespace talvek::parts
