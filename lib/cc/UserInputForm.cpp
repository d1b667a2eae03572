/*
 * Keeps one string in step between an edit box, the keyboard and a listener. What the box reports
 * replaces `_text`, while keys pressed without the focus change `_text` directly; both ways end in
 * `apply`, which writes to the box only if it differs and then calls `onChanged`. The box is made
 * on the first `onEnter`, so text set earlier waits in `_text` until then.
 */
#include "lib/cc/UserInputForm.h"

#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/widget/EditBox.h"

namespace talvek {

namespace {

constexpr float HEIGHT = 32;
constexpr float FONT_SIZE = 12;
constexpr int KEY_BACKSPACE = 7, KEY_DELETE = 23, KEY_0 = 76, KEY_9 = 85, KEY_A = 124, KEY_Z = 149;

// Takes off a whole UTF-8 character: bytes of the form 10xxxxxx go first, then the byte that leads
// them. "é" is C3 A9 and loses both. The text must not be empty.
void removeLastCharacter(std::string& text) {
    const auto isContinued = [&] { return (text.back() & 0xC0) == 0x80; };
    while (text.size() > 1 && isContinued()) text.pop_back();
    text.pop_back();
}

}  // namespace

UserInputForm* UserInputForm::create() { return make<UserInputForm>(); }

void UserInputForm::onEnter() {
    SceneNode::onEnter();
    // A node can enter more than once; a second listener would take each key twice.
    if (_editBox) return;
    setContentSize({getContentSize().width, HEIGHT});
    _editBox = EditBox::create(getContentSize(), "2d/test/test_button.png");
    _editBox->setPosition(Vec2(getContentSize()) / 2);
    _editBox->setFont("", FONT_SIZE);
    _editBox->setTextColor(Color4B::RED);
    _editBox->setText(_text);
    _editBox->setVisible(isVisible());
    _editBox->onChanged = [this](EditBox*, const std::string& text) {
        _text = text;
        apply();
    };
    addChild(_editBox);

    KeyListener* const listener = KeyListener::create();
    listener->onPressed = [this](int key, Event*) { press(key); };
    Engine::getInstance()->dispatcher()->add(listener, this);
}

void UserInputForm::press(int key) {
    // A box with the focus gets the text by itself.
    if (!isVisible() || _editBox->isFocused()) return;
    if (key == KEY_BACKSPACE || key == KEY_DELETE) {
        if (_text.empty()) return;
        removeLastCharacter(_text);
    } else if (key >= KEY_0 && key <= KEY_9) {
        _text += static_cast<char>('0' + key - KEY_0);
    } else if (key >= KEY_A && key <= KEY_Z) {
        _text += static_cast<char>('a' + key - KEY_A);
    } else {
        return;
    }
    apply();
}

void UserInputForm::setText(const std::string& text) {
    _text = text;
    if (_editBox) _editBox->setText(text);
}

void UserInputForm::apply() {
    if (_editBox->getText() != _text) _editBox->setText(_text);
    call(onChanged, _text);
}

void UserInputForm::setVisible(bool visible) {
    SceneNode::setVisible(visible);
    if (_editBox) _editBox->setVisible(visible);
}

}  // namespace talvek
