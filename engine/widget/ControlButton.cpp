/*
 * Builds a button from two children, a stretched picture and a caption, and keeps both in step
 * with the control's state and size. Changes of state or picture end in updateLook, which picks
 * the picture; changes of picture, title or preferred size end in fit, which picks the size. fit
 * hands its result to setContentSize, the same way in that outside callers use, and _fitting tells
 * the two apart.
 */
#include "engine/widget/ControlButton.h"

#include "engine/draw/Sprite.h"
#include "engine/draw/TextureCache.h"
#include "engine/text/Label.h"

namespace engine {

ControlButton::ControlButton() = default;
ControlButton::~ControlButton() = default;

ControlButton* ControlButton::create() { return make<ControlButton>(); }

bool ControlButton::init() {
    if (!Control::init()) return false;
    _titleLabel = Label::create();
    _background = NineSliceSprite::create();
    addChild(_titleLabel, 1);
    addChild(_background, 0);
    return true;
}

void ControlButton::setBackground(const std::string& path) {
    for (std::string& picture : _pictures) picture.clear();
    setBackground(State::Normal, path);
}

void ControlButton::setBackground(State state, const std::string& path) {
    _pictures[int(state)] = path;
    updateLook();
    fit();
}

const std::string& ControlButton::background(State state) const { return _pictures[int(state)]; }

const std::string& ControlButton::shownPicture(State state) const {
    const std::string& own = background(state);
    return own.empty() ? background(State::Normal) : own;
}

Size ControlButton::naturalSize(State state) const {
    const Texture* texture = TextureCache::load(shownPicture(state));
    return texture ? texture->size() : Size();
}

void ControlButton::setPreferredSize(const Size& size) {
    _preferredSize = size;
    fit();
}

void ControlButton::fit() {
    Size size = _preferredSize;
    if (size.isZero()) size = naturalSize(State::Normal);
    if (size.isZero()) size = _titleLabel->getContentSize();
    // Without the flag the size of a picture, say 80x40, would be stored as preferred, and the
    // next picture could not change it.
    _fitting = true;
    setContentSize(size);
    _fitting = false;
}

void ControlButton::setContentSize(const Size& size) {
    // A size from outside is one that later pictures and titles must keep.
    if (!_fitting) _preferredSize = size;
    Control::setContentSize(size);
    // A size set before init has made the children is just stored. The background is made last, so
    // once it exists the label does too.
    if (!_background) return;
    const Vec2 middle = Vec2(size) / 2;
    _background->setContentSize(size);
    _background->setPosition(middle);
    _titleLabel->setPosition(middle);
}

void ControlButton::setTitle(const std::string& text) {
    _titleLabel->setString(text);
    fit();
}

void ControlButton::setEnabled(bool enabled) {
    Control::setEnabled(enabled);
    updateLook();
}

void ControlButton::setHighlighted(bool highlighted) {
    setState(highlighted);
    updateLook();
}

// A button that is both disabled and highlighted shows the disabled picture, as state() asks for
// enabled first.
void ControlButton::updateLook() { _background->setTexture(shownPicture(state())); }

}  // namespace engine
