/*
 * Builds a medium popup around the congratulation banner, with a single centre button in the look
 * of a close button; if the frame fails, so does init().
 */
#include "app/parts/guild/PopupJoinedGuild.h"

#include "engine/draw/Sprite.h"
#include "lib/Localized.h"

namespace talvek::parts {

bool PopupJoinedGuild::init() {
    SceneNode* const banner = Sprite::create("2d/gvg/guild_joinCongrats_banner.png");
    if (!PopupFrame::init(PopupType::Medium, ButtonNum::One, banner)) return false;
    setTitle(localized(Localized::CONFIRM));
    setButton(ButtonType::Center, ButtonSprite::Close);
    setButtonColor(ButtonType::Center, ButtonColor::Negative);
    return true;
}

}  // namespace talvek::parts
