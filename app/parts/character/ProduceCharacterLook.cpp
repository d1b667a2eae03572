/*
 * Writes a prepared look onto a thumbnail, so that lists and pages show characters alike. The
 * longer overload adds the tap handlers on top.
 */
#include "app/parts/character/ProduceCharacterLook.h"

#include "app/parts/thumbnail/ThumbnailEventCharacter.h"

namespace talvek::parts {

void ProduceCharacterLook::showOn(ThumbnailEventCharacter* thumbnail) const {
    // A reused thumbnail may have been hidden for an empty slot.
    thumbnail->setVisible(true);
    thumbnail->setUserCharacter(character);
    thumbnail->setVisibilityBySortOrder(value);
    thumbnail->setSelectVisible(isSelected);
    thumbnail->setLeaderVisible(isLeader);
    thumbnail->setThemeEventBonus(eventBonus);
}

void ProduceCharacterLook::showOn(ThumbnailEventCharacter* thumbnail, std::function<void()> onTap,
                                  std::function<void()> onLongTap) const {
    showOn(thumbnail);
    thumbnail->_tapCallback = [onTap = std::move(onTap)](auto*, const Vec2&) { call(onTap); };
    // Without a handler of its own the thumbnail keeps the one it has.
    if (onLongTap) thumbnail->_longTapCallback = [onLongTap = std::move(onLongTap)](auto*, const Vec2&) { onLongTap(); };
}

}  // namespace talvek::parts
