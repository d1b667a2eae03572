/*
 * Shows a character's picture in a frame that can be tapped, starting with DEFAULT_CHARACTER as
 * soon as the layout is loaded.
 */
#include "app/parts/guild/GuildEmblem.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/cell/TapListener.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {
constexpr int DEFAULT_CHARACTER = 100101;
}

void GuildEmblem::onNodeLoaded(SceneNode*, NodeLoader*) {
    if (SceneNode* const background = getVariable("_bg"); ASSERTED(background))
        addTapListener(background, [this](Touch*) { call(_tapCallback, this); });
    setIcon(ICON_TYPE_CHARACTER, DEFAULT_CHARACTER);
}

// Type and id are kept even if no character is found; the picture then stays as it was.
void GuildEmblem::setIcon(int iconType, int iconId) {
    _iconType = iconType;
    _iconId = iconId;
    const auto* const character = rules().findCharacterById(iconId);
    if (character) setSpriteTexture("_main", character->btnImagePath);
}

}  // namespace talvek::parts
