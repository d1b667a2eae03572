#pragma once

#include "app/parts/button/ButtonMenu.h"

namespace talvek::parts {

// A menu's button with the pictures of the game's own menu.
class GuildMenuButton : public ButtonMenu {
public:
    enum GuildButtonType { INFORMATION, MEMBERS, SETTINGS };

    void setButtonType(GuildButtonType type) {
        static constexpr const char* PICTURES[] = {"info.png", "friend.png", "option.png"};
        setIconTexture(std::string("2d/menu/menu_icon_") + PICTURES[type]);
        setTextTexture(std::string("2d/menu/menu_text_btn_") + PICTURES[type]);
    }
};

}  // namespace talvek::parts
