/*
 * Shows a player's face, with a button that opens the profile. The button starts disabled, and
 * setUserId enables it for the id of somebody else. The callback reads the id when pressed, so the
 * avatar can be given another player without a new callback.
 */
#include "app/parts/thumbnail/ThumbnailUserAvatar.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/ControlButton.h"
#include "app/parts/popup/base/PopupUtil.h"

namespace talvek::parts {

void ThumbnailUserAvatar::onNodeLoaded(SceneNode*, NodeLoader*) {
    auto* const button = getVariableAs<ControlButton*>("btn");
    if (!button) return;
    button->setEnabled(false);
    button->setCallback([this](ControlButton*, Control::EventType) { PopupUtil::showProfile(_userId); });
}

void ThumbnailUserAvatar::setUserId(int64_t userId) {
    _userId = userId;
    const int64_t ownId = player().auth.userId;
    if (auto* const button = getVariableAs<ControlButton*>("btn")) button->setEnabled(userId > 0 && userId != ownId);
}

void ThumbnailUserAvatar::setBattleCharacterId(int characterId) {
    const auto* const character = rules().findCharacterById(characterId);
    // An unknown id keeps the present face.
    if (character) setSpriteTexture("thumb", character->battleThumbnailImagePath);
}

}  // namespace talvek::parts
