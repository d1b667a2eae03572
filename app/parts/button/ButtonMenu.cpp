/*
 * Dresses a menu button according to its type, from which both picture paths are built. The
 * setters for icon and caption share `setPicture`, which hides the sprite for an empty path.
 */
#include "app/parts/button/ButtonMenu.h"

#include "engine/draw/Sprite.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {
// Indexed by `eButtonType`, so the order must match the enum: `TWITTER` is 7 and gives
// "menu_icon_tw.png". The spelling is part of the file names.
constexpr const char* NAMES[] = {"info",       "present", "friend", "help", "option", "mydata",
                                 "acountedit", "tw",      "title",  "wiki", "story"};
}

// Gives null if the root of the layout is not a `ButtonMenu`.
ButtonMenu* ButtonMenu::createFromCCB() { return dynamic_cast<ButtonMenu*>(createFromFile(LAYOUT_FILE_PATH)); }

void ButtonMenu::setButtonType(eButtonType type) {
    const std::string name = NAMES[type];
    setIconTexture(type == TITLE ? "" : "2d/menu/menu_icon_" + name + ".png");
    setTextTexture("2d/menu/menu_text_btn_" + name + ".png");
    SceneNode* const text = getVariable("_spriteText");
    // Alone it stands in the middle.
    if (type == TITLE && text && text->getParent()) text->setPosition(Vec2(text->getParent()->getContentSize()) / 2);
}

void ButtonMenu::setIconTexture(const std::string& path) { setPicture("_spriteIcon", path); }
void ButtonMenu::setTextTexture(const std::string& path) { setPicture("_spriteText", path); }

void ButtonMenu::setPicture(const char* member, const std::string& path) {
    auto* const sprite = getVariableAs<Sprite*>(member);
    if (!ASSERTED(sprite)) return;
    // Visibility is set both ways, so a hidden sprite returns with the next path.
    sprite->setVisible(!path.empty());
    if (!path.empty()) sprite->setTexture(path);
}

}  // namespace talvek::parts
