#pragma once

#include <string>

#include "app/parts/popup/base/PopupFrame.h"
#include "lib/platform/Keyboard.h"

namespace talvek::parts {

// Base of the popups that ask for a text: a tap on a plate opens the keyboard, and a label shows what was typed.
class PopupTextInput : public PopupFrame {
public:
    // Owners may choose its mode.
    Keyboard _keyboard;

protected:
    bool init(ButtonNum buttons, const char* contentFile, const char* label, const char* plate);
    // What the keyboard gave, as typed.
    virtual void onTextEntered(const std::string& text) = 0;
    const std::string& text() const;

    // Tells the player so if the text has words or signs that nobody may use.
    static bool refuseForbidden(const std::string& text);
    static void refuse(const std::string& message);

    Label* _textLabel = nullptr;

private:
    void bindPlate(SceneNode* plate);
};

}  // namespace talvek::parts
