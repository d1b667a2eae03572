/*
 * Fills the part that rows of guild people share, and swaps the rating's icon during a
 * championship.
 */
#include "app/parts/guild/GuildUserBase.h"

#include "app/parameter/EventManager.h"
#include "app/parts/common/PlayerText.h"
#include "app/parts/thumbnail/ThumbnailUserAvatar.h"

namespace talvek::parts {

// The icon is chosen once, on loading; a period that begins or ends later doesn't change rows
// already loaded.
void GuildUserBase::onNodeLoaded(SceneNode*, NodeLoader*) {
    if (parameter::EventManager::getInstance()->isChampionshipPeriod())
        setSpriteTexture("_pvpIcon", std::string("2d/eventBase/championship/championship_icon_championshipPoint.png"));
}

void GuildUserBase::setUserInfo(const std::string& name, int level, int pvpRate) {
    setPlayerText(this, "_nameLabel", name);
    setLabelText("_levelLabel", "Lv.%d", level);
    setLabelText("_pvpRate", "%d", pvpRate);
}

void GuildUserBase::setAvater(int characterId) {
    auto* const avatar = getVariableAs<ThumbnailUserAvatar*>("_userIcon");
    avatar->setUserId(0);
    // Sets the visibility both ways, so that a row used before for somebody without a character
    // (id 0) shows a face again.
    avatar->setVisible(characterId != 0);
    if (characterId != 0) avatar->setBattleCharacterId(characterId);
}

void GuildUserBase::setUser(const parameter::GuildUser& user) {
    setUserInfo(user.name, user.level, user.pvpRate);
    setAvater(user.leaderCharacterId);
}

}  // namespace talvek::parts
