/*
 * Collects typed text in a string and shows it in a label, with a caret while the box has the
 * focus. A single pointer, shared by the boxes, names the focused one, and setFocused moves it
 * together with the application's text handler, which leads to type. Touches, hiding, leaving the
 * scene and destruction all end in setFocused, so pointer and handler do not outlive the box.
 */
#include "engine/widget/EditBox.h"

#include "engine/draw/Sprite.h"
#include "engine/host/Application.h"
#include "engine/text/Label.h"

namespace engine {
namespace {

constexpr float MARGIN = 4;

// The box that typed text goes to, or null.
EditBox* focused = nullptr;

// Takes off one UTF-8 character, not one byte: bytes of the form 10xxxxxx continue a character, so
// it pops until it has removed one that starts it. An "é", stored as C3 A9, loses both bytes.
void removeLastLetter(std::string& text) {
    while (!text.empty()) {
        const bool isStart = (text.back() & 0xC0) != 0x80;
        text.pop_back();
        if (isStart) return;
    }
}

}  // namespace

EditBox* EditBox::create(const Size& size, const std::string& background) { return make<EditBox>(size, background); }

EditBox::~EditBox() {
    // Cleared first, or losing the focus would hand a half destroyed box to the callback.
    onEnded = nullptr;
    setFocused(false);
}

bool EditBox::init(const Size& size, const std::string& background) {
    if (!Control::init()) return false;
    setContentSize(size);
    NineSliceSprite* picture = NineSliceSprite::create(background);
    picture->setPreferredSize(size);
    picture->setPosition(Vec2(size) / 2);
    addChild(picture);
    _label = Label::create();
    _label->setAnchor({0, 0.5f});
    _label->setPosition(MARGIN, size.height / 2);
    addChild(_label);
    return true;
}

void EditBox::setText(const std::string& text) {
    _string = text;
    show();
}

void EditBox::setFont(const std::string& name, float size) { _label->setFont(name, size); }

void EditBox::setTextColor(const Color4B& color) { _label->setTextColor(color); }

// The caret goes into the label alone, so getText does not return it.
void EditBox::show() { _label->setString(isFocused() ? _string + "|" : _string); }

bool EditBox::isFocused() const { return focused == this; }

void EditBox::setFocused(bool focus) {
    if (focus == isFocused()) return;
    // The old box gives up the focus first, so its onEnded comes before onBegan here.
    if (focus && focused) focused->setFocused(false);
    focused = focus ? this : nullptr;
    if (Application* application = Application::getInstance()) {
        application->onText = nullptr;
        if (focus) application->onText = [this](const std::string& text) { type(text); };
    }
    if (_label) show();
    call(focus ? onBegan : onEnded, this);
}

void EditBox::type(const std::string& text) {
    // The callbacks may drop the last other reference to the box; this one keeps it alive until
    // the end.
    const RefPtr<EditBox> keep(this);
    if (text == "\n" || text == "\r") {
        call(onReturn, this);
        setFocused(false);
        return;
    }
    if (text == "\b")
        removeLastLetter(_string);
    else
        _string += text;
    show();
    call(onChanged, this, _string);
}

void EditBox::setVisible(bool visible) {
    Control::setVisible(visible);
    if (!visible) setFocused(false);
}

bool EditBox::onTouchBegan(Touch* touch, Event* event) {
    if (Control::onTouchBegan(touch, event)) return true;
    // A touch that Control refuses ends the focus, and false leaves the touch to others.
    setFocused(false);
    return false;
}

void EditBox::onTouchEnded(Touch* touch, Event* event) {
    // onBegan may release the box, which is still needed for the base call below.
    const RefPtr<EditBox> keep(this);
    if (isTouchInside(touch)) setFocused(true);
    Control::onTouchEnded(touch, event);
}

void EditBox::onExit() {
    Control::onExit();
    setFocused(false);
}

}  // namespace engine
