#pragma once

#include "app/parts/button/CommonButton.h"

namespace talvek::parts {

// A button of the menu: an icon with a caption.
class ButtonMenu : public CommonButton {
public:
    static constexpr auto KEY_CLASS_NAME = "ButtonMenu";
    static constexpr auto LAYOUT_FILE_PATH = "ccbi/parts/common/btn/ButtonMenu.ccbi";
    // `TITLE` has no icon.
    enum eButtonType { INFO, PRESENT, FRIEND, HELP, OPTION, MY_DATA, ACCOUNT_EDIT, TWITTER, TITLE, WIKI, STORY };

    static ButtonMenu* createFromCCB();
    void setButtonType(eButtonType type);
    // "" hides the picture.
    void setIconTexture(const std::string& path);
    void setTextTexture(const std::string& path);

private:
    void setPicture(const char* member, const std::string& path);
};

}  // namespace talvek::parts
